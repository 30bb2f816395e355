/*
 * Lays ten copies of one picture in a circle and lights as many as battles are won; chanceRing
 * adds the words in the middle.
 */
#include "Classes/ui/ChanceRing.h"

#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/Scout.h"

#include <cmath>
#include <numbers>

using namespace engine;

namespace ui {

Node* emptyChanceRing(int won) {
    constexpr float kRadius = 45, kStep = 36;
    constexpr Colour kLost{74, 58, 48};
    const Colour shining = SFFontManager::shared()->getFontColor(chancesColour(won));
    Node* const ring = Node::create();
    for (int tenth = 0; tenth < 10; ++tenth) {
        // Half a step more puts the first part at 18 degrees and the last at 342, so a gap and not
        // a part is at the top. Sine for x and cosine for y make them run clockwise from there.
        const float degrees = kStep * (float(tenth) + 0.5f), turn = degrees * std::numbers::pi_v<float> / 180;
        Node* const part =
            add(ring, picture("chance_tenth.png"), {Point{std::sin(turn), std::cos(turn)} * kRadius});
        part->setRotation(degrees);
        // With 7 won, parts 0 to 6 shine and 7 to 9 stay dark.
        part->setColor(tenth < won ? shining : kLost);
    }
    return ring;
}

Node* chanceRing(int won) {
    const Style number{.font = "font2", .size = "size12", .colour = chancesColour(won)};
    Node* const ring = emptyChanceRing(won);
    add(ring, fitWidth(label(text("FightOutlook_OfTen", won), number), 70), {.anchor = Centre});
    return ring;
}

} // namespace ui
