/*
 * Loops picture frames on a sprite and, if it is given a route, moves it from leg to leg. Each
 * timed leg ends in a call that starts the next, and the first follows the last. The route is a
 * view of the caller's table, not a copy.
 */
#include "Classes/city/CityAction.h"

#include "Classes/CommonFunction.h"

using namespace engine;

CityAction* CityAction::getCityActionByCatche(std::string_view frame) {
    CityAction* figure = create();
    figure->setPicture(frame);
    return figure;
}

Action* CityAction::createReAction(int frames, float delay, std::string_view prefix) {
    Animation* loop = Animation::create(delay);
    for (int i = 1; i <= frames; ++i) loop->add(formatString("%s_%d.png", prefix, i));
    return runAction(act::loop(loop));
}

void CityAction::createMv2Act(std::span<const Leg> route) {
    route_ = route;
    leg_ = 0;
    startLeg();
}

void CityAction::startLeg() {
    stopAllActions();
    // Legs without time are jumps, taken at once; the loop needs a timed leg to end.
    while (route_[leg_].seconds <= 0) {
        setPosition(route_[leg_].to);
        leg_ = (leg_ + 1) % route_.size();
    }
    const Leg& leg = route_[leg_];
    leg_ = (leg_ + 1) % route_.size();
    createReAction(leg.frames, kPace, leg.prefix);
    runAction(act::scenery(
        act::sequence(act::moveTo(leg.seconds, leg.to), act::call({this, &CityAction::startLeg}))));
    if (leg.fade == FadeIn) {
        setOpacity(0);
        runAction(act::scenery(act::fadeIn(1)));
    }
    if (leg.fade == FadeOut) {
        // A leg of 6 seconds waits 4 and fades during the last 2.
        runAction(act::scenery(act::sequence(act::wait(leg.seconds * 2 / 3), act::fadeOut(leg.seconds / 3))));
    }
}
