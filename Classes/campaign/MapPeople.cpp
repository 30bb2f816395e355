/*
 * Sends figures to and fro along a road, and two flocks of cranes across the map above it. Each
 * walker drives himself: the last link in the chain of actions for one step asks for the next.
 * They read their steps through a pointer to the road kept here, so it is copied into the member
 * before they are made, and a longer one reaches those already on their way. The picture sheet has
 * to be loaded before anybody appears.
 */
#include "Classes/campaign/MapPeople.h"

#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kSteps = 8; // pictures of a pace, and of a crane's beat

Animation* walking(const char* who, const char* view) {
    constexpr float kPace = 0.1f;
    Animation* const pictures = Animation::create(kPace);
    for (int i = 1; i <= kSteps; ++i) pictures->add(formatString("%s_%s_%d.png", who, view, i));
    return pictures;
}

// He goes to the end of the road, and back again.
class Wayfarer : public Sprite {
public:
    static Wayfarer* create(const char* who, const MapRoad& road, size_t place, bool isComing) {
        return make<Wayfarer>(who, road, place, isComing);
    }
    bool init(const char* who, const MapRoad& road, size_t place, bool isComing) {
        if (!Sprite::init()) return false;
        who_ = who;
        road_ = &road;
        place_ = place;
        isComing_ = isComing;
        setPosition(road.steps[place]);
        walkOn();
        return true;
    }

private:
    void walkOn() {
        constexpr float kAcross = 27, kUpAndDown = 19; // pixels a second: who walks away seems slower
        const std::vector<Point>& steps = road_->steps;
        // The end is looked up anew at every step, so a walker whose road has grown goes on where
        // he would have turned. On five steps, one who goes out turns at 4 and heads for 3.
        if (place_ == (isComing_ ? 0 : steps.size() - 1)) isComing_ = !isComing_;
        place_ += isComing_ ? -1 : 1;
        const Point next = steps[place_], way = next - getPosition();
        const bool isAcross = std::abs(way.x) > std::abs(way.y);
        look(isAcross ? "side" : way.y > 0 ? "back" : "front");
        setFlipX(isAcross && way.x < 0);
        // Comes after look(), which may stop a fade that is still running; it is then begun again.
        // He is hidden for the whole step if either end lies under words.
        hide(isUnderWords(getPosition()) || isUnderWords(next));
        // A step of 27 across or of 19 up takes a second, one with both about 1.4. Two steps at
        // the same point still take a tenth.
        const float seconds = std::max(0.1f, std::hypot(way.x / kAcross, way.y / kUpAndDown));
        runAction(
            act::scenery(act::sequence(act::moveTo(seconds, next), act::call({this, &Wayfarer::walkOn}))));
    }

    bool isUnderWords(Point feet) const {
        const Rect figure{feet.x - 20, feet.y - 5, 40, 48};
        return std::ranges::any_of(road_->words, [&](const Rect& words) { return words.meets(figure); });
    }

    void hide(bool isHidden) {
        constexpr float kSeconds = 0.4f;
        const uint8_t opacity = isHidden ? 0 : 255;
        if (getOpacity() != opacity) runAction(act::scenery(act::fadeTo(kSeconds, opacity)));
    }

    void look(std::string_view view) {
        if (view_ == view) return;
        view_ = view;
        stopAllActions();
        runAction(act::loop(walking(who_, view.data())));
    }

    const char* who_ = "";
    std::string_view view_;
    const MapRoad* road_ = nullptr; // it may grow
    size_t place_ = 0;
    bool isComing_ = false;
};

} // namespace

bool MapPeople::init(const MapRoad& road) {
    if (!Node::init()) return false;
    frames().loadSheet("now.plist");
    lengthen(road);
    addCranes();
    return true;
}

void MapPeople::lengthen(const MapRoad& road) {
    constexpr const char* kTravellers[] = {"family", "porter", "barrow", "family", "porter"};
    constexpr size_t kApart = 9; // steps of the road
    road_ = road;
    // As travellers_ counts over all calls, a longer road adds just the new ones. They start at 4,
    // 13, 22 and so on, every second one on his way back.
    for (size_t place = kApart / 2 + kApart * travellers_; place < road_.steps.size(); place += kApart) {
        const size_t i = travellers_++;
        addChild(Wayfarer::create(kTravellers[i % std::size(kTravellers)], road_, place, i % 2));
    }
}

// They rest beyond the map between two flights.
void MapPeople::addCranes() {
    constexpr float kMap = 960, kBeyond = 120;
    constexpr struct { float height, seconds, rest; } kFlocks[] = {{0.3f, 24, 11}, {0.7f, 30, 17}};
    // The road must have a step by now. If it runs from 100 to 600, the flocks fly at 250 and 450,
    // and lengthen() leaves them there.
    const auto [low, high] = std::ranges::minmax(road_.steps, {}, &Point::y);
    for (const auto& [height, seconds, rest] : kFlocks) {
        const float y = low.y + (high.y - low.y) * height;
        Sprite* const cranes = ui::add(this, ui::picture("cranes_1.png"), {.at = {-kBeyond, y}, .z = 1});
        cranes->runAction(act::loop(Animation::create("cranes_%d.png", 1, kSteps, 0.07f)));
        cranes->runAction(act::scenery(act::forever(act::sequence(
            act::moveTo(seconds, {kMap + kBeyond, y}), act::wait(rest), act::moveTo(0, {-kBeyond, y})))));
    }
}
