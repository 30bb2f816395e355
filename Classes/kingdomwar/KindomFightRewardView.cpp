/*
 * Offers the silver won in the war and says why when there is none to be had. The king's model
 * decides how the button looks at first, but the server has the last word: a press sends the
 * claim, and receiveReward either shows the refusal or marks the reward as collected and plays the
 * gain. Both the first state and the later one go through refuse.
 */
#include "Classes/kingdomwar/KindomFightRewardView.h"

#include "Classes/models/KingDetailModelData.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/WhyNot.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(KindomFightRewardView);

namespace {
constexpr int kWaiting = 0, kHad = 1; // for him; else he has no part in it
}

bool KindomFightRewardView::init() {
    if (!SFForm::init(adapterGetWindowSize(), {})) return false;
    becomeWindow();
    setTitle("KindomFightRewardView_TitleReward");
    constexpr float kMiddle = kWindowWidth / 2;
    constexpr Style kNote{.box = {860, 0}, .align = Align::Centre};
    Node* const treasure = picture("rwd_1.png");
    treasure->setScale(1.5f);
    collect_ = button(kRedButton, "Common_Award", {this, &KindomFightRewardView::btnOkClicked});
    constexpr Style kReason{.size = "size2", .colour = "white_1", .box = {290, 0}, .align = Align::Centre};
    // The button and this label have to exist before the check below, since refuse changes both.
    // They are placed in the window only afterwards.
    whyNot_ = label("", kReason);
    const int reward = gameWorld()->getKingDetailModelData()->getRewarded();
    if (reward != kWaiting)
        refuse(reward == kHad ? "KindomFightRewardView_Tips1" : "KindomFightRewardView_Tips2", kRedButton);
    add(getContainer(),
        {{Scenery::create("place_war.webp")},
         {panel("bg1.webp", {kWindowWidth - 80, 150}), {.at = {kMiddle, 106}, .anchor = Centre}},
         {label("KindomFightRewardView_Tips", {.font = "font1", .outline = "color_black"}), {{kMiddle, 500}}},
         {panel("kindom_bg.webp", {340, 290}), {.at = {kMiddle, 330}, .anchor = Centre}},
         {treasure, {{kMiddle, 396}}},
         {whyNot_, {{kMiddle, 304}}},
         {collect_, {.at = {kMiddle, 236}, .tag = 1}},
         {label("KindomFightRewardView_gailv"), {{kMiddle, 130}}},
         {label("KindomFightRewardView_Note", kNote), {{kMiddle, 82}}}});
    notify_.addObserver(messages.claimWarReward, this, &KindomFightRewardView::receiveReward);
    return true;
}

void KindomFightRewardView::refuse(const char* why,
                                   const ButtonLook& look) { // the server decides: it can still be pressed
    setLook(collect_, look, false);
    whyNot_->setString(text(why));
}

void KindomFightRewardView::btnOkClicked() {
    reward_.ask({}, messages.claimWarReward);
}

void KindomFightRewardView::receiveReward(SFActionEvent* event) {
    // Sent before the answer is looked at, so the king's data is asked for again after a refusal
    // too.
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.warKing); // whether any still waits
    using enum answers::ClaimWarReward;
    const auto answer = event->getAnswer(messages.claimWarReward);
    // The two known refusals use the same texts that init shows for a reward already had and for a
    // player without a part in it.
    if (answer != Done)
        return showRefusal(
            answer, {{Had, "KindomFightRewardView_Tips1"}, {IsStranger, "KindomFightRewardView_Tips2"}},
            "KindomFightRewardView_Tips");
    // A refusal in init keeps the red look. Once the reward is collected here, the button turns
    // blue and gets a picture for its disabled state as well.
    refuse("KindomFightRewardView_Tips1", kBlueButton);
    collect_->setDisabled(picture(kBlueButton.disabled));
    sayWhyNot(collect_, "KindomFightRewardView_Tips1"); // it never brings more
    // The amount is taken from the answer and not worked out here.
    FlyWordView::playScoreAnimation(
        {{Reward::Silver, json::as<ModelDataBase::Count>(event->getArgument(1))}});
}
