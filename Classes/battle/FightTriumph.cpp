/*
 * Shows how a battle ends, on a node the caller gives. One entry point darkens the land, spreads
 * light at the victors and drops their standard; the other tips over a smaller standard of the
 * beaten. Both build it with standardOf, and whatever is added stays as a child of that node.
 */
#include "Classes/battle/FightTriumph.h"

#include "Classes/CommonFunction.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"

using namespace engine;
using namespace ui;

namespace {

constexpr float kFalls = 0.2f; // seconds until the standard is in the ground

// It lies over the land and what is left there, and under all who stand.
void darken(Node* traces) {
    constexpr uint8_t kDeep = 120;
    ColourLayer* const shade = ColourLayer::create({8, 10, 34}, 0, {3 * kWindowWidth, 3 * kWindowHeight});
    // Three windows wide and high and set back by one, it reaches a whole window beyond each edge.
    shade->setPosition(-kWindowWidth, -kWindowHeight);
    shade->runAction(act::fadeTo(kFalls, kDeep));
    traces->addChild(shade);
}

void shine(Node* traces, Point at, Colour colour) {
    Sprite* const light = add(traces, picture("victory_rays.webp"), {.at = at});
    light->setBlend(Blend::Add);
    light->setColor(colour);
    light->setScale(0.4f);
    light->runAction(act::easeOut(act::scaleTo(kFalls, 2.2f, 1.5f), 2));
}

Sprite* standardOf(Cloth cloth, const std::string& sign, bool isLeft) {
    constexpr Point kMiddle{68, 184}; // of its cloth
    Sprite* const standard = Sprite::createWithFrame(dyed("victors.png", cloth));
    standard->setFlipX(!isLeft);
    add(standard, label(sign, {.font = "font2", .size = "size50px", .outline = "color_black"}),
        {.at = kMiddle, .anchor = Centre})
        ->setScale(1.4f);
    return standard;
}

void plantStandard(Node* traces, Point at, Cloth cloth, const std::string& sign, bool isLeft) {
    constexpr float kHigh = 260;
    Sprite* const standard = standardOf(cloth, sign, isLeft);
    add(traces, standard, {.at = at + Point{0, kHigh}, .anchor = DownCentre});
    // Starts 260 above its place and gathers speed, landing just as shade and light reach their
    // full strength, as all three take kFalls.
    standard->runAction(act::easeIn(act::moveTo(kFalls, at), 2));
}

} // namespace

void fellStandard(Node* traces, Point at, Cloth cloth, const std::string& sign, bool isLeft) {
    constexpr float kSways = 0.12f, kSinks = 0.4f, kLies = 84; // seconds, and degrees
    const float back = isLeft ? -1 : 1;
    Sprite* const standard = standardOf(cloth, sign, isLeft);
    standard->setScale(0.7f);
    // For the left side the turns are +8, -92, +5 and -5: it sways, falls to -84, bounces and lies
    // at -84 again.
    standard->runAction(act::sequence(act::rotateBy(kSways, -8 * back),
                                      act::easeIn(act::rotateBy(kSinks, (kLies + 8) * back), 2.5f),
                                      act::rotateBy(0.08f, -5 * back), act::rotateBy(0.08f, 5 * back)));
    add(traces, standard, {.at = at, .anchor = DownCentre});
}

void showTriumph(Node* traces, Point victors, Cloth cloth, const std::string& sign, bool isLeft) {
    constexpr Point kBetweenArmies{kWindowWidth / 2, 180};
    // First, so that light and standard are added after the shade and not dimmed by it.
    darken(traces);
    shine(traces, victors, colourOf(cloth));
    plantStandard(traces, kBetweenArmies, cloth, sign, isLeft);
}
