/*
 * Recolours a battle's background pixel by pixel for the hour and the weather, and supplies the
 * camps and the mist, dust, rain or snow that go with it. The duel's sky picks a row of kLights,
 * and its background number says how strongly that row counts. landOf() loads the picture, sheds
 * the light on it and at night paints a moon, all before the texture is made; lightOf() takes a
 * colour for the men from the same row. pitchCamps() works from the finished land's rectangle.
 */
#include "Classes/battle/FightLand.h"

#include "Classes/CommonFunction.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"
#include "engine/scene/particles.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr float kHorizon = 190;              // of all lands, from the top
constexpr Colour kUnderBlows{232, 232, 240}; // by day a land leaves the brightest light to them

// What the light leaves of each colour, in percent, from the top of the sky to the horizon and down to the
// viewer; and the colour of the air, which hides so many percent of what is far.
struct Light {
    std::array<int, 3> top, far, near;
    Colour air;
    int haze;
    Colour men;
};
// Indexed by Sky, so the rows must keep that enum's order; the assertion below checks only their
// number.
constexpr Light kLights[] = {
    {{62, 50, 68}, {110, 74, 52}, {96, 70, 56}, {255, 168, 96}, 30, {255, 226, 200}},    // Dusk
    {{100, 100, 100}, {100, 100, 100}, {100, 100, 100}, {}, 0, {}},                      // Day
    {{86, 90, 92}, {90, 94, 95}, {84, 88, 88}, {226, 232, 232}, 72, {236, 242, 244}},    // Fog
    {{72, 78, 100}, {108, 90, 88}, {92, 90, 92}, {255, 206, 190}, 40, {255, 240, 236}},  // Dawn
    {{50, 56, 64}, {66, 72, 78}, {62, 68, 72}, {150, 164, 176}, 36, {222, 230, 238}},    // Rain
    {{16, 20, 38}, {34, 42, 66}, {40, 48, 72}, {70, 90, 140}, 26, {206, 216, 246}},      // Night
    {{100, 84, 60}, {104, 86, 60}, {100, 86, 64}, {226, 184, 120}, 62, {255, 240, 214}}, // Dust
};
static_assert(std::size(kLights) == size_t(Sky::Count));

// Some lands lie in snow, and some in a light of their own, which changes less.
bool isIn(std::initializer_list<int> lands, const FightDuel& duel) {
    return std::ranges::count(lands, duel.background) > 0;
}
bool isSnowy(const FightDuel& duel) {
    return isIn({2, 17, 18, 19}, duel);
}
bool isDark(const FightDuel& duel) {
    return isIn({3, 16}, duel);
}
// At 1 a row of kLights applies in full, while 0 would leave the picture as it is. At 0.4 a light
// of 16 percent becomes 1 + (0.16 - 1) * 0.4, about 66 percent.
float strengthOn(const FightDuel& duel) {
    return isDark(duel) ? 0.4f : isIn({1, 11, 13}, duel) ? 0.75f : 1;
}

// Each channel moves towards the moon's colour by a share of at most 1, so none can overflow. The
// halo would reach down to row 212, but the loop ends at the horizon and keeps it off the ground.
void putMoon(Image& land) {
    constexpr float kSize = 22, kHalo = 150;
    constexpr Point kPlace{300, 62};
    for (int y = 0; y < int(kHorizon) && y < land.height; ++y) {
        for (int x = 0; x < land.width; ++x) {
            const float far = (Point{float(x), float(y)} - kPlace).length();
            if (far > kHalo) continue;
            // The disc is solid up to 21 pixels from its centre and fades out over one more, which
            // smooths the rim. The halo falls with the cube: 75 pixels out it is 0.5 * 0.5^3 =
            // 0.0625, and a red of 55 rises to 67.
            const float disc = std::clamp(kSize - far, 0.0f, 1.0f),
                        halo = std::pow(1 - far / kHalo, 3.0f) * 0.5f;
            uint8_t* const pixel = &land.pixels[4 * (size_t(y) * size_t(land.width) + size_t(x))];
            constexpr float kMoon[] = {255, 250, 226};
            for (size_t c = 0; c < 3; ++c)
                pixel[c] = uint8_t(pixel[c] + (kMoon[c] - pixel[c]) * std::max(disc, halo));
        }
    }
}

// Light changes only with height, so one factor and one addend per channel serve a whole row. On
// the horizon at night, at full strength, red keeps 0.34 * 0.74 = 0.25 and gains 70 * 0.26 = 18,
// so 200 becomes 68.
void shed(Image& land, const Light& light, float strength) {
    for (int y = 0; y < land.height; ++y) {
        const float row = float(y);
        const bool isSky = row < kHorizon;
        // Runs from 0 towards 1 down the sky, and again down the ground. Only rows from the
        // horizon on reach the second division, so the height is then above 190 and the divisor
        // positive.
        const float part = isSky ? row / kHorizon : (row - kHorizon) / (float(land.height) - kHorizon);
        // Thickest at the horizon, the haze drops to about 37 percent of that 90 rows higher or
        // 130 rows lower.
        const float haze =
            strength * float(light.haze) / 100 * std::exp(-std::abs(row - kHorizon) / (isSky ? 90 : 130));
        const float air[] = {float(light.air.r), float(light.air.g), float(light.air.b)};
        std::array<float, 3> left, added;
        for (size_t c = 0; c < 3; ++c) {
            const auto& [from, to] =
                isSky ? std::pair(light.top, light.far) : std::pair(light.far, light.near);
            const float percent = std::lerp(float(from[c]), float(to[c]), part);
            const float lit = 1 + (percent / 100 - 1) * strength;
            left[c] = lit * (1 - haze);
            added[c] = air[c] * haze;
        }
        uint8_t* pixel = &land.pixels[4 * size_t(y) * size_t(land.width)];
        for (int x = 0; x < land.width; ++x, pixel += 4) {
            // A light above 100 percent, as at dusk, can lift a channel past 255, and such a float
            // must not be cast to a byte.
            for (size_t c = 0; c < 3; ++c)
                pixel[c] = uint8_t(std::min(255.0f, float(pixel[c]) * left[c] + added[c]));
        }
    }
}

// Banks of it, that drift over the field. One is behind all who fight, and hides nobody.
Node* drifting(Colour colour, float speed) {
    Node* const all = Node::create();
    constexpr struct {
        Point at;
        float size;
        uint8_t opacity;
    } kBanks[] = {
        {{200, 450}, 1.5f, 120}, {{760, 440}, 1.7f, 120}, {{420, 40}, 2, 70}, {{980, 60}, 1.8f, 70}};
    for (const auto& [at, size, opacity] : kBanks) {
        Sprite* const bank = ui::picture("mist.webp");
        bank->setColor(colour);
        bank->setOpacity(opacity);
        bank->setScale(size, 0.7f * size);
        bank->setPosition(at);
        // Out and back over the same distance, so a bank never drifts away for good. Speed 12
        // takes about 22 seconds each way, 90 about 3.
        const float far = 260, seconds = far / speed;
        bank->runAction(
            act::forever(act::sequence(act::moveBy(seconds, {far, 0}), act::moveBy(seconds, {-far, 0}))));
        all->addChild(bank);
    }
    return all;
}

} // namespace

// Dark lands give the default colour, as Day's row does, whatever the sky.
Colour lightOf(const FightDuel& duel) {
    return isDark(duel) ? Colour() : kLights[size_t(duel.getSky())].men;
}

Sprite* landOf(const FightDuel& duel) {
    const std::string file = formatString("bg_%d.webp", duel.background);
    const Sky sky = duel.getSky();
    // Day needs no repainting: it leaves the image empty and takes the same plain path as a
    // picture that comes back without width.
    Image land = sky == Sky::Day ? Image() : Image::load(file);
    if (land.width == 0) {
        Sprite* const plain = Sprite::create(file, "bg_0.webp");
        plain->setColor(kUnderBlows);
        return plain;
    }
    shed(land, kLights[size_t(sky)], strengthOn(duel));
    // Has to follow shed(), which would darken the moon as well.
    if (sky == Sky::Night && !isDark(duel)) putMoon(land);
    Sprite* const lit = Sprite::create(Texture::create(land));
    // Every second sky mirrors the land, and the moon, being part of the pixels, turns with it.
    lit->setFlipX(int(sky) % 2); // and the road runs elsewhere
    if (sky != Sky::Night && !isDark(duel)) lit->setColor(kUnderBlows);
    return lit;
}

void pitchCamps(Node* ground, Rect land, std::array<Cloth, 2> cloths) {
    constexpr struct {
        const char* picture;
        Point at; // from the land's lower left corner
    } kThings[] = {{"camp.png", {76, 290}}, {"standards.png", {112, 78}}};
    for (const bool isLeft : {true, false}) {
        for (const auto& [name, at] : kThings) {
            Sprite* const thing = Sprite::createWithFrame(ui::dyed(name, cloths[isLeft ? 0 : 1]));
            thing->setFlipX(!isLeft);
            // Offsets count inwards from each side's own edge: the camp's 76 is land.origin.x + 76
            // on the left and land.right() - 76 on the right.
            thing->setPosition(isLeft ? land.origin.x + at.x : land.right() - at.x, land.origin.y + at.y);
            ground->addChild(thing, 1);
        }
    }
}

Node* weatherOf(const FightDuel& duel) {
    const Sky sky = duel.getSky();
    // The order of these tests decides: a snowy land in fog gets mist and no snow, but under any
    // other sky it gets snow, even in dust or rain.
    if (sky == Sky::Fog) return drifting({236, 240, 240}, 12);
    if (sky == Sky::Dust && !isSnowy(duel)) return drifting({222, 176, 112}, 90);
    if (sky != Sky::Rain && !isSnowy(duel)) return nullptr;
    Particles* const drops = Particles::create(isSnowy(duel) ? "snow.plist" : "rain.plist");
    // Null comes back here as in fine weather, so a caller must test the result before adding it.
    if (!drops) return nullptr;
    drops->setBlend(Blend::Add);
    drops->setPosition(kWindowWidth / 2, adapterGetScreenSize().height - adapterGetLeftBottomOffset().y);
    return drops;
}
