/*
 * Builds the two strips as plain nodes for the caller to add. Both functions let addBar() lay a
 * panel across the visible screen and then hang the given nodes on that panel, measured from its
 * left, centre or right.
 */
#include "Classes/ui/FieldBars.h"

using namespace engine;

namespace ui {

namespace {

Node* addBar(Node* whole, float height, bool isAbove) {
    // These are screen coordinates inside "whole", so the strip fits the screen while "whole"
    // stands at the scene's origin.
    const Size seen = adapterGetVisibleSize();
    const Point corner = adapterGetdScnVisibleOrigin();
    return add(whole, panel("scale2.png", {seen.width, height}),
               {.at = corner + Point{0, isAbove ? seen.height - height : 0}, .anchor = DownLeft});
}

} // namespace

Node* sidesBar(Node* attackers, Node* middle, Node* defenders) {
    constexpr float kSide = 150; // from the edge
    Node *const whole = Node::create(), *const strip = addBar(whole, kSidesBar, true);
    add(strip, {{attackers, {.at = {kSide, 0}, .from = MiddleLeft, .anchor = Centre}},
                {middle, {.from = Centre, .anchor = Centre}},
                {defenders, {.at = {-kSide, 0}, .from = MiddleRight, .anchor = Centre}}});
    return whole;
}

Node* ordersBar(Node* own, Node* middle, const std::vector<Node*>& buttons) {
    constexpr float kButton = 84, kEdge = 16, kStep = 48;
    Node *const whole = Node::create(), *const strip = addBar(whole, kOrdersBar, false);
    add(strip, {{own, {.at = {kEdge, 0}, .from = MiddleLeft, .anchor = MiddleLeft}},
                {middle, {.at = {46, 0}, .from = Centre, .anchor = Centre}}});
    // Centres the column: three buttons stand at 48, 0 and -48, a single one at 0.
    float y = kStep * float(buttons.size() - 1) / 2;
    for (Node* const button : buttons) {
        button->setScale(0.8f);
        add(strip, button, {.at = {-kButton, y}, .from = MiddleRight, .anchor = Centre});
        y -= kStep;
    }
    return whole;
}

} // namespace ui
