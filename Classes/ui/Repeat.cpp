#include "Classes/ui/Repeat.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/scene/scheduler.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr float kHold = 0.45f;                  // until a finger no longer taps
constexpr float kPause = 0.3f, kHurried = 0.1f; // after an answer
constexpr int kSlow = 3;                        // orders until he hurries

// Would a finger there press it?
bool isWithinReach(const MenuItem* button, const Touch* finger) {
    if (!button->isShown() || !button->isEnabled() || !button->holds(finger)) return false;
    for (const Node* around = button->getParent(); around; around = around->getParent()) {
        if (around->isClipping() && !around->holds(finger)) return false;
    }
    const Node* const window = touches().getUppermostWindow();
    return !window || !button->isBehind(window);
}

// The finger, and what it is on.
class Repeater : public Node, public Singleton<Repeater> {
public:
    ~Repeater() override { touches().remove(this); }

    void know(MenuItem* button, const ui::Order& order) {
        button->setPressedFast(order.reply != ReplyId());
        std::erase_if(buttons_, [=](const Known& known) { return !known.button || known.button == button; });
        if (order.reply == ReplyId()) return;
        buttons_.push_back({button, order});
        if (!touches().has(this)) touches().addListener(this, TouchPriority::Sparkles);
    }

    bool isGiving() const { return isGiving_; }
    bool isHeld(ReplyId reply) const { return finger_ && given_ && order_.reply == reply; }

private:
    struct Known {
        Weak<MenuItem> button;
        ui::Order order;
    };

    bool ccTouchBegan(Touch* touch) override {
        end();
        const auto pressed = std::ranges::find_if(buttons_, [touch](const Known& known) {
            return known.button && isWithinReach(known.button, touch);
        });
        if (pressed == buttons_.end()) return false;
        finger_ = touch;
        order_ = pressed->order;
        scheduler().once(kHold, {this, &Repeater::press});
        return true;
    }
    void ccTouchMoved(Touch* touch) override {
        constexpr float kSlip = 40; // a hand that rests isn't still
        const bool hasLeft = (touch->getLocation() - touch->getStartLocation()).length() > kSlip;
        if (touch == finger_ && (hasLeft || !findButton())) end();
    }
    void ccTouchEnded(Touch* touch) override {
        if (touch != finger_) return;
        if (!given_ && findButton()) countTap();
        end();
    }
    void ccTouchCancelled(Touch* touch) override {
        if (touch == finger_) end();
    }

    MenuItem* findButton() const {
        for (const Known& known : buttons_) {
            if (known.button && known.order == order_ && isWithinReach(known.button, finger_))
                return known.button;
        }
        return nullptr;
    }

    void press() {
        if (touches().isCurtainDown()) return scheduler().once(kHurried, {this, &Repeater::press});
        MenuItem* const button = findButton();
        if (!button || (!given_ && finger_->isDragged())) return end();
        if (!given_++) {
            settings().setBool(kKnown, true);
            button->ccTouchCancelled(finger_); // its end is no tap
        }
        show(button);
        answers_.destory();
        answers_.addObserver(order_.reply, this, &Repeater::hear);
        isGiving_ = true;
        button->activate();
        isGiving_ = false;
    }

    void hear(SFActionEvent* event) {
        answers_.destory();
        if (!finger_) return;
        if (event->getStatus() != 0 && event->getStatus() != order_.failure) return end();
        scheduler().once(given_ < kSlow ? kPause : kHurried, {this, &Repeater::press});
    }

    void end() {
        scheduler().stop({this, &Repeater::press});
        answers_.destory();
        show(nullptr);
        finger_ = nullptr;
        given_ = 0;
    }

    // It looks pressed, whatever has become of the one that was.
    void show(MenuItem* button) {
        if (pressed_ && pressed_ != button) pressed_->unselected();
        pressed_ = button;
        if (button) button->selected();
    }

    // Who doesn't know it yet is told once.
    void countTap() {
        constexpr double kInARow = 2; // seconds between them, at most
        constexpr int kPatience = 3;
        const double now = clock::monotonic();
        const bool isAgain = order_ == tapped_ && now - tappedAt_ < kInARow;
        taps_ = isAgain ? taps_ + 1 : 1;
        tapped_ = order_;
        tappedAt_ = now;
        if (taps_ < kPatience || settings().getBool(kKnown)) return;
        settings().setBool(kKnown, true);
        FlyWordView::showNews("Repeat_Hint");
    }

    static constexpr char kKnown[] = "tarroquin_knowsRepeating";
    std::vector<Known> buttons_;
    Ref<Touch> finger_;
    ui::Order order_; // which it gives
    int given_ = 0;   // how often, since it came down
    bool isGiving_ = false;
    Weak<MenuItem> pressed_;
    ViewNotify answers_;

    ui::Order tapped_;
    int taps_ = 0;
    double tappedAt_ = 0;
};

} // namespace

void ui::repeat(MenuItem* button, const Order& order) {
    Repeater::shared()->know(button, order);
}

bool ui::isRepeating() {
    return Repeater::shared()->isGiving();
}

bool ui::isHeld(ReplyId reply) {
    return Repeater::shared()->isHeld(reply);
}
