/*
 * Cuts a strip out of a land's picture so that its horizon fits the frame, and sets the sight on
 * the ground at the matching height.
 */
#include "Classes/ui/Vista.h"

using namespace engine;
using namespace ui;

bool Vista::init(Size size, int land, Node* sight, float front) {
    constexpr float kEdge = 5, kMiddle = 480, kHorizon = 190, kFar = 14; // of all lands, from the top
    const Size room{size.width - 2 * kEdge, size.height - 2 * kEdge};
    const float foot = front > 0 ? front : 0.42f * room.height;
    setContentSize(size);
    setAnchor(0.5f, 0.5f);
    Sprite* const view = Sprite::create(formatString("bg_%d.webp", land), "bg_0.webp");
    // For 250 x 170 the room is 240 x 160 and foot 67.2, so the cut starts at 360, 111.2 and ends
    // 271.2 from the top, which is foot below 204.
    view->setTextureRect({{kMiddle - room.width / 2, kHorizon + kFar + foot - room.height}, room});
    add(this, {{panel("scale2.png", size), {.from = Centre}}, {view, {.from = Centre}}});
    if (sight) add(this, sight, {.at = {0, kEdge + foot}, .from = DownCentre, .anchor = Centre});
    return true;
}
