/*
 * Records what each holder observes, and lets the centre hand it on in one go at its tick. A
 * holder keeps its own copy of each registration, from which destory makes the removals. As
 * beginnings and ends share one list, something both asked for and given up between two ticks is
 * first registered, then removed, and nothing remains of it.
 */
#include "Classes/runtime/ViewNotify.h"

#include "Classes/runtime/Duzor.h"
#include "Classes/runtime/SFActionEvent.h"
#include "engine/system/notices.h"

namespace {
// Raised before each use, so the first holder is 1 and 0 belongs to nobody.
uint64_t holders = 0;
}

ViewNotify::ViewNotify() : holder_(++holders) {}

void ViewNotify::observe(ReplyId id, const engine::Callback& callback) {
    add({holder_, SFActionEventTypeDefine::shared()->getName(int(id)), callback, false});
}

void ViewNotify::attend(const std::string& name, const engine::Callback& callback) {
    add({holder_, name, callback, true});
}

void ViewNotify::add(Registration registration) {
    ViewNotifyCenter::shared()->changes_.push_back({registration, true});
    registrations_.push_back(std::move(registration));
}

void ViewNotify::destory() {
    if (registrations_.empty()) return;
    for (Registration& registration : registrations_)
        ViewNotifyCenter::shared()->changes_.push_back({std::move(registration), false});
    registrations_.clear();
}

// A removal goes by name, target and holder; the function plays no part in it.
void ViewNotifyCenter::tick() {
    for (const auto& [registration, begins] : changes_) {
        const auto& [holder, name, callback, isField] = registration;
        if (isField && begins)
            Duzor::shared()->attention(name, callback, holder);
        else if (isField)
            Duzor::shared()->ignore(name, callback.getTarget(), holder);
        else if (begins)
            engine::notices().observe(name, callback, holder);
        else
            engine::notices().ignore(name, callback.getTarget(), holder);
    }
    changes_.clear();
}
