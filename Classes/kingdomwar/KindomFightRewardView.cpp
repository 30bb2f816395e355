#include "Classes/kingdomwar/KindomFightRewardView.h"

#include "Classes/models/ModelDataBase.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Refusal.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(KindomFightRewardView);

bool KindomFightRewardView::init() {
    if (!SFForm::init(adapterGetWindowSize(), {})) return false;
    becomeWindow();
    setTitle("KindomFightRewardView_TitleReward");
    constexpr float kMiddle = kWindowWidth / 2;
    constexpr Style kNote{.box = {860, 0}, .align = Align::Centre};
    collect_ = button(kRedButton, "Common_Award", {this, &KindomFightRewardView::btnOkClicked});
    add(getContainer(), {{label("KindomFightRewardView_Tips", {.font = "font1"}), {{kMiddle, 500}}},
                         {picture("rwd_1.png"), {{kMiddle, 350}}},
                         {collect_, {.at = {kMiddle, 270}, .tag = 1}},
                         {label("KindomFightRewardView_gailv"), {{kMiddle, 210}}},
                         {label("KindomFightRewardView_Note", kNote), {{kMiddle, 110}}}});
    notify_.addObserver(13310, this, &KindomFightRewardView::receiveReward);
    return true;
}

void KindomFightRewardView::btnOkClicked() {
    reward_.ask({}, 3310);
}

void KindomFightRewardView::receiveReward(SFActionEvent* event) {
    if (event->getStatus() != 0)
        return showRefusal(event->getStatus(), {"KindomFightRewardView_Tips1", "KindomFightRewardView_Tips2"},
                           "KindomFightRewardView_Tips");
    setLook(collect_, kBlueButton, false);
    collect_->setEnabled(false);
    FlyWordView::playScoreAnimation(
        {{Reward::Silver, json::as<ModelDataBase::Count>(event->getArgument(1))}});
}
