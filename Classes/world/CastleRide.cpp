/*
 * Plays the move of the castle as a window over the map. init() finds the road and sets up the
 * column, update() drives it by the distance ridden, and build() takes over at the end of the road
 * and closes the window after a pause. What is seen hangs on scene_, a child of the map and not of
 * this window, so end() has to take it away. Each way out passes through end(), which does its
 * work only once.
 */
#include "Classes/world/CastleRide.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/TouchPriority.h"
#include "Classes/world/Landmarks.h"
#include "Classes/world/Roads.h"
#include "engine/actions/action.h"

#include <cmath>

using namespace engine;
using namespace ui;

namespace {

constexpr float kGap = 30; // between two of the column

} // namespace

bool CastleRide::init(DraggedMap* land, Point from, Point to, const Callback& arrived) {
    if (!CCWinForm::init()) return false;
    setModal(TouchPriority::Buttons);
    land_ = land;
    arrived_ = arrived;
    road_ = findRoad(from, to);
    for (size_t i = 1; i < road_.size(); ++i) length_ += (road_[i] - road_[i - 1]).length();
    constexpr float kPace = 220, kShortest = 2.2f, kLongest = 3.6f; // pixels a second; seconds
    // The ride's time is clamped, not its pace: 440 pixels would take 2 seconds and are stretched
    // to 2.2, at 200 a second; 1100 would take 5 and are cut to 3.6, at about 306.
    speed_ = length_ / std::clamp(length_ / kPace, kShortest, kLongest);

    constexpr int kColumn[] = {3, 8, 1, 2, 1, 3}; // riders before and behind, men on foot between them
    const auto cloth = Cloth(std::max(0, player()->getKindomId()));
    scene_ = add(land, Node::create(), {.z = 2});
    for (const int kind : kColumn) {
        Node* const man = column_.emplace_back(add(scene_.get(), Node::create()));
        add(man, Sprite::createWithFrame(dyed(formatString("sentry_%d.png", kind), cloth)), {.at = {0, 26}});
    }
    add(column_.front().get(), homeBanner(), {.at = {10, 34}, .z = -1});
    place();
    scheduleUpdate();
    return true;
}

// On legs of 100 and 50, a way of 120 uses up the first and lies 20 / 50 = 0.4 along the second.
// Ways of 0 or less give the start, ways too long the end. Testing way > 0 also keeps a leg
// without length from dividing by zero. The road needs at least one point.
Point CastleRide::placeAt(float way) const {
    for (size_t i = 1; i < road_.size(); ++i) {
        const Point leg = road_[i] - road_[i - 1];
        if (way <= leg.length() && way > 0) return road_[i - 1] + leg * (way / leg.length());
        if (way <= 0) return road_[i - 1];
        way -= leg.length();
    }
    return road_.back();
}

// The last ones still come out of the old city when the first have left it.
void CastleRide::place() {
    constexpr float kStep = 0.16f, kHop = 3;
    for (size_t i = 0; i < column_.size(); ++i) {
        const float way = ridden_ - kGap * float(i);
        const Point at = placeAt(way);
        // Compared with the point one gap ahead, where the man before him rides, so that each
        // turns at the bend himself.
        const bool isEastward = placeAt(way + kGap).x > at.x;
        column_[i]->setPosition(at + Point{0, kHop * std::abs(std::sin(kStep * way))});
        column_[i]->setVisible(way > 0 && way < length_);
        // Counts on the man's own picture being the last child; the banner of the first one is put
        // at z -1.
        static_cast<Sprite*>(column_[i]->getChildren().back().get())->setFlipX(isEastward);
    }
    if (land_) land_->lookAt(placeAt(ridden_));
}

void CastleRide::update(float seconds) {
    if (isOver_ || !land_) return removeFromParent(); // the map was left meanwhile
    if (isBuilt_) return;
    constexpr float kPuff = 0.05f;
    ridden_ += speed_ * seconds;
    // One puff for each 0.05 seconds, whatever the frame rate: a frame of 0.12 raises two and
    // leaves 0.02 for the next.
    for (dust_ += seconds; dust_ > kPuff; dust_ -= kPuff) {
        // Scatters the dust over the 180 pixels of the column without a random number: at 101
        // ridden, 37.37 leaves 0.37, so the puff rises 66.6 behind the head.
        const float way = ridden_ - kGap * float(column_.size()) * std::fmod(ridden_ * 0.37f, 1.0f);
        if (way > 0) raiseDust(placeAt(way), 0.2f);
    }
    place();
    if (ridden_ >= length_) build();
}

void CastleRide::raiseDust(Point at, float size) {
    constexpr Colour kSand{226, 200, 150};
    constexpr float kSeconds = 0.9f;
    Sprite* const cloud = add(scene_.get(), picture("mist.webp"), {.at = at + Point{0, 6}, .z = 1});
    cloud->setColor(kSand);
    // The cloud grows to 2.2 times its size while it fades, and then removes itself.
    cloud->setScale(size);
    cloud->runAction(act::sequence(act::together(act::scaleTo(kSeconds, 2.2f * size), act::fadeOut(kSeconds),
                                                 act::moveBy(kSeconds, {0, 14})),
                                   act::removeSelf()));
}

void CastleRide::build() {
    constexpr float kRise = 0.5f, kToSee = 1.5f;
    // Keeps update() from riding on and building again, as ridden_ stays beyond length_.
    isBuilt_ = true;
    for (const Ref<Node>& man : column_) man->setVisible(false);
    const Point here = road_.back() + Point{64, -30}; // before the walls
    Sprite* const castle = add(
        scene_.get(), picture(castlePicture(player()->getKindomId(), player()->getLevel())), {.at = here});
    castle->setScale(0.2f);
    castle->runAction(act::elasticOut(act::scaleTo(kRise, 1)));
    for (const float x : {-60.0f, -20.0f, 20.0f, 60.0f}) raiseDust(here + Point{x, -34}, 0.35f);
    Node* const flag = add(scene_.get(), homeBanner(), {.at = here + Point{0, 6}, .z = 2});
    // Hidden until the castle has grown, then it climbs 52 pixels from behind the walls' foot.
    flag->setVisible(false);
    flag->runAction(
        act::sequence(act::wait(kRise), act::show(), act::easeOut(act::moveBy(kRise, {0, 52}), 2)));
    AudioManager::shared()->playEffect(sound::kLevelUp);
    runAction(act::sequence(act::wait(kRise + kToSee), act::call({this, &CastleRide::closeCCWinForm})));
}

void CastleRide::end() {
    // closeCCWinForm() comes here first and again through onExit(), once the window is removed;
    // the second call must not report another arrival.
    if (std::exchange(isOver_, true)) return;
    scene_->removeFromParent();
    if (land_) land_->lookAt(road_.back());
    arrived_();
}

void CastleRide::closeCCWinForm() {
    end();
    removeFromParent();
}

// Also covers a window that is taken away without being closed, so that arrived_ is still called.
void CastleRide::onExit() {
    end();
    CCWinForm::onExit();
}
