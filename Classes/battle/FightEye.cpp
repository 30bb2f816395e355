/*
 * Moves and scales the ground so that the troops fill the view. see() sets the look at rest,
 * lean() and closeUp() set a passing goal, and update() brings the present look nearer to that
 * goal, then keeps it within the land. The shake moves the field instead of the ground, so the two
 * never write the same position.
 */
#include "Classes/battle/FightEye.h"

#include "Classes/CommonFunction.h"
#include "engine/actions/action.h"
#include "engine/system/clock.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr float kPlate = 500;   // so high are flags that don't slide under the round's plate
constexpr Size kSeen{940, 494}; // of the window, below it
constexpr Point kMiddle{480, kPlate - kSeen.height / 2};
constexpr float kNearest = 1.42f;

// Short shocks, each growing.
class Shake : public IntervalAction {
public:
    bool init(float seconds, int shocks, Point home) {
        home_ = home;
        shocks_ = float(shocks);
        return initWithDuration(seconds);
    }
    // The strength climbs from 0 to kTremble within each shock and drops back: with 3 shocks, t =
    // 0.5 gives 1.5, so half of 8. Offsets count from home_, so overlapping shakes can't make the
    // field drift.
    void update(float t) override {
        const float shock = t * shocks_,
                    strength = isDone() ? 0 : FightEye::kTremble * (shock - std::floor(shock));
        const auto offset = [=] { return strength * float(randomBetween(-100, 100)) / 100; };
        getTarget()->setPosition(home_ + Point{offset(), offset()});
    }
    Action* copy() const override { return copyOf(*this); }

private:
    float shocks_ = 1;
    Point home_;
};

} // namespace

FightEye::FightEye(Node* field, Node* ground, Rect land)
    : field_(field), ground_(ground), home_(field->getPosition()), land_(land), now_{kMiddle, 1}, rest_(now_),
      next_(now_) {}

void FightEye::see(Rect troops) {
    constexpr float kSlow = 2.2f;
    if (troops.size.width <= 0) return; // nobody is left
    troops_ = troops;
    // Compared before rest_ changes. While the eye leans somewhere, only the rest is renewed, and
    // comeBack() finds it later.
    const bool isAtRest = next_.at == rest_.at && next_.scale == rest_.scale;
    // The view stays centred on x = 480, so the farther side decides: troops from 200 to 700 give
    // 280, and 470 / 280 would allow 1.68, cut to kNearest.
    const float aside = std::max(kMiddle.x - troops.left(), troops.right() - kMiddle.x);
    const float fits = std::min(kSeen.width / 2 / aside, kSeen.height / troops.size.height);
    rest_ = {{kMiddle.x, troops.centre().y}, std::clamp(fits, 1.0f, kNearest)};
    if (!isAtRest) return;
    next_ = rest_;
    haste_ = kSlow;
}

// Not all the way there, and only so far that nobody is cut off.
void FightEye::lean(Point towards, float nearer) {
    const float screen = adapterGetScreenSize().width;
    closeUp(towards, nearer);
    next_.scale = std::clamp(screen / std::max(1.0f, troops_.size.width), rest_.scale, next_.scale);
    const float half = screen / 2 / next_.scale, least = troops_.right() - half, most = troops_.left() + half;
    next_.at.x = least < most ? std::clamp(next_.at.x, least, most) : rest_.at.x;
}

// "nearer" must not be negative, or the lower bound of the clamp would pass the upper one. With 0
// it gives exactly rest_, which comeBack() relies on; 0.2 goes 32% of the way.
void FightEye::closeUp(Point towards, float nearer) {
    constexpr float kQuick = 7;
    next_ = {rest_.at + (towards - rest_.at) * std::min(1.6f * nearer, 0.5f), rest_.scale * (1 + nearer)};
    next_.scale = std::clamp(kPlate / std::max(1.0f, troops_.size.height), rest_.scale, next_.scale);
    next_.at.y = std::min(next_.at.y, troops_.origin.y + kMiddle.y / next_.scale);
    haste_ = kQuick;
}

void FightEye::tremble(float seconds, int shocks) {
    calm_ = 0;
    field_->runAction(make<Shake>(seconds, shocks, home_));
}

// Where everybody falls, the ground would never stand still.
void FightEye::trembleALittle(float seconds, int shocks) {
    constexpr float kRest = 0.8f;
    if (calm_ >= kRest) tremble(seconds, shocks);
}

void FightEye::update(float dt) {
    if (!ground_) return;
    calm_ += dt;
    // Independent of the frame rate: two half steps leave the same rest as a whole one.
    const float part = 1 - std::exp(-haste_ * dt);
    now_.at = now_.at + (next_.at - now_.at) * part;
    now_.scale += (next_.scale - now_.scale) * part;

    const Point corner = adapterGetLeftBottomOffset() * -1; // of the screen
    const Size screen = adapterGetScreenSize();
    const auto inside = [&](float place, float from, float size, float landFrom, float landSize) {
        const float most = from - kTremble - now_.scale * landFrom,
                    least = from + size + kTremble - now_.scale * (landFrom + landSize);
        // Land too small to cover the screen is centred, since std::clamp needs least <= most.
        return least > most ? (least + most) / 2 : std::clamp(place, least, most);
    };
    Point place = kMiddle - now_.at * now_.scale;
    place.y = std::min(place.y, kPlate - troops_.top() * now_.scale);
    ground_->setScale(now_.scale);
    ground_->setPosition(inside(place.x, corner.x, screen.width, land_.origin.x, land_.size.width),
                         inside(place.y, corner.y, screen.height, land_.origin.y, land_.size.height));
}
