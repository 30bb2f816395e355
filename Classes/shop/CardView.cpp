/*
 * Offers the monthly card in a dialogue whose single button follows the server's status. init()
 * builds the fixed parts, then ask() requests the state, and updateCardViewResp() turns the answer
 * into caption, price, days left or lock. A press claims the reward, starts a purchase or sends a
 * guest to secure his account. The end of a purchase, a secured account and a failed claim lead
 * back to ask(), so that the button is set from a fresh status.
 */
#include "Classes/shop/CardView.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/shop/Purchase.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/GuestQuestion.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/WhyNot.h"
#include "rules/Messages.h"
#include "rules/StoreRules.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(CardView);

namespace {

constexpr Style kOffer{.size = "size12", .colour = "gold"}, kSmall{.size = "size2", .colour = "white_1"};
constexpr Size kCard{480, 400};
constexpr float kMiddle = kCard.width / 2, kAside = 110;
constexpr float kPrice = 160, kOverButton = 122, kButton = 66, kWidest = kCard.width - 80;
constexpr float kLock = 134, kBelowLock = 90; // in the place of price and button
constexpr Place lineAt(float y) {
    return {.at = {kMiddle, y}, .anchor = Centre};
}

// By the server's status.
constexpr const char* kCaptions[] = {"CardView_Month_Reward", "CardView_Month_Title", "CardView_Month_XuFei",
                                     "CardView_Month_Rewarded"};

} // namespace

bool CardView::init() {
    if (!initWH(kCard.width, kCard.height, {.framed = false})) return false;
    addOffer();
    button_ =
        add(getContainer(), button(kGreenButton, "CardView_Month_Title", {this, &CardView::getCardGOLD}),
            {kMiddle, kButton});
    // Hidden until a status has come, as only that decides what a press does.
    button_->setVisible(false);
    notify_.addObserver(messages.card, this, &CardView::updateCardViewResp,       //
                        messages.claimCard, this, &CardView::updategetRewardResp, //
                        LocalMessage::PurchaseEnded, this, &CardView::ask);
    hooks::QuovaLogin::accountSecured.observe({this, &CardView::ask});
    // Last, because the answer is handled by the observer above and uses the nodes that addOffer()
    // and the button have set.
    ask();
    return true;
}

// What it brings, at once and every day, and what it costs.
void CardView::addOffer() {
    Node* const box = getContainer();
    add(box, {{label("CardView_Month_Name", kFormTitle), lineAt(308)},
              {panel("hr_line.png", {kWidest, 2}), lineAt(284)},
              {label("CardView_Month_NoneLost", kSmall), lineAt(196)}});
    const auto addGold = [box](int amount, const std::string& when, float x) {
        Sprite* const coins = picture("tip_gold.png");
        // Brings the coins to a height of 26 whatever the picture's own; the max keeps a height of
        // zero from being divided by.
        coins->setScale(26 / std::max(1.0f, coins->getContentSize().height));
        add(box,
            {{line({coins, label("+" + grouped(amount), kOffer)}, 8), {.at = {x, 256}, .anchor = Centre}},
             {fitWidth(label(when, kSmall), 2 * kAside - 20), {.at = {x, 228}, .anchor = Centre}}});
    };
    // Parent of sum, tips and lock, so that hiding it hides all three. Without a pay channel for
    // the card they are not made and stay null, which is why they are tested before use.
    price_ = add(box, Node::create());
    const auto& channels = ServerConfigInfo::channelData;
    const auto card = std::ranges::find(channels, std::string(store::kCard), &PayChannel::getLinkid);
    const bool isKnown = card != channels.end();
    // With a channel the daily gold stands at 240 + 110 = 350 and the gold at once at 130; without
    // one the daily gold stands alone in the middle.
    addGold(store::kCardGold, text("CardView_Month_About", store::kCardDays),
            isKnown ? kMiddle + kAside : kMiddle);
    if (isKnown) {
        addGold(card->getExchange(), text("CardView_Month_AtOnce"), kMiddle - kAside);
        sum_ = add(price_.get(), priceTag(*card), lineAt(kPrice));
        tips_ = card->gettips();
        std::ranges::replace(tips_, '\n', ' '); // here they have room
        word_ = add(price_.get(), fitWidth(label(tips_, kSmall), kWidest), lineAt(kOverButton));
        lock_ = add(price_.get(), picture("lock_true.png"), lineAt(kLock));
        lock_->setVisible(false);
    }
    daysLeft_ = add(box, label("", kOffer), lineAt(kPrice));
}

void CardView::ask() {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.card);
}

void CardView::updateCardViewResp(SFActionEvent* event) {
    status_ = event->getStatus();
    // Statuses 0 to 3 have a caption. For others the button is hidden, the tips move down to 90
    // below the lock, and the return below keeps kCaptions from being read out of range.
    const bool isKnown = status_ >= 0 && size_t(status_) < std::size(kCaptions);
    button_->setVisible(isKnown);
    if (sum_) sum_->setVisible(isKnown); // else he can't have it yet
    if (lock_) lock_->setVisible(!isKnown);
    if (word_) word_->setPosition(word_->getPosition().x, isKnown ? kOverButton : kBelowLock);
    if (!isKnown) return;
    const bool isForSale = status_ == store::Buy || status_ == store::Renew;
    price_->setVisible(isForSale);
    const Json::Value& days = event->getArgument(1); // not every server counts them
    daysLeft_->setString(isForSale || days.isNull() ? ""
                                                    : text("CardView_Month_DaysLeft", json::integer(days)));
    const bool mustSecure = isForSale && isGuest(); // he could lose what he pays for
    if (word_) {
        word_->setString(mustSecure ? text("AccountViewMgr_GuestCanntSetPleaseBind") : tips_);
        // Fitted again each time, as the two texts differ in length.
        fitWidth(word_.get(), kWidest);
    }
    button_->setItemString(mustSecure ? "RechargeView_BindingNow" : kCaptions[status_]);
    sayWhyNot(button_, status_ == store::Claimed ? "CardView_Month_Tomorrow" : "");
    // While a purchase runs the button rests whatever the status; PurchaseEnded leads to ask() and
    // so back here.
    if (Purchase::shared()->isUnderWay()) button_->setEnabled(false);
}

void CardView::getCardGOLD() {
    if (status_ == store::Claim)
        reward_.ask({this, &CardView::ask}, messages.claimCard);
    else
        paychannel();
}

void CardView::paychannel() {
    if (isGuest()) return secureAccount();
    Purchase::shared()->begin(store::kCard);
    // Turned off only if begin() has left a purchase under way.
    button_->setEnabled(!Purchase::shared()->isUnderWay());
}

// Once his account is secured the card is still there for him.
void CardView::secureAccount() {
    ActiveOption::openOver("AccountViewMgr", SceneOrder::OverWindows);
}

void CardView::updategetRewardResp(SFActionEvent* event) {
    const bool isMine = event->getStatus() == 0;
    FlyWordView::showFlyWord(isMine ? "CardView_Month_GetSuccessTips" : "CardView_Month_GetFailedTips");
    if (isMine)
        closeCCWinForm();
    else
        ask();
}
