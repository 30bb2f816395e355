#include "Classes/kingdomwar/KindomFightRewardView.h"

#include "Classes/models/KingDetailModelData.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Scenery.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(KindomFightRewardView);

bool KindomFightRewardView::init() {
    if (!SFForm::init(adapterGetWindowSize(), {})) return false;
    becomeWindow();
    setTitle("KindomFightRewardView_TitleReward");
    constexpr int kWaiting = 0; // for him; he may have had it, or have no part in it
    constexpr float kMiddle = kWindowWidth / 2;
    constexpr Style kNote{.box = {860, 0}, .align = Align::Centre};
    Node* const treasure = picture("rwd_1.png");
    treasure->setScale(1.5f);
    collect_ = button(kRedButton, "Common_Award", {this, &KindomFightRewardView::btnOkClicked});
    setLook(collect_, kRedButton, gameWorld()->getKingDetailModelData()->getRewarded() == kWaiting);
    add(getContainer(),
        {{Scenery::create("place_war.webp")},
         {panel("bg1.webp", {kWindowWidth - 80, 150}), {.at = {kMiddle, 106}, .anchor = Centre}},
         {label("KindomFightRewardView_Tips", {.font = "font1", .outline = "color_black"}), {{kMiddle, 500}}},
         {panel("kindom_bg.webp", {340, 190}), {.at = {kMiddle, 370}, .anchor = Centre}},
         {treasure, {{kMiddle, 370}}},
         {collect_, {.at = {kMiddle, 225}, .tag = 1}},
         {label("KindomFightRewardView_gailv"), {{kMiddle, 130}}},
         {label("KindomFightRewardView_Note", kNote), {{kMiddle, 82}}}});
    notify_.addObserver(messages.claimWarReward, this, &KindomFightRewardView::receiveReward);
    return true;
}

void KindomFightRewardView::btnOkClicked() {
    reward_.ask({}, messages.claimWarReward);
}

void KindomFightRewardView::receiveReward(SFActionEvent* event) {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.warKing); // whether any still waits
    using enum answers::ClaimWarReward;
    const auto answer = event->getAnswer(messages.claimWarReward);
    if (answer != Done)
        return showRefusal(
            answer, {{Had, "KindomFightRewardView_Tips1"}, {IsStranger, "KindomFightRewardView_Tips2"}},
            "KindomFightRewardView_Tips");
    setLook(collect_, kBlueButton, false);
    FlyWordView::playScoreAnimation(
        {{Reward::Silver, json::as<ModelDataBase::Count>(event->getArgument(1))}});
}
