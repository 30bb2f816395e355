/*
 * Cuts the upper part out of a hero's full picture, fits it to the width of a card chosen by his
 * stars, and returns the card.
 */
#include "Classes/heroes/HalfLength.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/ui/Layout.h"

#include <algorithm>

using namespace engine;

CCSpriteEx* halfLengthOf(const ModelHeroRaw& hero) {
    constexpr int kLowest = 2, kHighest = 5; // stars
    constexpr float kFrame = 4;
    constexpr float kNearness = 1.3f; // what stands out at the sides is arms and cloaks,
    constexpr float kPlumes = 26;     // and above all hats only a few tips
    CCSpriteEx* const card = CCSpriteEx::getCCSpriteEx(
        formatString("hero_card_%d.webp", std::clamp(hero.getLever(), kLowest, kHighest)));
    const Size room{card->getContentSize().width - 2 * kFrame, card->getContentSize().height - 2 * kFrame};
    Texture* const whole = textures().load(formatString("general_re%d.webp", hero.getHeadId()));
    // Without a picture, or on a card no wider than its frame, the bare card is returned.
    if (!whole || room.width <= 0) return card;
    // A picture 520 wide keeps its middle 400, from 60 to 460. In a room of 200 the scale is 0.5,
    // so twice the room's height is cut out of it.
    const float all = whole->getSize().width, width = all / kNearness, scale = room.width / width;
    Sprite* const half = Sprite::create();
    half->setFrame(Frame::create(whole, {(all - width) / 2, kPlumes, width, room.height / scale}));
    half->setScale(scale);
    ui::add(card, half, {.at = {0, kFrame}, .from = DownCentre, .anchor = DownCentre});
    return card;
}
