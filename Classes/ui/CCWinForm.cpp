#include "Classes/ui/CCWinForm.h"

#include "Classes/runtime/GlobalData.h"

using namespace engine;

namespace {

// Those that still live: a window leaves the list by ending.
std::vector<Weak<CCWinForm>>& windows() {
    std::vector<Weak<CCWinForm>>& all = GlobalData::shared()->windows;
    std::erase_if(all, [](const Weak<CCWinForm>& window) { return !window.get(); });
    return all;
}

void takeOut(const CCWinForm* window) {
    std::erase_if(windows(), [window](const Weak<CCWinForm>& other) { return other.get() == window; });
}

} // namespace

CCWinForm::CCWinForm(Listing listing) {
    if (listing == Listed) putOnTop();
}

void CCWinForm::putOnTop() {
    takeOut(this);
    windows().emplace_back(this);
}

void CCWinForm::putAtBottom() {
    takeOut(this);
    windows().insert(windows().begin(), this);
}

int CCWinForm::getindex() const {
    const auto& all = windows();
    const auto place = std::ranges::find_if(all, [this](const auto& window) { return window.get() == this; });
    return place == all.end() ? -1 : int(place - all.begin());
}

CCWinForm* CCWinForm::uppermost() {
    const auto& all = windows();
    for (auto window = all.rbegin(); window != all.rend(); ++window) {
        if ((*window)->isShown()) return *window;
    }
    return all.empty() ? nullptr : all.front().get();
}
