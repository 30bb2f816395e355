#include "Classes/ui/ProfileLink.h"

#include "Classes/models/ModelLegion.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/FlyWordView.h"

using namespace engine;

namespace {

Node* uppermostScreen() {
    Node* const window = touches().getUppermostWindow();
    return window ? window : scenes()->getCurrentScene();
}

} // namespace

void ProfileLink::open(const std::string& name) {
    if (name.empty()) return;
    Node* const asker = uppermostScreen();
    if (answer_.ask({}, [&] { gameWorld()->getModelLegion()->requestLegionMenberInfo(name); }))
        asker_ = asker;
}

void ProfileLink::receive(SFActionEvent* event) {
    if (!asker_ || asker_ != uppermostScreen()) return;
    switch (event->getStatus()) {
    case 0: return hooks::PlayerDetailInfoView::open(event->getArgument(1), opener_);
    case 1: return FlyWordView::showFlyWord("Common_CanNotFoundPlayer");
    case -1: return FlyWordView::showFlyWord("TipMgr_IllegalOpt");
    }
}
