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

// What the light leaves of each colour, from the top of the sky to the horizon and down to the viewer; and
// the colour of the air, which hides a part of what is far.
struct Light {
    std::array<float, 3> top, far, near;
    Colour air;
    float haze;
    Colour men;
};
constexpr Light kLights[] = {
    {{0.62f, 0.5f, 0.68f},
     {1.1f, 0.74f, 0.52f},
     {0.96f, 0.7f, 0.56f},
     {255, 168, 96},
     0.3f,
     {255, 226, 200}},                            // Dusk
    {{1, 1, 1}, {1, 1, 1}, {1, 1, 1}, {}, 0, {}}, // Day
    {{0.86f, 0.9f, 0.92f},
     {0.9f, 0.94f, 0.95f},
     {0.84f, 0.88f, 0.88f},
     {226, 232, 232},
     0.72f,
     {236, 242, 244}}, // Fog
    {{0.72f, 0.78f, 1},
     {1.08f, 0.9f, 0.88f},
     {0.92f, 0.9f, 0.92f},
     {255, 206, 190},
     0.4f,
     {255, 240, 236}}, // Dawn
    {{0.5f, 0.56f, 0.64f},
     {0.66f, 0.72f, 0.78f},
     {0.62f, 0.68f, 0.72f},
     {150, 164, 176},
     0.36f,
     {222, 230, 238}}, // Rain
    {{0.16f, 0.2f, 0.38f},
     {0.34f, 0.42f, 0.66f},
     {0.4f, 0.48f, 0.72f},
     {70, 90, 140},
     0.26f,
     {206, 216, 246}}, // Night
    {{1, 0.84f, 0.6f},
     {1.04f, 0.86f, 0.6f},
     {1, 0.86f, 0.64f},
     {226, 184, 120},
     0.62f,
     {255, 240, 214}}, // Dust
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
float strengthOn(const FightDuel& duel) {
    return isDark(duel) ? 0.4f : isIn({1, 11, 13}, duel) ? 0.75f : 1;
}

void putMoon(Image& land) {
    constexpr float kSize = 22, kHalo = 150;
    constexpr Point kPlace{300, 62};
    for (int y = 0; y < int(kHorizon) && y < land.height; ++y) {
        for (int x = 0; x < land.width; ++x) {
            const float far = (Point{float(x), float(y)} - kPlace).length();
            if (far > kHalo) continue;
            const float disc = std::clamp(kSize - far, 0.0f, 1.0f),
                        halo = std::pow(1 - far / kHalo, 3.0f) * 0.5f;
            uint8_t* const pixel = &land.pixels[4 * (size_t(y) * size_t(land.width) + size_t(x))];
            constexpr float kMoon[] = {255, 250, 226};
            for (size_t c = 0; c < 3; ++c)
                pixel[c] = uint8_t(pixel[c] + (kMoon[c] - pixel[c]) * std::max(disc, halo));
        }
    }
}

void shed(Image& land, const Light& light, float strength) {
    for (int y = 0; y < land.height; ++y) {
        const float row = float(y);
        const bool isSky = row < kHorizon;
        const float part = isSky ? row / kHorizon : (row - kHorizon) / (float(land.height) - kHorizon);
        const float haze = strength * light.haze * std::exp(-std::abs(row - kHorizon) / (isSky ? 90 : 130));
        const float air[] = {float(light.air.r), float(light.air.g), float(light.air.b)};
        std::array<float, 3> left, added;
        for (size_t c = 0; c < 3; ++c) {
            const auto& [from, to] =
                isSky ? std::pair(light.top, light.far) : std::pair(light.far, light.near);
            const float lit = 1 + (from[c] + (to[c] - from[c]) * part - 1) * strength;
            left[c] = lit * (1 - haze);
            added[c] = air[c] * haze;
        }
        uint8_t* pixel = &land.pixels[4 * size_t(y) * size_t(land.width)];
        for (int x = 0; x < land.width; ++x, pixel += 4) {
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
        const float far = 260, seconds = far / speed;
        bank->runAction(
            act::forever(act::sequence(act::moveBy(seconds, {far, 0}), act::moveBy(seconds, {-far, 0}))));
        all->addChild(bank);
    }
    return all;
}

} // namespace

Colour lightOf(const FightDuel& duel) {
    return isDark(duel) ? Colour() : kLights[size_t(duel.getSky())].men;
}

Sprite* landOf(const FightDuel& duel) {
    const std::string file = formatString("bg_%d.webp", duel.background);
    const Sky sky = duel.getSky();
    Image land = sky == Sky::Day ? Image() : Image::load(file);
    if (land.width == 0) {
        Sprite* const plain = Sprite::create(file, "bg_0.webp");
        plain->setColor(kUnderBlows);
        return plain;
    }
    shed(land, kLights[size_t(sky)], strengthOn(duel));
    if (sky == Sky::Night && !isDark(duel)) putMoon(land);
    Sprite* const lit = Sprite::create(Texture::create(land));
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
            thing->setPosition(isLeft ? land.origin.x + at.x : land.right() - at.x, land.origin.y + at.y);
            ground->addChild(thing, 1);
        }
    }
}

Node* weatherOf(const FightDuel& duel) {
    const Sky sky = duel.getSky();
    if (sky == Sky::Fog) return drifting({236, 240, 240}, 12);
    if (sky == Sky::Dust && !isSnowy(duel)) return drifting({222, 176, 112}, 90);
    if (sky != Sky::Rain && !isSnowy(duel)) return nullptr;
    Particles* const drops = Particles::create(isSnowy(duel) ? "snow.plist" : "rain.plist");
    if (!drops) return nullptr;
    drops->setBlend(Blend::Add);
    drops->setPosition(kWindowWidth / 2, adapterGetScreenSize().height - adapterGetLeftBottomOffset().y);
    return drops;
}
