/*
 * Shows rows of rewards and keeps each one's button in step with the server. A derived list adds
 * its rows and then calls layOut; from then on showStates sets every row from what the derived
 * list says, from the ids collected since the last news and from those still awaited. A tap puts
 * its id at the end of a queue, and each answer takes the one at the front. After each answer the
 * list asks anew what has been collected, and when that arrives showNews drops its own marks.
 */
#include "Classes/shop/RewardList.h"

#include "Classes/models/ModelBrightActiveMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/WhyNot.h"
#include "rules/ActivityRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

constexpr float kWidth = 692, kHeading = 64, kGap = 2;

const ModelBrightActiveMgr* activities() {
    return gameWorld()->getModelBrightActiveMgr();
}

// A row of either document.
template <class Row>
std::vector<Reward> goodsOf(const Row& row) {
    return {{Reward::Gold, row.getgem()},     {Reward::Silver, row.getgold()},
            {Reward::Food, row.getfood()},    {Reward::Prestige, row.gethoner()},
            {Reward::Orders, row.getbugle()}, {Reward::Merit, row.getmedals()}};
}

// A reward of nothing is not shown.
Node* rewardPicture(const Reward& reward) {
    constexpr Size kSize{58, 84};
    Node* both = Node::create();
    both->setContentSize(kSize);
    if (reward.item > 0) {
        CCSpriteTips* item = CCSpriteTips::getCCSpriteTips(TarroShare::getEquipmentImageFile(reward.item));
        item->setType(CCSpriteTips::Item, reward.item);
        item->setScale(0.75f);
        add(both, item, {.from = Centre, .anchor = Centre});
        return both;
    }
    // The number of the kind picks the file, so the numbers in Reward and the names of the
    // pictures must change together.
    Sprite* icon = picture(formatString("rwd_%d.png", reward.kind));
    icon->setScale(0.8f);
    add(both, icon, {.at = {0, 32}, .from = DownCentre, .anchor = DownCentre});
    // The amount may be 78 wide, 10 beyond the picture on either side; the gap of 34 in
    // rewardPictures leaves room for that.
    add(both, fitWidth(label(grouped(reward.amount)), kSize.width + 20),
        {.at = {0, 16}, .from = DownCentre, .anchor = Centre});
    return both;
}

} // namespace

Node* rewardPictures(const std::vector<Reward>& rewards, float room) {
    std::vector<Node*> pictures;
    for (const Reward& reward : rewards) {
        // The item has to be tested too: the recharge list gives its equipment with an amount of
        // 0. Where a tier has none, both are 0 and nothing is shown.
        if (reward.amount > 0 || reward.item > 0) pictures.push_back(rewardPicture(reward));
    }
    return fitWidth(line(pictures, 34), room);
}

// --- a list

RewardList::RewardList(const Kind& kind) : kind_(kind), answers_(kind.claim) {
    notify_.addObserver(kind.claim, this, &RewardList::receiveRewardResponse, //
                        kind.ask, this, &RewardList::showNews);
}

bool RewardList::init(const std::string& heading) {
    setAnchor(0, 1);
    heading_ = label(heading, kFormTitle);
    return true;
}

// The row is only stored here, and its references keep the nodes alive until layOut puts them on
// the list. The rewards get what the head and the button leave: on a ground 690 wide, 690 - 122 -
// 170 = 398.
void RewardList::addRow(int id, Node* head, const std::vector<Reward>& rewards) {
    constexpr float kHead = 122, kButton = 170;
    Sprite* ground = picture(kind_.ground);
    SFMenuItemImage* collect = button(kRedButton, kind_.collect, {this, &RewardList::getReward, id});
    collect->setTag(id);
    giveName(collect, formatString("collect %d", id));
    add(ground, {
                    {head, {.at = {kHead / 2 - 6, 0}, .from = MiddleLeft, .anchor = Centre}},
                    {rewardPictures(rewards, ground->getContentSize().width - kHead - kButton),
                     {.at = {kHead, 0}, .from = MiddleLeft, .anchor = MiddleLeft}},
                    {collect, {.at = {-15, 0}, .from = MiddleRight, .anchor = MiddleRight}},
                });
    rows_.push_back({id, ground, collect, rewards});
}

// The height must be known first, as the rows are placed from the top down. Two rows of 100 make
// 64 + 2 * 102 = 268; their upper edges stand at 204 and 102.
void RewardList::layOut() {
    float height = kHeading;
    for (const Row& row : rows_) height += row.ground->getContentSize().height + kGap;
    setContentSize({kWidth, height});
    add(this, heading_, {.at = {0, -kHeading / 2}, .from = UpCentre, .anchor = Centre});
    float y = height - kHeading;
    for (const Row& row : rows_) {
        add(this, row.ground, {.at = {kWidth / 2, y}, .anchor = UpCentre});
        y -= row.ground->getContentSize().height + kGap;
    }
    showStates();
}

void RewardList::showStates() {
    for (const Row& row : rows_) {
        const bool isNew = collected_.contains(row.id), isAsked = std::ranges::count(claimed_, row.id) > 0;
        // What he has just collected goes before the derived list's word, which rests on older
        // news and may still offer the row.
        const Offer offer = isNew ? None : getOffer(row.id);
        row.ground->setPicture(isNew || isCollected(row.id) ? kind_.collectedGround : kind_.ground);
        row.collect->setVisible(offer != None);
        sayWhyNot(row.collect, offer == Later ? tellWhen(row.id) : "");
        // Comes after sayWhyNot, so that an awaited row ends up disabled whatever that has done to
        // the button.
        if (isAsked) row.collect->setEnabled(false);
    }
}

void RewardList::showNews() {
    // From here on the server's word alone counts, so a row that it offers once more gets its
    // button back.
    collected_.clear();
    showStates();
}

void RewardList::getReward(int id) {
    // The id must be in the queue before showStates runs, or the button could be tapped again.
    claimed_.push_back(id);
    answers_.askOn({this, &RewardList::forget}, kind_.claim, id);
    showStates();
}

void RewardList::receiveRewardResponse(SFActionEvent* event) {
    std::vector<Reward> rewards;
    // With rows 2 and 5 tapped the queue is 2, 5: the first answer belongs to 2, and 5 moves to
    // the front. A refusal takes its id away as well, or the next answer would be booked on the
    // wrong row. After forget the queue may be empty; then a late answer still shows its words,
    // but no rewards.
    if (!claimed_.empty()) {
        const int id = claimed_.front();
        claimed_.pop_front();
        if (event->getStatus() == 0) {
            collected_.insert(id);
            // The id came from a row's button and rows are never taken away, so it is found.
            rewards = std::ranges::find(rows_, id, &Row::id)->rewards;
        }
    }
    using enum answers::ClaimRecharge; // alike for a login day
    const auto answer = answers::ClaimRecharge(event->getStatus());
    if (answer == Done) {
        FlyWordView::showFlyWord("KingFightView_ReceiveSuccess");
        FlyWordView::playScoreAnimation(rewards);
    } else
        showRefusal(answer, {{NoRoom, "StoreHouseView_WareHouseIsFull"}}, kind_.refusal);
    // Asked after a refusal too, since that may mean that the rows shown are out of date.
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(kind_.ask);
    showStates();
}

void RewardList::forget() {
    // All ids go at once: when one answer is missing, the order no longer tells to which row a
    // later one belongs. The request then brings what was really collected.
    claimed_.clear();
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(kind_.ask);
    showStates();
}

// --- the login days

EveryDayRewardCell::EveryDayRewardCell()
    : RewardList({.claim = messages.claimLoginDay,
                  .ask = messages.loginDays,
                  .ground = "received_0.png",
                  .collectedGround = "received_1.png",
                  .collect = "OnlineRewardDialogView_ReceiveAward",
                  .refusal = "KindomFightRewardView_Tips"}) {}

bool EveryDayRewardCell::init(const std::string& heading) {
    if (!RewardList::init(heading)) return false;
    for (const ModelBrightLoginReward& day : activities()->getLoginRewards()) {
        addRow(day.identity(), picture(formatString("day_%d.png", day.identity())), goodsOf(day));
    }
    layOut();
    return true;
}

// Days count from 1, but isDayClaimed counts from 0: day 3 is asked for as 2.
bool EveryDayRewardCell::isCollected(int day) const {
    return day <= activities()->getLoginDays() && activities()->isDayClaimed(day - 1);
}

// With three login days, an unclaimed day 3 is Now and day 4 is Later.
RewardList::Offer EveryDayRewardCell::getOffer(int day) const {
    if (activities()->isDayClaimed(day - 1)) return None;
    return day <= activities()->getLoginDays() ? Now : Later;
}

// Asked only for Later, so the difference is at least 1: after three login days, day 4 says
// tomorrow and day 5 says in 2 days.
std::string EveryDayRewardCell::tellWhen(int day) const {
    const int days = day - activities()->getLoginDays();
    return days > 1 ? text("EveryDayRewardCell_InDays", days) : text("EveryDayRewardCell_Tomorrow");
}

// --- recharged gold

RechargeRewardCell::RechargeRewardCell()
    : RewardList({.claim = messages.claimRecharge,
                  .ask = messages.recharges,
                  .ground = "Recharge_1.png",
                  .collectedGround = "Recharge_0.png",
                  .collect = "Common_draw",
                  .refusal = "BrightActiveView_ReceiveFailed"}) {}

bool RechargeRewardCell::init(const std::string& heading) {
    if (!RewardList::init(heading)) return false;
    int place = 0;
    for (const ModelBrightRecharge& tier : activities()->getRecharges()) {
        Node *price = Node::create(), *gold = BitmapLabel::create(grouped(tier.getprice()), "txt_9.fnt");
        add(price, {
                       {picture("icon_gem.png"), {.at = {0, 22}, .anchor = Centre}},
                       {fitWidth(gold, 88), {.at = {0, -14}, .anchor = Centre}},
                   });
        std::vector<Reward> rewards = goodsOf(tier);
        rewards.push_back({Reward::Item, 0, tier.getequip()});
        // The place counts from 0 and is also what the claim sends; isIn finds the tier by it
        // again, so no tier may be skipped here.
        addRow(place++, price, rewards);
    }
    layOut();
    return true;
}

// The lists are searched by price, not by place. Both are asked separately, so a tier can be
// claimed and on offer at once: it then has the collected ground and a button.
bool RechargeRewardCell::isIn(List list, int place) const {
    return activities()->checkEsixts(list, activities()->getRecharges().at(size_t(place)).getprice());
}
