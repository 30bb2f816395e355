#include "Classes/quests/PlotPicture.h"

#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"
#include "engine/scene/layer.h"

using namespace engine;
using namespace ui;

namespace {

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
    lantern->setRotation(-kSwing / 2);
    lantern->runAction(act::scenery(
        act::forever(act::sequence(act::rotateBy(kSeconds, kSwing), act::rotateBy(kSeconds, -kSwing)))));
}

void plant(Node* plane, int kingdom, Point at, float size) {
    Banner* const banner = Banner::create(formatString("plot_banner_%d.webp", kingdom).c_str());
    add(plane, banner, {.at = at, .anchor = DownLeft})->setScale(size);
}

void light(Node* plane, Point at, float size) {
    add(plane, flame(), {at})->setScale(size);
}

} // namespace

bool PlotPicture::init(int page) {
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
    thing->setCascadeOpacity(true);
    thing->setOpacity(0);
    later_.push_back(thing);
    return thing;
}

void PlotPicture::goOn() {
    constexpr float kSeconds = 2;
    for (const Ref<Node>& thing : later_) thing->runAction(act::fadeTo(kSeconds, 255));
}

// The provinces burn outside, and nobody in the hall looks there.
void PlotPicture::showCourt() {
    Node* const outside = addPlane(0.1f, "plot_bg_01.jpg");
    add(outside, smoke({70, 44, 50}), {300, 350});
    Node* const fires = later(outside);
    glow(fires, {480, 350}, {1300, 260}, {255, 110, 40});
    for (const float x : {128, 350, 616, 832}) {
        light(fires, {x, 296}, 1.1f);
        add(fires, smoke({60, 36, 40}), {x, 380});
    }
    Node* const hall = addPlane(0.5f, "plot_hall.webp");
    for (const float x : {330, 630}) hangLantern(hall, {x, 556});
    flicker(glow(later(hall), {480, 220}, {1100, 340}, {120, 44, 10}));
    addPeople(1, "plot_court.webp", {120, 300, 664, 838});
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
    add(later(lords), ColourLayer::create({8, 12, 44}, 130, getContentSize() * 1.2f), {-90, -60});
    Node* const table = addPlane(1);
    add(table, picture("plot_table.webp"), {480, 182});
    Node* const shine = later(table);
    for (const Point at : kCandles) {
        light(table, at, 0.3f);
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
        leaf->setScale(way * kShut, 1);
        leaf->runAction(act::sequence(act::wait(1), act::scenery(act::scaleTo(7, way * kOpen, 1))));
    }
    add(gate, picture("plot_wall.webp"), {.from = Centre});
    flicker(glow(gate, {480, 200}, {760, 620}, {120, 84, 36}));
    addPeople(1, "plot_guards.webp", {150, 812});
}
