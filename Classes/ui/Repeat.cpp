/*
 * Turns a finger that stays on a button into a chain of orders. know keeps the buttons and their
 * prices; a touch on one begins or continues a Series, and a timer calls press, which activates
 * the button. The reply reaches hear, which sets the timer for the next press, so no two orders of
 * a chain are under way together. A short tap goes through tap and counts in the same Series. The
 * Series remembers purse and level from its start, and from the difference come both the tally and
 * the reasons to stop.
 */
#include "Classes/ui/Repeat.h"

#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Hint.h"
#include "Classes/ui/Tally.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/input/timing.h"
#include "engine/input/touches.h"
#include "engine/scene/director.h"
#include "engine/scene/scheduler.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"

#include <algorithm>
#include <limits>

using namespace engine;

namespace {

constexpr float kPause = 0.3f, kHurried = 0.1f; // after an answer
constexpr int kSlow = 3;                        // orders until he hurries

// Would a finger there press it?
bool isWithinReach(const MenuItem* button, const Touch* finger) {
    if (!button->isShown() || !button->isEnabled() || !button->holds(finger)) return false;
    // A button that has been scrolled out of a clipping list still has its place there, so each
    // clipping node around it must hold the finger as well.
    for (const Node* around = button->getParent(); around; around = around->getParent()) {
        if (around->isClipping() && !around->holds(finger)) return false;
    }
    const Node* const window = touches().getUppermostWindow();
    return !window || !button->isBehind(window);
}

// --- what has gone and what has come

struct Purse {
    int kind, amount;
};
// The kinds come in the same order at each call. tell and hasSpent set two purses side by side by
// index and rely on that.
std::vector<Purse> openPurse() {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    return {{Reward::Silver, player->getSilver()},
            {Reward::Merit, player->getJunGond()},
            {Reward::Gold, player->getGold()},
            {Reward::Prestige, player->getWieWang()}};
}
// With 15 merit and a price of 20 it gives 5. A kind that the purse doesn't list counts as
// payable.
int countMissing(const Reward& price) { // of it; 0 when he can pay
    const std::vector<Purse> purse = openPurse();
    const auto found = std::ranges::find(purse, price.kind, &Purse::kind);
    return found == purse.end() ? 0 : std::max(0, price.amount - found->amount);
}

// Orders for one thing, by a finger that stays or by taps in a row.
class Series {
public:
    Series() = default;
    explicit Series(const ui::Order& order)
        : order_(order), purse_(openPurse()), level_(order.level ? order.level() : 0) {}

    void add() { ++given_; }
    const ui::Order& getOrder() const { return order_; }

    // Why there is no next one at its price, or why he would think again before it; "" when he goes on.
    std::string findEnd(int price) const {
        // The first order of a series passes unchecked. After it the aim is looked at first, then
        // what is missing, then the two limits on spending.
        if (!given_) return "";
        // An order with a level in its aim must bring its level function too, for it is called
        // here without a test.
        if (order_.aim.level && order_.level() >= order_.aim.level) return text(order_.aim.words);
        if (const int missing = countMissing({order_.price.kind, price}))
            return text("Repeat_Missing", Reward{order_.price.kind, missing}.inWords());
        return isDear() ? text("Repeat_Dear") : hasDoubled(price) ? text("Repeat_Doubled") : "";
    }
    bool isDear() const { return hasSpent(4); }

    std::string tell() const {
        std::vector<std::string> parts;
        const std::vector<Purse> now = openPurse();
        // Compares net amounts, so what came in meanwhile from elsewhere is counted too. A loss
        // carries the minus of its number; only the plus has to be added.
        for (size_t i = 0; i < purse_.size(); ++i) {
            const int gain = now[i].amount - purse_[i].amount;
            if (gain) parts.push_back((gain > 0 ? "+" : "") + Reward{now[i].kind, gain}.inWords());
        }
        const int level = order_.level ? order_.level() : 0;
        if (level > level_) parts.push_back(text("Repeat_Levels", level_, level));
        if (parts.empty()) return "";
        std::string words = given_ > 1 ? text("Repeat_Times", given_) : "";
        for (const std::string& part : parts) words += (&part == &parts.front() ? "" : ", ") + part;
        return words;
    }

private:
    bool hasDoubled(int price) const {
        // Halving the new price rounds down: from 20 at the start, 40 counts as doubled and 39
        // doesn't. A start at 0 is left out, since any price would be twice that. More than a
        // twentieth of the purse must be gone as well, so cheap things may double unnoticed.
        return order_.price.amount > 0 && price / 2 >= order_.price.amount && hasSpent(20);
    }
    bool hasSpent(int part) const { // more than one part in so many of what he had, and no small change
        const std::vector<Purse> now = openPurse();
        for (size_t i = 0; i < purse_.size(); ++i) {
            if (purse_[i].kind != order_.price.kind) continue;
            const int spent = purse_[i].amount - now[i].amount;
            // Of 1000 at the start and a part of 4, 250 spent is still allowed and 251 is not. For
            // silver the sum must also exceed what one levy yields.
            return spent > purse_[i].amount / part && spent > getSmallChange();
        }
        return false;
    }
    int getSmallChange() const { // a levy brings it back
        return order_.price.kind == Reward::Silver ? gameWorld()->getModelTax()->getsilverNum() : 0;
    }

    ui::Order order_; // as it was when he began
    std::vector<Purse> purse_;
    int level_ = 0, given_ = 0;
};

// The finger, and what it is on.
class Repeater : public Node, public Singleton<Repeater> {
public:
    ~Repeater() override { touches().remove(this); }

    void know(MenuItem* button, const ui::Order& order) {
        button->setPressedFast(order.reply != ReplyId());
        Known now{button, order, order.price.amount};
        // A screen may tell the same order again, even with a new button. If its price went from
        // 100 to 120, 100 is kept as the last price and shownAt becomes infinite until notePrices
        // sets a time; at an equal price both are carried over.
        for (const Known& before : buttons_) {
            if (!before.order.isLike(order)) continue;
            const bool isSame = before.order.price.amount == order.price.amount;
            now.lastPrice = isSame ? before.lastPrice : before.order.price.amount;
            now.shownAt = isSame ? before.shownAt : kNotYet;
        }
        if (now.shownAt == kNotYet) director().later({this, &Repeater::notePrices});
        // Only now may the button's former entry go, because the loop above still had to read its
        // price. Entries of buttons that no longer exist go with it.
        std::erase_if(buttons_, [=](const Known& known) { return !known.button || known.button == button; });
        if (order.reply == ReplyId()) return;
        buttons_.push_back(now);
        if (!touches().has(this)) touches().addListener(this, TouchPriority::Sparkles);
    }

    bool isGiving() const { return isGiving_; }
    bool isHeld(ReplyId reply) const { return finger_ && given_ && getOrder().reply == reply; }

private:
    static constexpr double kNotYet = std::numeric_limits<double>::infinity();

    struct Known {
        Weak<MenuItem> button;
        ui::Order order;
        int lastPrice = 0;  // the one before,
        double shownAt = 0; // until this one could be read

        // What the finger can have been sent for, however long it has waited for an answer or a slow frame.
        int getPriceFor(const Touch* finger) const {
            // A touch that began before the new price was shown, or too shortly after, is taken to
            // mean the last one. While shownAt is infinite the difference is minus infinity, so
            // the last price holds.
            return finger->getStartTime() - shownAt < timing::kOnItsWay ? lastPrice : order.price.amount;
        }
    };

    // Their picture has been drawn.
    void notePrices() {
        for (Known& known : buttons_) {
            if (known.shownAt == kNotYet) known.shownAt = touches().getTime();
        }
    }

    bool ccTouchBegan(Touch* touch) override {
        // One finger is followed at a time: a new one ends what the former had begun, even if it
        // lands on no known button.
        end();
        const auto pressed = std::ranges::find_if(buttons_, [touch](const Known& known) {
            return known.button && isWithinReach(known.button, touch);
        });
        if (pressed == buttons_.end()) return false;
        finger_ = touch;
        begin(*pressed);
        scheduler().once(timing::kHold, {this, &Repeater::press});
        return true;
    }
    void ccTouchMoved(Touch* touch) override {
        constexpr float kSlip = 40; // a hand that rests isn't still
        const bool hasLeft = (touch->getLocation() - touch->getStartLocation()).length() > kSlip;
        if (touch == finger_ && (hasLeft || !findButton())) end();
    }
    void ccTouchEnded(Touch* touch) override {
        if (touch != finger_) return;
        // Once the hold has given an order, lifting the finger is no tap. This must come before
        // end, which clears both the finger and the count.
        if (const Known* const known = given_ ? nullptr : findKnown()) tap(*known);
        end();
    }
    void ccTouchCancelled(Touch* touch) override {
        if (touch == finger_) end();
    }

    const ui::Order& getOrder() const { return series_.getOrder(); }

    // Looks for the order under the finger instead of the button first pressed, so a button built
    // anew in the same place carries on the series. The result points into buttons_ and lasts only
    // until know changes that list; press therefore takes the button out before activating it.
    const Known* findKnown() const {
        const auto isMeant = [this](const Known& known) {
            return known.button && known.order.isLike(getOrder()) && isWithinReach(known.button, finger_);
        };
        const auto known = std::ranges::find_if(buttons_, isMeant);
        return known == buttons_.end() ? nullptr : &*known;
    }
    MenuItem* findButton() const {
        const Known* const known = findKnown();
        return known ? known->button.get() : nullptr;
    }

    void begin(const Known& pressed) {
        const double now = finger_->getStartTime();
        // The same order touched again soon enough keeps its Series, and with it the purse of the
        // first touch. Many quick taps are thus measured together against the limit.
        const bool goesOn = pressed.order.isLike(getOrder()) && now - touchedAt_ < timing::kInARow;
        touchedAt_ = now;
        seenPrice_ = pressed.getPriceFor(finger_);
        if (goesOn) return;
        // A tally still due would otherwise read the new series in place of the old.
        scheduler().stop({this, &Repeater::tellEnd}); // of the last one
        series_ = Series(pressed.order);
    }

    void tap(const Known& known) {
        const bool isDearer = known.order.price.amount > seenPrice_,
                   isPayable = !countMissing(known.order.price);
        // This moves on even when the tap is turned down, so he who taps on stays in the same
        // series and at its limit. Only a pause of kInARow starts afresh.
        touchedAt_ = touches().getTime();
        if (!isPayable) { // they may have told him how to go on
            ui::endTally();
            ui::endHint(kHint);
        }
        // The button's own tap is left to go through if the price hasn't risen since the finger
        // came down and the series isn't dear yet. What he can't pay passes too, as it costs
        // nothing. Otherwise the button's touch is cancelled: seen at 100 and now 120, the tap
        // buys nothing and he is told why.
        if (!isDearer && (!isPayable || !series_.isDear())) {
            series_.add();
            if (isPayable && !known.order.isRefused) countTap();
            return;
        }
        known.button->ccTouchCancelled(finger_);
        if (!isDearer) return tell(text("Repeat_Dear"));
        FlyWordView::showFlyWord(isPayable ? "Repeat_Dearer" : "Repeat_TooDear");
    }

    void press() {
        // Nothing is pressed while the curtain is down; the finger keeps its claim and is looked
        // at again a moment later.
        if (touches().isCurtainDown()) return scheduler().once(kHurried, {this, &Repeater::press});
        const Known* const known = findKnown();
        // A finger dragged before the first order is moving something, not holding the button.
        // Later only leaving the button or slipping too far counts, as ccTouchMoved sees to.
        if (!known || (!given_ && finger_->isDragged())) return end();
        if (const std::string why = series_.findEnd(known->order.price.amount); !why.empty())
            return stop(why);
        // Only the first order of a hold goes out although it is marked as refused, as a tap
        // would; it isn't repeated.
        if (given_ && known->order.isRefused) return end();
        MenuItem* const button = known->button;
        if (!given_++) {
            settings().setBool(kKnown, true);
            touches().takeBack(finger_, button); // its end is no tap, and the answer needn't wait for it
        } else {
            tell();
        }
        show(button);
        answers_.destory();
        // Listening starts before the button is activated, so that even an answer that comes at
        // once is heard. The former observer is removed first, or one reply would be heard twice.
        answers_.addObserver(getOrder().reply, this, &Repeater::hear);
        series_.add();
        // Set only around activate: isRepeating is true just for what the button calls directly,
        // not while the answer is awaited.
        isGiving_ = true;
        button->activate();
        isGiving_ = false;
    }

    void stop(const std::string& why) {
        if (MenuItem* const button = findButton()) button->ccTouchCancelled(finger_);
        // Cleared before end, which would otherwise order a second tally without the reason.
        given_ = 0;
        end();
        tell(why);
    }

    void tell(const std::string& why = "") const {
        const std::string words = series_.tell();
        if (words.empty()) return;
        ui::showTally(why.empty() ? words : words + "\n" + why);
    }

    void hear(SFActionEvent* event) {
        answers_.destory();
        if (!finger_) return;
        // Success and the one failure that the order names let the series go on; any other status
        // ends it. The pause is 0.3 seconds after the first two orders of a hold and 0.1 from the
        // third on.
        if (event->getStatus() != 0 && event->getStatus() != getOrder().failure) return end();
        scheduler().once(given_ < kSlow ? kPause : kHurried, {this, &Repeater::press});
    }

    void end() {
        constexpr float kSoon = 0.2f; // what the last answer has changed is known
        scheduler().stop({this, &Repeater::press});
        // The count must be read before it is cleared below. With no order given by this hold
        // there is nothing to tell, and end merely clears up.
        if (given_) scheduler().once(kSoon, {this, &Repeater::tellEnd});
        answers_.destory();
        show(nullptr);
        finger_ = nullptr;
        given_ = 0;
    }

    void tellEnd() { tell(); }

    // It looks pressed, whatever has become of the one that was.
    void show(MenuItem* button) {
        if (pressed_ && pressed_ != button) pressed_->unselected();
        pressed_ = button;
        if (button) button->selected();
    }

    // Who has never held one is told that he can, but not for ever.
    void countTap() {
        constexpr double kInARow = 2; // seconds between them, at most
        constexpr int kPatience = 3, kMostHints = 2;
        const double now = clock::monotonic();
        const bool isAgain = getOrder().isLike(tapped_) && now - tappedAt_ < kInARow;
        // Taps count as a row if each follows the last within 2 seconds and is for the same order.
        taps_ = isAgain ? taps_ + 1 : 1;
        tapped_ = getOrder();
        tappedAt_ = now;
        const int hints = settings().getInt(kHints);
        // Exactly the third tap of a row brings the hint, not the fourth or fifth. It is shown
        // twice at most, as the settings remember, and no more once press has noted a hold.
        if (taps_ != kPatience || settings().getBool(kKnown) || hints == kMostHints) return;
        settings().setInt(kHints, hints + 1);
        ui::showHint(kHint);
    }

    static constexpr char kKnown[] = "tarroquin_holdsButtons", kHints[] = "tarroquin_toldToHold",
                          kHint[] = "Repeat_Hint";
    std::vector<Known> buttons_;
    Ref<Touch> finger_;
    Series series_;
    double touchedAt_ = 0; // when he tapped last
    int seenPrice_ = 0;
    int given_ = 0; // how often, since it came down
    bool isGiving_ = false;
    Weak<MenuItem> pressed_;
    ViewNotify answers_;

    ui::Order tapped_;
    int taps_ = 0;
    double tappedAt_ = 0;
};

} // namespace

void ui::repeat(MenuItem* button, const Order& order) {
    // Telling the same button again replaces its entry, so this is also the way to report a new
    // price or a refusal.
    Repeater::shared()->know(button, order);
}

bool ui::isRepeating() {
    return Repeater::shared()->isGiving();
}

bool ui::isHeld(ReplyId reply) {
    return Repeater::shared()->isHeld(reply);
}
