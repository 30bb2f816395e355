#include "Classes/runtime/ViewNotify.h"

#include "Classes/runtime/Duzor.h"
#include "Classes/runtime/SFActionEvent.h"
#include "engine/system/notices.h"

#include <iterator>

namespace {
uint64_t holders = 0;
}

ViewNotify::ViewNotify() : holder_(++holders) {}

void ViewNotify::observe(int id, const engine::Callback& callback) {
    add({holder_, SFActionEventTypeDefine::shared()->getName(id), callback, false});
}

void ViewNotify::attend(const std::string& name, const engine::Callback& callback) {
    add({holder_, name, callback, true});
}

void ViewNotify::add(Registration registration) {
    ViewNotifyCenter::shared()->added_.push_back(registration);
    registrations_.push_back(std::move(registration));
}

void ViewNotify::destory() {
    if (registrations_.empty()) return;
    std::vector<Registration>& removed = ViewNotifyCenter::shared()->removed_;
    std::move(registrations_.begin(), registrations_.end(), std::back_inserter(removed));
    registrations_.clear();
}

void ViewNotifyCenter::tick() {
    for (const auto& [holder, name, callback, isField] : added_) {
        if (isField)
            Duzor::shared()->attention(name, callback, holder);
        else
            engine::notices().observe(name, callback, holder);
    }
    for (const auto& [holder, name, callback, isField] : removed_) {
        if (isField)
            Duzor::shared()->ignore(name, callback.getTarget(), holder);
        else
            engine::notices().ignore(name, callback.getTarget(), holder);
    }
    added_.clear();
    removed_.clear();
}
