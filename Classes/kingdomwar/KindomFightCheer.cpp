/*
 * Lets a watcher pick one of the two warring kingdoms and cheer for it after a question. show()
 * has to run before the button is used, because it makes the choice that askWhetherToCheer reads.
 * From there the kingdom goes through the question to cheer(), and receiveCheer reports how it
 * went.
 */
#include "Classes/kingdomwar/KindomFightCheer.h"

#include "Classes/kingdomwar/KindomTeamInfoModelData.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FieldBars.h"
#include "Classes/ui/Refusal.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

const KindomTeamInfoModelData* war() {
    return gameWorld()->getKindomTeamInfoModelData();
}

} // namespace

bool KindomFightCheer::init() {
    constexpr float kTip = 330;
    setContentSize({470, kOrdersBar});
    button_ = button(kRedButton, "KindomFight_Cheer", {this, &KindomFightCheer::askWhetherToCheer});
    add(this,
        {{button_.get(), {{400, kOrdersBar / 2}}},
         {label("KindomFight_cheerRewardTips", {.size = "size2", .box = {kTip, 0}}), startingAt(0, 32)}});
    notify_.addObserver(messages.cheer, this, &KindomFightCheer::receiveCheer);
    return true;
}

void KindomFightCheer::show() {
    setLook(button_, kRedButton, war()->getHasCheer() != 1);
    const int kingdoms[] = {war()->getAtkKindomId(), war()->getDefKindomId()};
    // The same two kingdoms in the same order keep the choice as it is; a new one would lose what
    // he has picked. The button's look is set above this, so it follows the model in either case.
    if (choice_ && std::ranges::equal(kingdoms, kingdoms_)) return; // he may have chosen meanwhile
    std::ranges::copy(kingdoms, kingdoms_);
    if (choice_) choice_->removeFromParent();
    SFRadioButtonGroup::Buttons buttons;
    for (const int kingdom : kingdoms)
        buttons.push_back(SFRadioButton::radioButtonWithLabel(label(TarroShare::getKingdomName(kingdom))));
    choice_ = SFRadioButtonGroup::radionButtonGroupWith(buttons);
    choice_->alignItemsHorizontallyWithPadding(30);
    // The side is an index into the buttons, 0 for the attacker and 1 for the defender. Whoever
    // belongs to a side has it chosen for him and can't change it; a negative side leaves the
    // choice open.
    const int own = war()->getOwnSide();
    choice_->setSelected(own);
    choice_->setTouchEnabled(own < 0);
    add(this, choice_.get(), {{0, 80}});
}

void KindomFightCheer::askWhetherToCheer() {
    if (war()->getHasCheer() == 1) return FlyWordView::showFlyWord("KindomFight_HasCheer");
    const int kingdom = kingdoms_[choice_->getSelectedIndex()];
    DialogueView* const question = DialogueView::create();
    question->addMessage(text("KindomFight_ComfirmCheer", TarroShare::getKingdomName(kingdom)));
    // The kingdom goes along with the question, so the cheer is for the one it named.
    question->setAnswer(this, &KindomFightCheer::cheer, kingdom);
    question->addButtons();
    getParent()->addChild(question, 10);
}

void KindomFightCheer::cheer(int kingdom) {
    constexpr int kLoudness = 5000;
    // Remembered only if the request was accepted, because receiveCheer names this kingdom when it
    // succeeds.
    if (answer_.ask({}, messages.cheer, kingdom, kLoudness)) cheered_ = kingdom;
}

void KindomFightCheer::receiveCheer(SFActionEvent* event) {
    using enum answers::Once;
    const auto answer = event->getAnswer(messages.cheer);
    if (answer != Done)
        return showRefusal(answer, {{Had, "KindomFightView_WatcherBoostTips"}},
                           "KindomFightView_WatcherBoostTips1");
    FlyWordView::showFlyWord(text("KindomFight_CheerSucceeded", TarroShare::getKingdomName(cheered_)));
    // Nothing here changes the button after a success: its look changes when show() is next
    // called.
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.warTeams);
}
