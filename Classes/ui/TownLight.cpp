/*
 * Computes the colour of daylight, the strength of lamps and how low the sun is from the game's
 * hour, and applies them to pictures. getLight() interpolates between the rows of a day's table;
 * getSky() then shades that light from west to east. Single things get their colour through at(),
 * overLand() and overSnow(), while paint() works the light into the ground pixel by pixel and
 * kindle() adds a glow behind a house.
 */
#include "Classes/ui/TownLight.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Layout.h"
#include "engine/scene/sprite.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <vector>

using namespace engine;

namespace {

struct Moment {
    int minute;
    float red, green, blue, lamps, low; // 0 to 255
};
// The rows must be in order of time, from 0:00 to 24:00: getLight() needs a later and an earlier
// one for each minute of the day. First and last are equal, so nothing jumps at midnight.
constexpr Moment kDay[] = {
    {calendar::at(0), 146, 156, 210, 255, 0},        {calendar::at(4, 30), 146, 156, 210, 255, 0},
    {calendar::at(5, 45), 226, 206, 214, 150, 0},    {calendar::at(7), 255, 255, 255, 0, 0},
    {calendar::at(16, 30), 255, 255, 255, 0, 0},     {calendar::at(18), 255, 222, 172, 110, 255},
    {calendar::at(18, 45), 236, 188, 176, 190, 255}, {calendar::at(19, 30), 190, 178, 218, 255, 90},
    {calendar::at(20, 45), 150, 160, 216, 255, 0},   {calendar::at(24), 146, 156, 210, 255, 0},
};

// How much of each colour there is at the town's edges while the sun is low.
constexpr std::array<float, 3> kWest{1.28f, 1.16f, 0.88f}, kEast{0.84f, 0.88f, 1.14f};

// With the sun high the factor is 1 everywhere. With low at 255, red is multiplied by 1.28 in the
// west, 1.06 in the middle and 0.84 in the east. Results may exceed 255 (255 becomes about 326),
// so callers have to cap them before they go into a byte.
std::array<float, 3> getSky(const townlight::Light& light, float east) {
    std::array sky{float(light.day.r), float(light.day.g), float(light.day.b)};
    const float low = float(light.low) / 255;
    for (size_t i = 0; i < sky.size(); ++i) sky[i] *= 1 + low * (kWest[i] + (kEast[i] - kWest[i]) * east - 1);
    return sky;
}

} // namespace

townlight::Light townlight::getLight(const calendar::Hour& now) {
    constexpr int kStep = 15, kEarlier = 75; // the sun of winter
    // Rounding down to a quarter gives equal lights for all calls within it. A winter afternoon
    // runs 75 minutes ahead: 16:45 looks like 18:00. The limit of 23:59 matters because no row
    // comes after 24:00.
    int minute = now.getMinuteOfDay() / kStep * kStep;
    if (now.season == calendar::Winter && minute > calendar::at(12))
        minute = std::min(minute + kEarlier, calendar::at(23, 59));
    const Moment* const to = std::ranges::find_if(kDay, [=](const Moment& m) { return m.minute > minute; });
    const Moment* const from = std::prev(to);
    // At 17:15, halfway from 16:30 to 18:00, green is 238, lamps 55 and low 127; in autumn the
    // same green is 226.
    const float way = float(minute - from->minute) / float(to->minute - from->minute);
    const auto mix = [=](float Moment::*part) { return from->*part + (to->*part - from->*part) * way; };
    const bool isAutumn = now.season == calendar::Autumn;
    return {.day = {uint8_t(mix(&Moment::red)), uint8_t(mix(&Moment::green) * (isAutumn ? 0.95f : 1)),
                    uint8_t(mix(&Moment::blue) * (isAutumn ? 0.84f : 1))},
            .lamps = uint8_t(mix(&Moment::lamps)),
            .low = uint8_t(mix(&Moment::low))};
}

Colour townlight::Light::at(float east) const {
    const auto [red, green, blue] = getSky(*this, std::clamp(east, 0.0f, 1.0f));
    const auto part = [](float colour) { return uint8_t(std::min(colour, 255.0f)); };
    return {part(red), part(green), part(blue)};
}

townlight::Light townlight::getLight() {
    return gameWorld()->getModelGameInfo()->isModify() ? getLight(getGameHour()) : Light();
}

// Takes the light in the middle of the town and lifts the dark: 146 becomes 158, while 255 stays
// 255.
Colour townlight::overLand() {
    constexpr int kAlways = 30; // of the light, at any hour
    const Colour sky = getLight().at(0.5f);
    const auto part = [](int colour) { return uint8_t(kAlways + colour * (255 - kAlways) / 255); };
    return {part(sky.r), part(sky.g), part(sky.b)};
}

// Each part keeps a quarter of its distance from the average. At midnight the land's 158, 167, 215
// has an average of 180 and becomes 175, 177, 188.
Colour townlight::overSnow() {
    constexpr int kPart = 4;
    const Colour land = overLand();
    const int bright = (land.r + land.g + land.b) / 3;
    const auto part = [=](int colour) { return uint8_t(bright + (colour - bright) / kPart); };
    return {part(land.r), part(land.g), part(land.b)};
}

// The glow takes its strength from the hour of this call and doesn't follow later changes. By day
// no node is added at all.
void townlight::kindle(Node* house, Point at, float wide) {
    constexpr Colour kFlame{180, 98, 30};
    const uint8_t lamps = getLight().lamps;
    if (lamps == 0) return;
    Sprite* const shine = ui::add(house, ui::picture("mist.webp"), {.at = at, .z = -2});
    shine->setBlend(Blend::Add);
    shine->setColor(kFlame);
    shine->setOpacity(lamps);
    shine->setScale(wide / shine->getContentSize().width, 0.6f * wide / shine->getContentSize().height);
}

Texture* townlight::paint(const std::string& ground, const std::string& lamps, const Light& light) {
    Image land = Image::load(ground);
    const Image shine = Image::load(lamps);
    // Both pictures are read with the same index below, so they must have the same size.
    if (land.pixels.empty() || land.width != shine.width || land.height != shine.height) return nullptr;
    constexpr int kReach = 2; // how much brighter lamps are than they are drawn
    const size_t row = size_t(land.width) * 4;
    // One colour for each column, worked out once instead of for each pixel. It isn't capped yet,
    // as the warm west may exceed 255.
    std::vector<std::array<int, 3>> sky(size_t(land.width)); // from west to east
    for (size_t x = 0; x < sky.size(); ++x) {
        const std::array colour = getSky(light, float(x) / float(land.width));
        std::ranges::transform(colour, sky[x].begin(), [](float part) { return int(part); });
    }
    for (size_t i = 0; i < land.pixels.size(); i += 4) {
        const std::array<int, 3>& here = sky[i % row / 4];
        for (size_t part = 0; part < 3; ++part) { // what a lamp shines on keeps its own colour
            uint8_t& pixel = land.pixels[i + part];
            const int lamp = shine.pixels[i + part] * light.lamps / 255;
            // The lamp brightens the ground's own colour and also adds its light, weighted by its
            // alpha. A pixel of 100 under a sky of 146 gives 57; with a lamp of 50 and full alpha
            // it gives 96 + 50 = 146. The ground's alpha stays as it is.
            const int lit = pixel * (here[part] + kReach * lamp) / 255 + lamp * shine.pixels[i + 3] / 255;
            pixel = uint8_t(std::min(lit, 255));
        }
    }
    return Texture::create(land);
}
