/*
 * Asks the player whether he wants to go where something must be done first, and takes him there.
 * All questions are built by ask(). offerArmoury() passes on to offerHall() when the armoury has
 * caught up with the hall, and offerHall() turns to the campaign when BuildUpgradeTopTip finds the
 * hall waiting.
 */
#include "Classes/ui/WayQuestion.h"

#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/GameStepDefine.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "rules/OpeningRules.h"

namespace {

// Returns the question so that callers can still set an answer that needs more than a plain
// callback.
DialogueView* ask(engine::Node* asker, const ui::Text& why, const engine::Callback& go) {
    constexpr int kOverScreen = 10;
    DialogueView* const question = DialogueView::create();
    question->addMessage(why);
    question->addButtonClose();
    question->addButtonCancel();
    question->addButtonConfirm(go, "mainTaskView_Tofinish_Btn");
    // The last child is the confirm button only because it was added last; another button added
    // after it would get the green look.
    engine::Node* const leads = question->getForm()->getContainer()->getChildren().back();
    ui::setLook(static_cast<SFMenuItemImage*>(leads), ui::kGreenButton); // as in all lists
    CCWinForm::around(asker)->addChild(question, kOverScreen);
    return question;
}

// The answer keeps the bare pointer to panel, so it must outlive the question, as a literal does.
void offerBuilding(engine::Node* asker, const ui::Text& why, const char* panel) {
    ask(asker, why, {})->setAnswer([panel] {
        ActiveOption::openOver(panel, SceneOrder::OverWindows);
        pointing::pointAt("shengji");
    });
}

} // namespace

void offerWay(engine::Node* asker, const ui::Text& why, const engine::Callback& go) {
    ask(asker, why, go);
}

void offerArmoury(engine::Node* asker) {
    using enum buildings::Building;
    ModelMainCastle* const castle = gameWorld()->getModelMainCastle();
    // Armoury 12 under hall 15 can rise, so its own panel is offered; at 15 and 15 the hall has to
    // go first.
    if (castle->getBuilding(Armoury).getLv() < castle->getBuilding(Hall).getLv())
        return offerBuilding(asker, "UpgradeStrengthenView_Shops", "ArmouryView");
    offerHall(asker, "UpgradeStrengthenView_HallBeforeShops");
}

void offerHall(engine::Node* asker, const ui::Text& why) {
    if (!BuildUpgradeTopTip::isDue()) return offerBuilding(asker, why, "HallView");
    // Held weakly, since the window may be gone by the time he answers; the map opens all the
    // same.
    const engine::Weak<CCWinForm> window = dynamic_cast<CCWinForm*>(CCWinForm::around(asker));
    ask(asker, BuildUpgradeTopTip::tipByLevel(player()->getLevel()), {})->setAnswer([window] {
        if (window) window->closeCCWinForm(); // first: nothing leads back to it
        ActiveOption::openMap(ModelWarpath::getFurthestMap());
    });
}

std::string BuildUpgradeTopTip::tipByLevel(int level) {
    const int step = opening::getStepAbove(level);
    // A step of 0 means that none is named for this level.
    return step ? text("BuildUpgradeTopTip", GameStepDefine::getCompletedMapName(step)) : "";
}

bool BuildUpgradeTopTip::isDue() {
    return player()->getGameStep() < opening::getStepAbove(player()->getLevel());
}
