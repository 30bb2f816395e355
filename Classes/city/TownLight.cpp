/*
 * Mixes the colour of daylight and the strength of the lamps from a table of hours, and bakes both
 * into a ground picture. Winter shifts the hour before the table is read, autumn tints the colour
 * after it. Nothing is kept between calls.
 */
#include "Classes/city/TownLight.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/SFGameWorld.h"

#include <algorithm>
#include <array>
#include <iterator>

using namespace engine;

namespace {

struct Moment {
    int minute;
    float red, green, blue, lamps; // 0 to 255
};
// The rows ascend from 0 to 24:00, so that each minute of the day has a row at or before it and
// one after it.
constexpr Moment kDay[] = {
    {calendar::at(0), 146, 156, 210, 255},      {calendar::at(4, 30), 146, 156, 210, 255},
    {calendar::at(5, 45), 226, 206, 214, 150},  {calendar::at(7), 255, 255, 255, 0},
    {calendar::at(16, 30), 255, 255, 255, 0},   {calendar::at(18), 255, 240, 214, 200},
    {calendar::at(18, 45), 234, 210, 216, 255}, {calendar::at(19, 30), 192, 188, 222, 255},
    {calendar::at(20, 45), 156, 166, 216, 255}, {calendar::at(24), 146, 156, 210, 255},
};

} // namespace

townlight::Light townlight::getLight(const calendar::Hour& now) {
    constexpr int kStep = 15, kEarlier = 75; // the sun of winter
    int minute = now.getMinuteOfDay() / kStep * kStep;
    // A winter's 15:15 has the light of 16:30. From 22:45 on the sum reaches 24:00, after which no
    // row is left to find, hence the limit.
    if (now.season == calendar::Winter && minute > calendar::at(12))
        minute = std::min(minute + kEarlier, calendar::at(23, 59));
    const Moment* const to = std::ranges::find_if(kDay, [=](const Moment& m) { return m.minute > minute; });
    const Moment* const from = std::prev(to);
    // At 6:15 it is 30 of 75 minutes, or 0.4: red is 226 + 29 * 0.4, cut to 237, and the lamps
    // sink from 150 to 90.
    const float way = float(minute - from->minute) / float(to->minute - from->minute);
    const auto mix = [=](float Moment::*part) { return from->*part + (to->*part - from->*part) * way; };
    const bool isAutumn = now.season == calendar::Autumn;
    return {.day = {uint8_t(mix(&Moment::red)), uint8_t(mix(&Moment::green) * (isAutumn ? 0.95f : 1)),
                    uint8_t(mix(&Moment::blue) * (isAutumn ? 0.84f : 1))},
            .lamps = uint8_t(mix(&Moment::lamps))};
}

townlight::Light townlight::getLight() {
    return gameWorld()->getModelGameInfo()->isModify() ? getLight(getGameHour()) : Light();
}

Texture* townlight::paint(const std::string& ground, const std::string& lamps, const Light& light) {
    Image land = Image::load(ground);
    const Image shine = Image::load(lamps);
    if (land.pixels.empty() || land.width != shine.width || land.height != shine.height) return nullptr;
    const std::array sky{light.day.r, light.day.g, light.day.b};
    std::array<std::array<uint8_t, 256>, 3> dimmed;
    for (size_t i = 0; i < 256; ++i) {
        for (size_t part = 0; part < 3; ++part) dimmed[part][i] = uint8_t(i * sky[part] / 255);
    }
    for (size_t i = 0; i < land.pixels.size(); i += 4) {
        const int cover = shine.pixels[i + 3] * light.lamps / 255;
        for (size_t part = 0; part < 3; ++part) {
            uint8_t& pixel = land.pixels[i + part];
            pixel = dimmed[part][pixel];
            // The lamps' colours count as already multiplied by their alpha, so only their
            // strength scales them, while `cover` dims the ground beneath.
            if (cover) pixel = uint8_t((pixel * (255 - cover) + shine.pixels[i + part] * light.lamps) / 255);
        }
    }
    return Texture::create(land);
}
