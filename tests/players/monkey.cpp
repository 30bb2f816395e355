/*
 * Plays a game by chance, one move in each act: a back, a drag or a tap, then a wait until nothing
 * is pending and a look at the uppermost window. The choices come from one seeded generator, so a
 * seed repeats them as long as the game responds alike.
 */
#include "tests/players/monkey.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"

#include <gtest/gtest.h>

using namespace engine;

void Monkey::act() {
    Stage& stage = player_.host.stage;
    // Back comes once in 12 acts, a drag once in 12 of the others, which is 11 of 144.
    if (luck(12) == 0) {
        stage.back();
    } else if (luck(12) == 0) {
        const Point from = choosePlace(), way{float(luck(600)) - 300, float(luck(400)) - 200};
        if (!player_.leavesAt(from)) stage.drag(from, from + way); // a short one is a tap
    } else {
        tap(choosePlace());
    }
    player_.pass(0.1f * float(luck(20)));
    EXPECT_TRUE(stage.until([&] { return !player_.isBusy(); }));
    watch();
}

void Monkey::tap(Point place) {
    if (player_.leavesAt(place)) {
        ++returns;
        return player_.comeBack();
    }
    // One time in ten he taps thrice, but stops once a button that leaves the game has come up
    // there.
    for (int taps = luck(10) ? 1 : 3; taps > 0 && !player_.leavesAt(place); --taps) {
        player_.host.stage.press(place);
        player_.host.stage.release(place);
        player_.host.stage.step(0.16f);
    }
    player_.hearOut();
}

Point Monkey::choosePlace() {
    const std::optional<Point> wished = wish();
    if (wished && luck(4)) return *wished;
    const std::vector<const MenuItem*> known = player_.buttons();
    if (!known.empty() && luck(2)) return known[size_t(luck(int(known.size())))]->getWorldBox().centre();
    const Rect seen(director().getVisibleOrigin(), director().getVisibleSize());
    return seen.origin + Point{float(luck(int(seen.size.width))), float(luck(int(seen.size.height)))};
}

// Whatever takes all touches goes with a few taps.
void Monkey::watch() {
    constexpr double kLongest = 240;
    Node* const window = touches().getUppermostWindow();
    // No window or another one starts the count anew, so that typeid below never meets null.
    if (!window || window != window_.get()) since_ = clock::monotonic();
    window_ = window;
    if (clock::monotonic() - since_ > kLongest) stuck_ = typeid(*window).name();
}
