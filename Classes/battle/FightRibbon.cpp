/*
 * Builds a short-lived banner out of stripes, a hero's picture and a ready-made node of words, and
 * lets it run by itself. Setting it up stores the direction and the duration first, since the
 * ground and the hero take their movements from both. One sequence then opens the ribbon, holds
 * it, folds it and removes it with its children.
 */
#include "Classes/battle/FightRibbon.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"
#include "engine/scene/layer.h"

using namespace engine;
using namespace ui;

bool FightRibbon::init(int hero, bool isLeft, Cloth cloth, Node* words, float seconds, float aside) {
    constexpr float kComes = 0.12f, kGoes = 0.14f;
    ahead_ = isLeft ? 1 : -1;
    seconds_ = seconds;
    // Without this the closing fade would not reach the stripes, the hero and the words.
    setCascadeOpacity(true);
    addGround(cloth);
    addHero(hero, aside);
    // For the left army the words start at 180 and slide back to rest at 60; for the right one all
    // signs turn.
    words->setPosition(180 * ahead_, 0);
    words->runAction(act::easeOut(act::moveBy(0.22f, {-120 * ahead_, 0}), 3));
    addChild(words);
    setScale(1, 0.05f);
    // The wait is what opening and closing leave over: 1.6 seconds give 1.34, so the duration must
    // exceed 0.26.
    runAction(act::sequence(act::easeOut(act::scaleTo(kComes, 1), 2), act::wait(seconds_ - kComes - kGoes),
                            act::together(act::scaleTo(kGoes, 1, 0.05f), act::fadeOut(kGoes)),
                            act::removeSelf()));
    return true;
}

void FightRibbon::addGround(Cloth cloth) {
    constexpr float kEdge = 3;
    constexpr Colour kGold{226, 184, 98};
    const Colour light = colourOf(cloth);
    // Squaring darkens weak parts more than strong ones and so keeps the hue: 255 becomes 72, 120
    // becomes 16.
    const auto deep = [](uint8_t part) { return uint8_t(part * part / 900); };
    const float wide = adapterGetScreenSize().width + 80;
    const auto stripe = [&](Colour colour, uint8_t opacity, float y, float high) {
        ColourLayer* const one = ColourLayer::create(colour, opacity, {wide, high});
        one->setPosition(-wide / 2, y);
        addChild(one);
    };
    stripe({deep(light.r), deep(light.g), deep(light.b)}, 225, 0, kHigh);
    stripe(kGold, 255, kHigh, kEdge);
    stripe(kGold, 255, -kEdge, kEdge);

    for (int i = 0; i < 7; ++i) { // the wind of his charge
        ColourLayer* const streak = ColourLayer::create({255, 255, 255}, 34, {260 + 40.0f * float(i % 3), 2});
        // Steps of three modulo seven use each seventh of the width once, so neighbouring streaks
        // don't line up.
        streak->setPosition(-wide / 2 + wide * float(i * 3 % 7) / 7, 8 + 14 * float(i));
        streak->runAction(act::moveBy(seconds_, {(500 + 130 * float(i % 4)) * ahead_, 0}));
        addChild(streak);
    }
}

// From the belt up; foes' captains have only a portrait.
void FightRibbon::addHero(int id, float aside) {
    constexpr float kComes = 0.18f;
    const int head = gameWorld()->getModelGeneral()->getHeroRaw(id).getHeadId();
    const bool hasFigure = head == id;
    Sprite* const who = picture(formatString(hasFigure ? "sa_%d.webp" : "general_%d.webp", head));
    if (hasFigure) who->setTextureRect({{0, 0}, {who->getContentSize().width, 175}});
    who->setScale(hasFigure ? 1.5f : 1.0f);
    who->setAnchor(0.5f, 0);
    who->setFlipX(hasFigure && ahead_ < 0); // he looks where he charges
    const Point place{-aside * ahead_, hasFigure ? 0.0f : 4.0f};
    // He starts 260 further back: on the left with 270 aside, from -530 to -270, then drifts to
    // -254 until the ribbon goes.
    who->setPosition(place - Point{260 * ahead_, 0});
    who->runAction(act::sequence(act::easeOut(act::moveTo(kComes, place), 3),
                                 act::moveBy(seconds_ - kComes, {16 * ahead_, 0})));
    addChild(who);
}
