/*
 * Builds two nodes that run on their own actions: a text on a half-opaque layer, which removes
 * itself after its seconds, and a clipping window through which a picture moves.
 */
#include "Classes/ui/TipLayer.h"

#include "engine/actions/action.h"

using namespace engine;

TipLayer* TipLayer::create(const ui::Text& text, int seconds) {
    TipLayer* layer = make<TipLayer>();
    layer->setOpacity(128);
    ui::add(layer, ui::label(text), {.from = Centre, .anchor = Centre});
    if (seconds >= 1) layer->runAction(act::sequence(act::wait(float(seconds)), act::removeSelf()));
    return layer;
}

ScollDisplay* ScollDisplay::create(const Rect& window, Sprite* picture, Point speed, bool repeats) {
    ScollDisplay* display = make<ScollDisplay>();
    display->setPosition(window.origin);
    display->setContentSize(window.size);
    display->setClipping(true);
    display->addChild(picture);

    // From just outside to just outside.
    const auto outside = [](float speed, float window, float picture) {
        // With the anchor at its lower left corner, a picture 100 wide in a window 400 wide at
        // speed 50 runs from -100 to 400: 500 points in 10 seconds. An axis without speed stays at
        // 0.
        return speed > 0 ? -picture : speed < 0 ? window : 0;
    };
    const Size view = window.size, own = picture->getContentSize();
    const Point start{outside(speed.x, view.width, own.width), outside(speed.y, view.height, own.height)};
    const Point end{outside(-speed.x, view.width, own.width), outside(-speed.y, view.height, own.height)};
    // The move without duration puts the picture back at its start whenever the sequence repeats.
    Action* run =
        act::sequence(act::moveTo(0, start), act::moveTo((end - start).length() / speed.length(), end));
    picture->setAnchor(0, 0);
    picture->setPosition(start);
    picture->runAction(repeats ? act::forever(run) : run);
    return display;
}
