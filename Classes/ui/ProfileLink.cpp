/*
 * Asks the server for a player by name and opens his profile or flies a message, as the answer
 * tells. The screen that lay uppermost at the question is kept and compared with the one there
 * when the answer comes.
 */
#include "Classes/ui/ProfileLink.h"

#include "Classes/models/ModelLegion.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/FlyWordView.h"
#include "engine/input/touches.h"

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
    // The asker is noted only once the question has been accepted, so a tap that is turned down
    // leaves the earlier asker in place.
    if (answer_.ask({}, [&] { gameWorld()->getModelLegion()->requestLegionMenberInfo(name); }))
        asker_ = asker;
}

void ProfileLink::receive(SFActionEvent* event) {
    if (!asker_ || asker_ != uppermostScreen()) return;
    using enum answers::Find;
    switch (event->getAnswer(messages.lookUpPlayer)) {
    case Done: return hooks::PlayerDetailInfoView::open(event->getArgument(1), opener_);
    case Unknown: return FlyWordView::showFlyWord("Common_CanNotFoundPlayer");
    case Illegal: return FlyWordView::showFlyWord("TipMgr_IllegalOpt");
    }
}
