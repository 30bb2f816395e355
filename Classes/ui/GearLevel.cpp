#include "Classes/ui/GearLevel.h"

#include "Classes/ui/Layout.h"
#include "engine/scene/layer.h"

using namespace engine;

void ui::addLevel(Node* piece, int level) {
    constexpr float kFrame = 7, kHeight = 26;
    const float width = piece->getContentSize().width - 2 * kFrame;
    Node* const band = add(piece, ColourLayer::create({24, 14, 10}, 215, {width, kHeight}),
                           {.at = {kFrame, kFrame}, .anchor = DownLeft, .z = 1});
    add(band, label(text("CityView_XXLevel", level), {.size = "size16", .colour = "gold"}), {.from = Centre});
}
