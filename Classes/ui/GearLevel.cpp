/*
 * Lays a dark band with a few words along the lower edge of a gear picture; the public functions
 * differ in the words, their colour and the tag by which a caller can find the band again.
 */
#include "Classes/ui/GearLevel.h"

#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "engine/scene/layer.h"

using namespace engine;
using namespace ui;

namespace {

void addBand(Node* piece, Node* words, int tag) {
    constexpr float kFrame = 7, kHeight = 26;
    // A picture 100 wide gets a band of 86, and its words are fitted into 82.
    const float width = piece->getContentSize().width - 2 * kFrame;
    Node* const band = add(piece, ColourLayer::create({24, 14, 10}, 215, {width, kHeight}),
                           {.at = {kFrame, kFrame}, .anchor = DownLeft, .tag = tag, .z = 1});
    add(band, fitWidth(words, width - 4), {.from = Centre, .anchor = Centre});
}

} // namespace

void ui::addLevel(Node* piece, int level) {
    addBand(piece, label(text("CityView_XXLevel", level), {.size = "size16", .colour = "gold"}),
            Node::kNoTag);
}

void ui::addGain(Node* piece, int more, int tag, bool isBetter) {
    // A gain of 5 is green only if the piece is better on the whole, else yellow; a loss is red
    // either way, and 0 is yellow.
    const char* const colour = more > 0 && isBetter ? "green" : more < 0 ? "red_1" : "yellow_2";
    addBand(piece, label(formatString("%+d", more), {.size = "size16", .colour = colour}), tag);
}

void ui::addNoUse(Node* piece, int tag) {
    addBand(piece, label("GearLevel_NoUse", {.colour = "color4"}), tag);
}

void ui::addLock(Node* piece, int level, int tag) {
    Sprite* const lock = picture("lock_true.png");
    lock->setScale(0.45f);
    addBand(piece,
            line({lock, label(text("CityView_XXLevel", level), {.size = "size16", .colour = "red_1"})}, 2),
            tag);
}

Node* ui::shadowOf(size_t type) { // of the plainest one: their rows begin with one of each
    constexpr Colour kDark{70, 84, 104};
    // Types count from 0 and these pictures from 1: type 0 shows piece 1.
    Node* const shadow = picture(TarroShare::getEquipmentImageFile(int(type) + 1));
    shadow->setColor(kDark);
    return shadow;
}
