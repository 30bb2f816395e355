// Maps under fingers: dragged, zoomed and tapped, whatever their size.
#include "Classes/runtime/Adapter.h"
#include "Classes/ui/DraggedMap.h"
#include "engine/input/touches.h"
#include "tests/host.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Keeps the places it is told of, in the map's own coordinates, so that a test can compare them
// with where the finger was.
struct Map : DraggedMap {
    void tapOnCityItem(Point place) override { taps.push_back(place); }
    std::vector<Point> taps;
};

class Hand : public Host {
public:
    explicit Hand(Size map = {2000, 1400}, float nearest = 1.25f, Size shape = kShapes[0]) : Host(shape) {
        this->map = make<Map>(map, nearest);
        scene()->addChild(this->map);
        stage.frame();
    }
    Ref<Map> map;
    static constexpr Point kMiddle{480, 320};
};

} // namespace

// Four long drags, one after another on the same map, try to pull each of its edges into the
// screen. The box may fall short of the screen by a tenth of a unit, for rounding.
TEST(Maps, fillTheScreenWhereverTheyAreDragged) {
    for (const Size shape : {kShapes[1], Size{700, 900}}) {
        for (const Size size : {Size{2000, 1400}, Size{1000, 300}, Size{400, 300}}) {
            Hand hand(size, 0, shape);
            const Rect screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
            for (const Point way : {Point{3000, 0}, Point{0, 3000}, Point{-3000, 0}, Point{0, -3000}}) {
                hand.stage.drag(screen.centre(), screen.centre() + way);
                const Rect map = hand.map->getWorldBox();
                EXPECT_LE(map.left(), screen.left() + 0.1f) << size.width;
                EXPECT_LE(map.bottom(), screen.bottom() + 0.1f) << size.width;
                EXPECT_GE(map.right(), screen.right() - 0.1f) << size.width;
                EXPECT_GE(map.top(), screen.top() - 0.1f) << size.width;
            }
        }
    }
}

TEST(Maps, knowTapsFromDragsAndPinches) {
    Hand hand;
    Stage& stage = hand.stage;
    const Point place = hand.map->toLocal(hand.kMiddle);
    // Empties the list as it reads it, so a check sees no taps from before the last one.
    const auto taps = [&] { return std::exchange(hand.map->taps, {}); };
    stage.tap(hand.kMiddle);
    EXPECT_EQ(taps(), std::vector{place});
    stage.drag(hand.kMiddle, hand.kMiddle + Point{-200, -100});
    stage.drag(hand.kMiddle, hand.kMiddle + Point{200, 100}); // and back
    EXPECT_EQ(taps(), std::vector<Point>());
    EXPECT_NEAR(hand.map->toLocal(hand.kMiddle).x, place.x, 0.1f);

    stage.press(hand.kMiddle);
    // The finger ends 2 units from where it began, so the distance at the end can't tell this from
    // a tap; the way between has to count.
    for (const float way : {100, 2}) stage.move(hand.kMiddle + Point{way, 0});
    stage.release(hand.kMiddle);
    EXPECT_EQ(taps(), std::vector<Point>()) << "of a finger that has come back";

    stage.press(hand.kMiddle);
    touches().cancelAll();
    EXPECT_EQ(taps(), std::vector<Point>());
    stage.tap(hand.kMiddle);
    EXPECT_EQ(taps().size(), 1u) << "after a cancelled one";

    stage.press(hand.kMiddle);
    // Neither finger moves here: their number alone rules out a tap.
    stage.press(hand.kMiddle + Point{100, 0}, 1);
    stage.release(hand.kMiddle + Point{100, 0}, 1);
    stage.release(hand.kMiddle);
    EXPECT_EQ(taps(), std::vector<Point>()) << "of two fingers";
}

TEST(Maps, areZoomedAroundTwoFingers) {
    Hand hand;
    // This is the middle of a map of 2000 by 1400. The zoom has to keep it under the middle of the
    // screen.
    hand.map->lookAt({1000, 700});
    // 130 / 100 is 1.3, beyond the limit of 1.25, yet this pinch must end short of it. The next
    // one, threefold, runs into it.
    hand.stage.pinch(100, 130);
    const float near = hand.map->getScale();
    EXPECT_GT(near, 1.1f); // each step counts the whole way
    EXPECT_LT(near, 1.25f);
    EXPECT_NEAR(hand.map->toLocal(hand.kMiddle).x, 1000, 0.5f);
    hand.stage.pinch(100, 300);
    EXPECT_FLOAT_EQ(hand.map->getScale(), 1.25f);
    // The lower limit is the larger of two ratios: 960 / 2000 = 0.48 for the width and 640 / 1400,
    // about 0.457, for the height. The smaller one would leave gaps at the sides.
    for (int i = 0; i < 3; ++i) hand.stage.pinch(300, 50);
    EXPECT_FLOAT_EQ(hand.map->getScale(), 0.48f); // its width is the screen's
    EXPECT_TRUE(hand.map->taps.empty());

    Hand fast;
    fast.stage.pinch(100, 130, 120);
    EXPECT_NEAR(fast.map->getScale(), near, 0.01f) << "on a faster screen";

    // A nearest scale of 0 turns zooming off.
    Hand still({2000, 1400}, 0);
    still.stage.pinch(100, 300);
    EXPECT_EQ(still.map->getScale(), 1);
}
