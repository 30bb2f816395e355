/*
 * Composes four moving scenes and keeps aside what is to change in them later. init() picks a
 * camera and a scene by the page number, and each scene stacks its planes from the back to the
 * front, so the order of the calls decides what covers what. Whatever hangs below a node from
 * later() stays invisible until goOn() fades it in, and the figure given to addTurning() is
 * flipped there. The gate uses neither, so goOn() changes nothing on that page.
 */
#include "Classes/quests/PlotPicture.h"

#include "Classes/ui/Dye.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"
#include "engine/scene/layer.h"

using namespace engine;
using namespace ui;

namespace {

// Stretches the mist picture to the wanted size, whatever its own proportions. As it is blended by
// adding, a dark colour gives a faint light, not a shadow.
Sprite* glow(Node* plane, Point at, Size size, Colour colour, uint8_t opacity = 255) {
    Sprite* const light = add(plane, picture("mist.webp"), {at});
    const Size whole = light->getContentSize();
    light->setScale(size.width / whole.width, size.height / whole.height);
    light->setColor(colour);
    light->setOpacity(opacity);
    light->setBlend(Blend::Add);
    return light;
}

void hangLantern(Node* plane, Point at) {
    constexpr float kSwing = 3, kSeconds = 2.3f;
    Node* const lantern = add(plane, picture("plot_lantern.webp"), {.at = at, .anchor = UpCentre});
    // Begins half a swing to one side, so that it goes from -1.5 to 1.5 degrees and back, evenly
    // about the plumb line.
    lantern->setRotation(-kSwing / 2);
    lantern->runAction(act::scenery(
        act::forever(act::sequence(act::rotateBy(kSeconds, kSwing), act::rotateBy(kSeconds, -kSwing)))));
}

void plant(Node* plane, int kingdom, Point at, float size) {
    Banner* const banner = Banner::create(formatString("plot_banner_%d.webp", kingdom).c_str());
    add(plane, banner, {.at = at, .anchor = DownLeft})->setScale(size);
}

// Rebels in yellow scarves on their way past the windows, again and again.
void march(Node* plane) {
    constexpr Colour kDusk{244, 206, 170};
    constexpr float kStart = 1010, kFar = 1300, kSeconds = 30, kStep = 58;
    // The first walks from x 1010 to -290 in 30 seconds, then the move without duration puts him
    // back at his start. With 44, 45 or 46 hops on the way and three different heights, neighbours
    // don't walk in step.
    for (int i = 0; i < 7; ++i) {
        Sprite* const rebel = add(plane, Sprite::createWithFrame(dyed("rebel.png", Cloth::Yellow)),
                                  {kStart + kStep * float(i), 342 + 5 * float(i % 3)});
        rebel->setScale(1.25f);
        rebel->setColor(kDusk);
        rebel->runAction(act::scenery(act::forever(
            act::sequence(act::jumpBy(kSeconds, {-kFar, 0}, 5, 44 + i % 3), act::moveBy(0, {kFar, 0})))));
    }
}

// Beside a window that stands open: "way" is 1 when it hangs at the left of it.
void hangCurtain(Node* plane, Point top, float way) {
    constexpr float kCalm = 2.2f, kGust = 1.3f;
    Node* const curtain = add(plane, Banner::create("plot_curtain.webp"), {.at = top, .anchor = UpLeft});
    // At -1 the picture is mirrored and hangs to the left of its anchor. Each scale below carries
    // the same sign, or the curtain would flip over in the wind; the last one equals the first, so
    // the loop closes without a jerk.
    curtain->setScale(way, 1);
    curtain->runAction(act::scenery(
        act::forever(act::sequence(act::scaleTo(kGust, 1.4f * way, 0.98f), act::scaleTo(kCalm, 0.9f * way, 1),
                                   act::scaleTo(kGust, 1.15f * way, 0.99f), act::scaleTo(kCalm, way, 1)))));
}

void light(Node* plane, Point at, float size) {
    add(plane, flame(), {at})->setScale(size);
}

// A hand carries a flag over the map, and lets go of it.
void moveFlag(Node* table) {
    // The hand's upper left corner comes to rest at (648, 264). The fingers, 42 to the right of it
    // and 52 below, are then at (690, 212), which is 26 above the foot of the flag.
    constexpr Point kFrom{690, 186}, kTo{512, 206}, kFingers{42, 52}; // from the arm's upper left corner
    constexpr float kComes = 1.4f, kRests = 0.5f, kCarries = 1.9f;
    const Point away{420, -150};
    Node* const flag = add(table, picture("plot_flag.webp"), {.at = kFrom, .anchor = DownLeft});
    Node* const hand = add(table, picture("plot_hand.webp"),
                           {.at = kFrom + Point{-kFingers.x, 26 + kFingers.y} + away, .anchor = UpLeft});
    // The flag sets out after 1.9 seconds, just when the hand has come and rested. Both then cover
    // the same way in the same time with the same easing; change one of them alone and the flag
    // slips out of the fingers.
    flag->runAction(act::sequence(act::wait(kComes + kRests), act::easeOut(act::moveTo(kCarries, kTo), 2)));
    hand->runAction(act::sequence(act::easeOut(act::moveBy(kComes, away * -1), 2), act::wait(kRests),
                                  act::easeOut(act::moveBy(kCarries, kTo - kFrom), 2), act::wait(kRests),
                                  act::easeIn(act::moveBy(kComes, away), 2), act::removeSelf()));
}

} // namespace

bool PlotPicture::init(int page) {
    // One for each page, which therefore must be from 0 to 3.
    constexpr Camera kCameras[] = {{{0, -14}, 0.12f}, {{0, 12}, 0.1f}, {{-44, 0}, 0.1f}, {{}, 0.16f}};
    if (!LivingPicture::init(kCameras[page])) return false;
    switch (page) {
    case 0: showCourt(); break;
    case 1: showCouncil(); break;
    case 2: showBanners(); break;
    default: showGate();
    }
    return true;
}

Node* PlotPicture::later(Node* plane) {
    Node* const thing = add(plane, Node::create());
    // The node itself shows nothing; its opacity has to pass on to what is added below it, or
    // fading it would have no effect.
    thing->setCascadeOpacity(true);
    thing->setOpacity(0);
    later_.push_back(thing);
    return thing;
}

void PlotPicture::goOn() {
    constexpr float kSeconds = 2;
    for (const Ref<Node>& thing : later_) thing->runAction(act::fadeTo(kSeconds, 255));
    // Once the rest has faded in, the figure is squeezed to 0.06 of its width, mirrored in no time
    // while it is that thin, and widened again to -1. That looks like turning round.
    if (turning_)
        turning_->runAction(act::sequence(act::wait(kSeconds), act::easeIn(act::scaleTo(0.3f, 0.06f, 1), 2),
                                          act::scaleTo(0, -0.06f, 1),
                                          act::easeOut(act::scaleTo(0.35f, -1, 1), 2)));
}

// The provinces burn outside, and nobody in the hall looks there.
void PlotPicture::showCourt() {
    constexpr float kTurns = 838; // where he stands who turns away
    Node* const outside = addPlane(0.1f, "plot_bg_01.jpg");
    add(outside, smoke({70, 44, 50}), {300, 350});
    Node* const fires = later(outside);
    glow(fires, {480, 350}, {1300, 260}, {255, 110, 40});
    for (const float x : {128, 350, 616, 832}) {
        light(fires, {x, 296}, 1.1f);
        add(fires, smoke({60, 36, 40}), {x, 380});
    }
    // Added after the fires, so the rebels pass in front of them, and before the hall, which
    // covers both.
    march(outside);
    Node* const hall = addPlane(0.5f, "plot_hall.webp");
    hangCurtain(hall, {226, 554}, 1);
    hangCurtain(hall, {734, 554}, -1);
    for (const float x : {330, 630}) hangLantern(hall, {x, 556});
    flicker(glow(later(hall), {480, 220}, {1100, 340}, {120, 44, 10}));
    addPeople(1, "plot_court.webp", {120, 300, 664});
    addTurning(addPeople(1, "plot_courtier.webp", {kTurns}), kTurns);
}

// Whoever is the last to look turns his back on it.
void PlotPicture::addTurning(Node* plane, float x) {
    // Takes the first child, so the plane must hold the figure there. Flipping has to happen about
    // the man, not about the middle of the picture: the anchor moves to x, and the position by as
    // much, so that nothing shifts. In a picture 960 wide, x = 838 gives an anchor of 0.873 and a
    // shift of 358.
    turning_ = plane->getChildren().front();
    const Size size = turning_->getContentSize();
    turning_->setPosition(turning_->getPosition() + Point{x - size.width / 2, 0});
    turning_->setAnchor(x / size.width, 0);
}

// Night falls, and candles are all the light that is left.
void PlotPicture::showCouncil() {
    constexpr Point kCandles[] = {{170, 235}, {800, 239}};
    Node* const tent = addPlane(0.1f, "plot_bg_02.jpg");
    for (const float x : {190, 770}) hangLantern(tent, {x, 640});
    Node* const behind = addPlane(0.4f);
    plant(behind, 0, {44, 190}, 0.8f);
    plant(behind, 2, {776, 190}, 0.8f);
    Node* const lords = addPeople(0.7f, "plot_council.webp", {140, 300, 480, 650, 812});
    lords->getChildren().front()->setPosition(480, 200); // behind the table
    // The dark blue lies over the lords and all that is behind them, but below the table, whose
    // candles stay bright. It is larger than the picture and begins outside it, so that its edges
    // don't show.
    add(later(lords), ColourLayer::create({8, 12, 44}, 130, getContentSize() * 1.2f), {-90, -60});
    Node* const table = addPlane(1);
    add(table, picture("plot_table.webp"), {480, 182});
    moveFlag(table);
    Node* const shine = later(table);
    for (const Point at : kCandles) {
        light(table, at, 0.3f);
        flicker(glow(table, at + Point{0, 10}, {190, 130}, {110, 62, 20}));
        // The wide light belongs to later(), so it grows while the dark falls; the small one above
        // burns from the beginning.
        flicker(glow(shine, at + Point{0, 20}, {420, 300}, {190, 110, 40}));
    }
}

void PlotPicture::showBanners() {
    Node* const sea = addPlane(0.15f, "plot_bg_03.jpg");
    for (const float x : {240, 700}) {
        Sprite* const cloud = add(sea, picture("mist.webp"), {x, 540});
        cloud->setColor({52, 70, 112});
        cloud->setOpacity(150);
        cloud->runAction(
            act::scenery(act::forever(act::sequence(act::moveBy(30, {220, 0}), act::moveBy(30, {-220, 0})))));
    }
    for (const Point at : {Point{556, 290}, {572, 250}, {548, 214}, {580, 176}}) // the moon in the waves
        flicker(glow(sea, at, {110, 10}, {200, 214, 240}));
    for (const auto& [at, size] : {std::pair(Point{640, 268}, 0.42f), std::pair(Point{300, 236}, 0.66f)}) {
        Node* const ship = add(sea, picture("plot_ship.webp"), {at});
        ship->setScale(size);
        ship->runAction(
            act::scenery(act::forever(act::sequence(act::rotateBy(1.6f, 4), act::rotateBy(1.6f, -4)))));
        // The larger ship is the nearer one and sails faster: 105.6 in a minute at size 0.66, but
        // 67.2 at 0.42. This runs once, beside the endless rocking.
        ship->runAction(act::scenery(act::moveBy(60, {-160 * size, 0})));
    }
    Node* const town = later(sea); // one small town
    glow(town, {366, 322}, {60, 26}, {255, 190, 90});
    flicker(glow(town, {366, 306}, {30, 60}, {150, 100, 40}));
    Node* const shore = addPlane(1);
    plant(shore, 0, {138, -20}, 0.96f);
    plant(shore, 1, {408, -40}, 1.07f);
    plant(shore, 2, {688, -20}, 0.96f);
}

// It opens while one reads that it is open.
void PlotPicture::showGate() {
    addPlane(0.05f, "plot_bg_04.jpg");
    Node* const gate = addPlane(0.4f);
    for (const auto& [hinge, way] : {std::pair(250.0f, 1.0f), std::pair(710.0f, -1.0f)}) {
        constexpr float kShut = 1.02f, kOpen = 0.3f;
        Node* const leaf = add(gate, picture("plot_gate.webp"), {.at = {hinge, 0}, .anchor = DownLeft});
        // Each leaf is fixed at its hinge and only gets narrower, from 1.02 to 0.3 of its width,
        // which looks like swinging open. The right one is mirrored by its negative scale.
        leaf->setScale(way * kShut, 1);
        leaf->runAction(act::sequence(act::wait(1), act::scenery(act::scaleTo(7, way * kOpen, 1))));
    }
    add(gate, picture("plot_wall.webp"), {.from = Centre});
    flicker(glow(gate, {480, 200}, {760, 620}, {120, 84, 36}));
    addPeople(1, "plot_guards.webp", {150, 812});
}
