#include "Classes/ui/Dye.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/ModelEquipmentDefine.h"

#include <algorithm>
#include <map>

using namespace engine;

namespace ui {

namespace {

struct Dye {
    float grey;               // of what isn't blue in a thread, 1: all
    std::array<float, 3> hue; // in place of the blue
    Colour light;
};
constexpr Dye kDyes[] = {
    {1, {0, 0.34f, 1}, {90, 160, 255}},             // Blue: as it is drawn
    {1, {0, 0.92f, 0.22f}, {110, 235, 120}},        // Green
    {1, {1, 0.05f, 0}, {255, 96, 40}},              // Red
    {1, {1.3f, 0.98f, 0.06f}, {255, 214, 70}},      // Yellow
    {0.32f, {0.2f, 0.19f, 0.27f}, {150, 120, 190}}, // Black
    {1.15f, {1.1f, 1.06f, 0.96f}, {235, 235, 225}}, // White
};
static_assert(std::size(kDyes) == size_t(Cloth::Count));

constexpr Dye kRanks[] = {
    {1.1f, {0.92f, 0.9f, 0.85f}, {}}, // white
    {1, {0.13f, 0.38f, 0.8f}, {}},    // blue
    {1, {0.12f, 0.6f, 0.26f}, {}},    // green
    {1, {1.1f, 0.78f, 0.12f}, {}},    // yellow
    {1, {0.86f, 0.12f, 0.08f}, {}},   // red
    {1, {0.58f, 0.2f, 0.8f}, {}},     // purple
};
static_assert(std::size(kRanks) == ModelEquipmentDefine::COLOR_COUNT);

const Dye& dyeOf(Cloth cloth) {
    return kDyes[std::clamp<size_t>(size_t(cloth), 0, std::size(kDyes) - 1)];
}

// Only cloth and shields are blue. Steel has a touch of it.
void soak(Image& picture, const Dye& dye) {
    for (size_t i = 0; i < picture.pixels.size(); i += 4) {
        uint8_t* const pixel = &picture.pixels[i];
        const int blue = pixel[2], other = std::max(pixel[0], pixel[1]);
        const int share = std::clamp(10 * (blue - other) - blue, 0, blue);
        if (share == 0) continue;
        const float part = float(share) / float(blue), grey = float(std::min(pixel[0], pixel[1]));
        for (size_t c = 0; c < 3; ++c) {
            const float worn = grey * dye.grey + (float(blue) - grey) * dye.hue[c];
            const float mixed = float(pixel[c]) + (worn - float(pixel[c])) * part;
            pixel[c] = uint8_t(std::clamp(mixed, 0.0f, float(pixel[3]))); // premultiplied
        }
    }
}

// What a panel's blue of 42, 69, 85 becomes; lighter and darker ones accordingly.
using Coat = std::array<float, 3>;
constexpr float kBlue = 65; // how light that is
constexpr Coat kCoats[] = {
    {},           // Iron
    {31, 73, 58}, // Jade
    {81, 57, 92}, // Plum
    {85, 61, 27}, // Ochre
    {94, 51, 40}, // Red
    {80, 36, 44}, // Crimson: darker, for red words
};
static_assert(std::size(kCoats) == size_t(Lacquer::Count));

// All blue takes part, however dark. Metal and what shines on it don't.
void soak(Image& picture, const Coat& coat) {
    for (size_t i = 0; i < picture.pixels.size(); i += 4) {
        uint8_t* const pixel = &picture.pixels[i];
        const float red = pixel[0], green = pixel[1], blue = pixel[2];
        if (blue <= red || green < red) continue;
        const float part = std::clamp(4 * (blue - red) / blue - 0.4f, 0.0f, 1.0f);
        const float light = (0.21f * red + 0.72f * green + 0.07f * blue) / kBlue;
        for (size_t c = 0; c < 3; ++c) {
            const float mixed = float(pixel[c]) + (coat[c] * light - float(pixel[c])) * part;
            pixel[c] = uint8_t(std::clamp(mixed, 0.0f, float(pixel[3]))); // premultiplied
        }
    }
}

// Kept while somebody shows it. Of a missing picture there is nothing.
template <class Colour>
Texture* soaked(std::string_view blue, const Colour& dye) {
    static std::map<std::pair<std::string, const Colour*>, Weak<Texture>> known;
    Weak<Texture>& found = known[{std::string(blue), &dye}];
    if (found) return found;
    Image picture = Image::load(blue);
    if (picture.width == 0) return textures().load(blue); // which tells of it
    soak(picture, dye);
    Texture* const worn = Texture::createInPage(picture);
    found = worn;
    return worn;
}

template <class Colour>
Texture* soaked(Texture* blue, const Colour& dye) {
    Texture* const worn = blue->getName().empty() ? nullptr : soaked(blue->getName(), dye);
    return worn ? worn : blue;
}

} // namespace

Colour colourOf(Cloth cloth) {
    return dyeOf(cloth).light;
}

Texture* dyed(Texture* blue, Cloth cloth) {
    return !blue || cloth <= Cloth::Blue ? blue : soaked(blue, dyeOf(cloth));
}

Frame* dyed(std::string_view picture, Cloth cloth) {
    Texture* const worn = cloth <= Cloth::Blue ? textures().load(picture) : soaked(picture, dyeOf(cloth));
    return worn ? Frame::create(worn) : nullptr;
}

Frame* ownFlag() {
    return dyed("flagRed.png", Cloth(gameWorld()->getModelPlayerInfo()->getKindomId()));
}

Texture* lacquered(Texture* blue, Lacquer lacquer) {
    const bool isOther = lacquer > Lacquer::Iron && lacquer < Lacquer::Count;
    return blue && isOther ? soaked(blue, kCoats[size_t(lacquer)]) : blue;
}

Texture* dyedForRank(std::string_view picture, int quality) {
    return soaked(picture, kRanks[std::clamp(quality, 0, ModelEquipmentDefine::COLOR_COUNT - 1)]);
}

} // namespace ui
