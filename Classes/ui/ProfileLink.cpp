#include "Classes/ui/ProfileLink.h"

#include "Classes/models/ModelLegion.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/FlyWordView.h"

ProfileLink::ProfileLink(Opener opener) : opener_(opener) {
    notify_.addObserver(10403, this, &ProfileLink::receive);
}

void ProfileLink::open(const std::string& name) {
    if (name.empty()) return;
    isAwaited_ = true;
    gameWorld()->getModelLegion()->requestLegionMenberInfo(name);
}

void ProfileLink::receive(SFActionEvent* event) {
    if (!std::exchange(isAwaited_, false)) return;
    switch (event->getStatus()) {
    case 0: return hooks::PlayerDetailInfoView::open(event->getArgument(1), opener_);
    case 1: return FlyWordView::showFlyWord("LocalMapVIew_CanntFindPlayer");
    case -1: return FlyWordView::showFlyWord("TipMgr_IllegalOpt");
    }
}
