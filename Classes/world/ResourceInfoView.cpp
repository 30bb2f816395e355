/*
 * Builds the window for one field or one mine: a picture with the holder's banner, then facts,
 * gain and conditions, then the buttons. Which of them appear depends on whether the player holds
 * the grid himself. initLabels has to run before initButtons, because it creates ahead_ for a grid
 * that isn't his, and the attack button is handed to ahead_. The buttons send their requests
 * through ModelResource, those for giving up and for rushing only after a question; no reply is
 * handled here.
 */
#include "Classes/world/ResourceInfoView.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/FoodSource.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/RewardPictures.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/WhyNot.h"
#include "Classes/world/Landmarks.h"
#include "rules/Messages.h"
#include "rules/ResourceUtil.h"
#include "rules/battle/Lands.h"

using namespace engine;
using namespace ui;

namespace {

ModelResource* resources() {
    return gameWorld()->getModelResource();
}

// A grid that nobody holds has 0 seconds left, so initLabels shows a dash for it and no countdown.
int occupyLeftTimeInSeconde(const ResGridInfo* holding) {
    return holding ? getSecondsUntil(holding->getOccupyFinishTime()) : 0;
}

} // namespace

bool ResourceInfoView::init(enResType type, int grid) {
    if (!SFForm::init(BattlePage::kForm, {})) return false;
    add(getContainer(), Scenery::create("place_war.webp"));
    becomeWindow();
    type_ = type;
    grid_ = grid;
    // Kept from here on, so yields and requests for mines name this page even if the model turns
    // to another. For a field it may be any page of the mines; the branches for fields ignore it.
    page_ = resources()->getMinePage();
    // The same texts stand on the map's button that switches between fields and mines.
    setTitle(type == Farmland ? "ResourceView_GoFarm" : "ResourceView_GoSilver");
    Sprite* const field = picture(gridPicture(type, grid));
    field->setScale(1.6f);
    if (const ResGridInfo* const holding = holdingOf(type, grid))
        add(field, bannerOf(*holding), {.at = {-38, 24}, .from = Centre})->setScale(0.72f);
    place_ = add(getContainer(),
                 BattlePage::create(type == Farmland ? lands::kHarvest : lands::kSilver, field, this));
    initLabels();
    initButtons();
    return true;
}

void ResourceInfoView::initLabels() {
    constexpr Style kCaption{.font = "font2", .colour = "yellow_1"};
    const ResGridInfo* const holding = holdingOf(type_, grid_);
    const bool isRushed = holding && holding->getRushharvest();
    const int64_t grown = holding ? holding->getGrown() : 0;
    const int64_t yield = yieldOf(type_, page_, grid_);
    // The plain yield is written with x2 behind it, while its worth below is reckoned from the
    // doubled one: a yield of 12000 reads as 12000 x2 and is valued as 24000.
    const std::string amount = grouped(yield) + (isRushed ? " x2" : "");
    // A holder without a name is shown like no holder at all.
    const std::string holder =
        holding && !holding->getHolder().getNickName().empty()
            ? formatString("%s, Lv. %d", holding->getHolder().getNickName(), holding->getHolder().getLevel())
            : text("ResourceInfoView_LocalForcesOrPlayers ");
    const int left = occupyLeftTimeInSeconde(holding);
    Node* const time = left > 0 ? static_cast<Node*>(CountDownNode::countDownNode(left, {.colour = "color9"}))
                                : label(std::string("-"));
    // The third line stays blank until showMen fills it. On his own grid no battle is asked about,
    // so there it remains blank.
    place_->showFacts({line({label("ResourceInfoView_Possess", kCaption), label(holder)}, 8),
                       line({label("ResourceInfoView_Time", kCaption), time}, 8),
                       line({army_ = label("", kCaption), men_ = label("")}, 8)});

    Node* const good = pictureOf({type_ == Farmland ? Reward::Food : Reward::Silver});
    good->setScale(0.66f * good->getScale());
    // As soon as something has grown, its amount takes the place of the worth.
    place_->showGain({label("ResourceInfoView_Production", kCaption), good,
                      column({label(text(type_ == Farmland ? "ResourceInfoView_AvailableForFood"
                                                           : "ResourceInfoView_AvailableForSilver",
                                         amount),
                                    {.size = "size3"}),
                              label(grown ? text("ResourceInfoView_Grown", grouped(grown))
                                          : tellWorth(isRushed ? 2 * yield : yield),
                                    {.size = "size8"})})});
    // An empty limit has two meanings: he may take one more, or limitOf found no office that
    // allows more. Both lead to the price and the choice below.
    const std::string limit = mayHoldMore(type_) ? "" : limitOf(type_);
    const bool isOwn = holding && holding->getHolder().getPlayerId() == player()->getPlayerId();
    if (isOwn || !limit.empty())
        place_->showConditions({label(isOwn ? harvestTip() : limit, {.size = "size8", .box = {300, 0}})});
    else
        place_->showConditions({priceOfAttack(), label(tellChoice(), {.size = "size8"})});
    // On his own grid ahead_ stays null, so only what belongs to an attack may use it.
    if (isOwn) return place_->showInstead("ResourceInfoView_Yours");
    ahead_ = place_->addBattle({this, &ResourceInfoView::showMen});
    if (type_ == Farmland)
        ahead_->ask(messages.farms, grid_);
    else
        ahead_->ask(messages.mines, page_, grid_);
}

void ResourceInfoView::showMen() {
    army_->setString(text("ResourceInfoView_Army"));
    men_->setString(text("LocalMapCityForm_Men", ahead_->getMen()));
}

// What a day of it is worth, beside what he has anyway: his levies, or the men whom he could call up with it.
std::string ResourceInfoView::tellWorth(int64_t yield) const {
    if (type_ == Farmland) return text("ResourceInfoView_InRecruits", getRecruitsFor(int(yield)));
    // Adding half a levy rounds to the nearest whole number: with a levy of 400, a yield of 900
    // counts as 2 levies and one of 1000 as 3. A levy below 1 gives no words, which also keeps the
    // division from meeting zero.
    const int levy = gameWorld()->getModelTax()->getsilverNum();
    return levy < 1 ? "" : text("ResourceInfoView_InLevies", (yield + levy / 2) / levy);
}

// Whether a richer one is as easily won; else how many he may hold.
std::string ResourceInfoView::tellChoice() const {
    // The best is -1 if there is nothing to recommend, for instance because he already holds one.
    // An equal yield, or this very grid, doesn't count as richer.
    const int best = findBestPrize(type_);
    if (best < 0 || yieldOf(type_, page_, best) <= yieldOf(type_, page_, grid_))
        return text("ResourceInfoView_Most", mostOf(type_));
    return text("ResourceInfoView_Richer", grouped(yieldOf(type_, page_, best)));
}

std::string ResourceInfoView::harvestTip() const {
    // Called only for his own grid, so there is a holding to read. Exactly TOO_LATE_TO_RUSH
    // seconds left already count as too late.
    const ResGridInfo* const holding = holdingOf(type_, grid_);
    if (holding->getRushharvest()) return text("ResourceInfoView_IsRushHarvestDoubled");
    return occupyLeftTimeInSeconde(holding) <= ResourceUtil::TOO_LATE_TO_RUSH
               ? text("ResourceInfoView_ElapsedTime")
               : text("ResourceInfoView_MayHarvestDoubling", ResourceUtil::RUSH_PRICE);
}

void ResourceInfoView::initButtons() {
    const ResGridInfo* const holding = holdingOf(type_, grid_);
    const auto offer = [this](const ButtonLook& look, void (ResourceInfoView::*deed)(), Point at) {
        return add(getContainer(), button(look, {this, deed}), {at});
    };
    // Must stay the exact opposite of isOwn in initLabels. Otherwise the attack branch would meet
    // an ahead_ that was never created.
    if (!holding || holding->getHolder().getPlayerId() != player()->getPlayerId()) {
        giveName(offer({"button_buzheng_n.webp", "button_buzheng_t.webp"}, &ResourceInfoView::openFormation,
                       BattlePage::kFirst),
                 "formation");
        SFMenuItemImage* const attack = offer({"button_zhanl_n.webp", "button_zhanl_t.webp"},
                                              &ResourceInfoView::requestOccupy, BattlePage::kAttack);
        // requestOccupy doesn't look at this limit itself; if the reply refuses for that reason,
        // ResourceView tells him which office would allow more.
        setPale(attack, !mayHoldMore(type_));
        ahead_->beginBy(attack);
        return giveName(attack, "attack");
    }
    giveName(offer({"button_fangqi_n.webp", "button_fangqi_t.webp"}, &ResourceInfoView::buttonGiveupClicked,
                   BattlePage::kAttack),
             "give up");
    // A harvest can be rushed once, so the button is left out when that has been done.
    if (!holding->getRushharvest())
        giveName(offer({"button_lqiangshou_n.webp", "button_lqiangshou_t.webp"},
                       &ResourceInfoView::buttonRushHarvestClicked, BattlePage::kFirst),
                 "rush");
}

// --- what the player does

void ResourceInfoView::requestOccupy() {
    // The first tap in this window sends true and later ones false; a new window begins with true
    // again.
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
    // As a child of this window the question goes away with it, so it can't be confirmed after the
    // grid was closed.
    addChild(dialog, 1);
}

void ResourceInfoView::buttonGiveupClicked() {
    ask(type_ == Farmland ? "ResourceInfoView_SureQuitFarmland" : "ResourceInfoView_SureQuitGiveupMine",
        "ResourceInfoView_Btn_Quit", {this, &ResourceInfoView::requestGiveUp});
}

void ResourceInfoView::buttonRushHarvestClicked() {
    ask(text("ResourceInfoView_HarvestTip", ResourceUtil::RUSH_PRICE), "ResourceInfoView_RushInTheHarvest",
        {this, &ResourceInfoView::requestRushHarvest});
}

// Fields have a single page, so the grid is enough to name one; a mine needs its page too.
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
