#include "Classes/world/ResourceInfoView.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "Classes/world/Landmarks.h"
#include "rules/Messages.h"
#include "rules/ResourceUtil.h"

using namespace engine;
using namespace ui;

namespace {

const ModelPlayerInfo* player() {
    return gameWorld()->getModelPlayerInfo();
}

ModelResource* resources() {
    return gameWorld()->getModelResource();
}

int occupyLeftTimeInSeconde(const ResGridInfo* holding) {
    return holding ? getSecondsUntil(holding->getOccupyFinishTime()) : 0;
}

} // namespace

bool ResourceInfoView::init(enResType type, int grid) {
    if (!SFForm::init({kWindowWidth * 0.7f, kWindowHeight * 0.75f}, {})) return false;
    becomeWindow();
    type_ = type;
    grid_ = grid;
    page_ = resources()->getMinePage();
    setTitle(type == Farmland ? "ResourceView_GoFarm" : "ResourceView_GoSilver");
    Node* const box = getContainer();
    add(box, picture(gridPicture(type, grid)), {.at = {-190, 50}, .from = Centre})->setScale(1.4f);
    if (const ResGridInfo* const holding = holdingOf(type, grid)) {
        const bool isOwn = holding->getHolder().getPlayerId() == player()->getPlayerId();
        add(box, banner(isOwn ? player()->getKindomId() : -1, false), {.at = {-170, 110}, .from = Centre});
    }
    add(box, panel("bg1.webp", {560, 60}), {.at = {0, -50}, .from = Centre});
    initLabels();
    initButtons();
    return true;
}

void ResourceInfoView::initLabels() {
    const ResGridInfo* const holding = holdingOf(type_, grid_);
    const int64_t yield = yieldOf(type_, page_, grid_);
    const std::string amount = grouped(yield) + (holding && holding->getRushharvest() ? " x2" : "");
    const std::string holder =
        holding && !holding->getHolder().getNickName().empty()
            ? formatString("%s, Lv. %d", holding->getHolder().getNickName(), holding->getHolder().getLevel())
            : text("ResourceInfoView_LocalForcesOrPlayers ");
    const int left = occupyLeftTimeInSeconde(holding);
    Node* const time = left > 0 ? static_cast<Node*>(CountDownNode::countDownNode(left, {.colour = "color9"}))
                                : label(std::string("-"));

    const Style caption{.font = "font2", .colour = "yellow_1"};
    std::vector<std::vector<Node*>> rows = {
        {label("ResourceInfoView_Production", caption),
         label(text(type_ == Farmland ? "ResourceInfoView_AvailableForFood"
                                      : "ResourceInfoView_AvailableForSilver",
                    amount))},
        {label("ResourceInfoView_Time", caption), time},
        {label("ResourceInfoView_Possess", caption), label(holder)},
        {army_ = label("", caption), men_ = label("")}};
    add(getContainer(), table({.columns = {0, 150}, .row = 36}, rows), {.at = {-60, 136}, .from = Centre});
    const std::string limit = mostOf(type_) ? "" : limitOf(type_);
    const bool isOwn = holding && holding->getHolder().getPlayerId() == player()->getPlayerId();
    add(getContainer(), fitWidth(label(limit.empty() || isOwn ? text(harvestTip()) : limit), 530),
        {.at = {-260, -50}, .from = Centre, .anchor = MiddleLeft});
    if (isOwn) return;
    if (limit.empty())
        add(getContainer(), priceOfAttack(), {.at = {-260, -102}, .from = Centre, .anchor = MiddleLeft});
    addFoes();
}

void ResourceInfoView::addFoes() {
    ahead_ = add(getContainer(), BattleAhead::create(Outlook::TwoLines, {this, &ResourceInfoView::showFoes}));
    if (Outlook* const outlook = ahead_->getOutlook()) {
        outlook->setScale(0.8f); // beside two buttons
        add(getContainer(), outlook, {.at = {-132, -152}, .from = Centre});
    }
    if (type_ == Farmland)
        ahead_->ask(messages.farms, grid_);
    else
        ahead_->ask(messages.mines, page_, grid_);
}

void ResourceInfoView::showFoes() {
    army_->setString(text("ResourceInfoView_Army"));
    men_->setString(text("ResourceInfoView_Men", ahead_->getMen(), ahead_->getLevel()));
}

const char* ResourceInfoView::harvestTip() const {
    const ResGridInfo* const holding = holdingOf(type_, grid_);
    if (!holding)
        return type_ == Farmland ? "ResourceInfoView_OccupationFarmlandGetFood"
                                 : "ResourceInfoView_OccupationFarmlandGetSilver";
    if (holding->getRushharvest()) return "ResourceInfoView_IsRushHarvestDoubled";
    return occupyLeftTimeInSeconde(holding) <= ResourceUtil::TOO_LATE_TO_RUSH
               ? "ResourceInfoView_ElapsedTime"
               : "ResourceInfoView_MayHarvestDoubling";
}

void ResourceInfoView::initButtons() {
    const ResGridInfo* const holding = holdingOf(type_, grid_);
    const Place first{.at = {220, -150}, .from = Centre}, second{.at = {80, -150}, .from = Centre};
    if (!holding || holding->getHolder().getPlayerId() != player()->getPlayerId()) {
        giveName(add(getContainer(),
                     button({"button_buzheng_n.webp", "button_buzheng_t.webp"},
                            {this, &ResourceInfoView::openFormation}),
                     second),
                 "formation");
        return giveName(add(getContainer(),
                            button({"button_zhanl_n.webp", "button_zhanl_t.webp"},
                                   {this, &ResourceInfoView::requestOccupy}),
                            first),
                        "attack");
    }
    add(getContainer(),
        button({"button_fangqi_n.webp", "button_fangqi_t.webp"},
               {this, &ResourceInfoView::buttonGiveupClicked}),
        first);
    if (!holding->getRushharvest())
        add(getContainer(),
            button({"button_lqiangshou_n.webp", "button_lqiangshou_t.webp"},
                   {this, &ResourceInfoView::buttonRushHarvestClicked}),
            second);
}

// --- what the player does

void ResourceInfoView::requestOccupy() {
    const bool isCareful = std::exchange(isCareful_, false);
    if (type_ == Farmland)
        resources()->requestFarmAttack(grid_, isCareful);
    else
        resources()->requestMineAttack(page_, grid_, isCareful);
}

void ResourceInfoView::ask(const Text& question, const char* deed, const Callback& confirmed) {
    DialogueView* dialog = DialogueView::create();
    dialog->addMessage(question);
    dialog->addButtonClose();
    dialog->addButtonCancel({}, "ResourceInfoView_Btn_Cancel");
    dialog->addButtonConfirm(confirmed, deed);
    addChild(dialog, 1);
}

void ResourceInfoView::buttonGiveupClicked() {
    ask(type_ == Farmland ? "ResourceInfoView_SureQuitFarmland" : "ResourceInfoView_SureQuitGiveupMine",
        "ResourceInfoView_Btn_Quit", {this, &ResourceInfoView::requestGiveUp});
}

void ResourceInfoView::buttonRushHarvestClicked() {
    if (occupyLeftTimeInSeconde(holdingOf(type_, grid_)) <= ResourceUtil::TOO_LATE_TO_RUSH)
        return FlyWordView::showFlyWord("ResourceInfoView_ElapsedTime");
    if (player()->getGold() < ResourceUtil::RUSH_PRICE) return refuseForGold();
    ask(text("ResourceInfoView_HarvestTip", ResourceUtil::RUSH_PRICE), "ResourceInfoView_RushInTheHarvest",
        {this, &ResourceInfoView::requestRushHarvest});
}

void ResourceInfoView::requestGiveUp() {
    if (type_ == Farmland)
        resources()->requestFarmGiveup(grid_);
    else
        resources()->requestMineGiveup(page_, grid_);
}

void ResourceInfoView::requestRushHarvest() {
    if (type_ == Farmland)
        resources()->requestFarmRushHarvest(grid_);
    else
        resources()->requestMineRushHarvest(page_, grid_);
}
