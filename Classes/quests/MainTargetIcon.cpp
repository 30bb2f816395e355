#include "Classes/quests/MainTargetIcon.h"

#include "Classes/quests/MainTargetMgr.h"
#include "Classes/quests/MissionView.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TextConstant.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFFontManager.h"
#include "engine/actions/action.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(MainTargetIcon);

bool MainTargetIcon::init() {
    constexpr Style kLine{.font = "font1", .size = "size11"};
    SFMenuItemImage* const ground = button({"margetBg.png"}, {this, &MainTargetIcon::open});
    setContentSize(ground->getContentSize());
    shine_ = add(this, picture("marget1.png"), {.from = Centre, .anchor = Centre});
    giveName(add(this, ground, {.from = Centre}), "target");
    condition_ = add(ground, label("", kLine), {.at = {24, 23}, .from = MiddleLeft, .anchor = MiddleLeft});
    reward_ = add(ground, label("", kLine), {.at = {24, -12}, .from = MiddleLeft, .anchor = MiddleLeft});
    add(ground, picture("main_target_girl.png"), {.at = {-10, 0}, .from = DownRight, .anchor = DownRight});
    setVisible(false);
    gameWorld()->getModelMainTarget(); // so that it hears of itself
    notify_.addObserver(messages.target, this, &MainTargetIcon::show);
    return true;
}

void MainTargetIcon::onEnter() {
    Node::onEnter();
    SFGameSimulator::shared()->sendActionRequest(messages.target);
}

void MainTargetIcon::show() {
    constexpr float kRoom = 150; // beside the girl
    const ModelMainTarget* const target = gameWorld()->getModelMainTarget();
    if (target->isNew()) return;
    const bool isReached = target->getTargetState() != 0;
    setVisible(!target->isFinishAll());
    const auto [condition, reward] = TextConstant::getTextBySpaceSign(
        MainTargetMgr::shared()->getMainTargetRawDataByKey(target->getId()).getName());
    for (const auto& [line, words] : {std::pair(condition_, condition), std::pair(reward_, "+" + reward)}) {
        line->setString(words);
        line->setColor(
            SFFontManager::shared()->getFontColor(isReached ? "mainTargetCompleted" : "mainTarget"));
        fitWidth(line, kRoom);
    }
    shine_->setVisible(isReached);
    shine_->stopAllActions();
    if (isReached) shine_->runAction(act::loop(Animation::create("marget%d.png", 1, 6, 0.1f)));
}

void MainTargetIcon::open() {
    MissionView::open(MissionView::MainTargets);
}
