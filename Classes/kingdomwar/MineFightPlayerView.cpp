/*
 * Shows a bobbing rider, with a clock below him whose remaining seconds tell the map whether he
 * rests.
 */
#include "Classes/kingdomwar/MineFightPlayerView.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "engine/actions/action.h"

using namespace engine;
using namespace ui;

bool MineFightPlayerView::init(const Callback& rested) {
    setContentSize({60, 52});
    const int kingdom = gameWorld()->getModelPlayerInfo()->getKindomId();
    // Only 0 to 2 have a picture; any other kingdom, such as -1, rides as number 1.
    Sprite* const rider =
        picture(formatString("minefight_player_0%d.png", kingdom < 0 || kingdom > 2 ? 1 : kingdom));
    add(this, rider, {.at = {-10, 0}, .from = UpLeft, .anchor = UpLeft});
    // Two down and two up cancel out, so he never drifts, however often it repeats.
    rider->runAction(act::forever(
        act::sequence(act::wait(0.5f), act::moveBy(0.05f, {0, -2}), act::moveBy(0.05f, {0, 2}))));
    clock_ =
        add(this,
            CountDownNode::countDownNode(0, {.size = "size17px", .colour = "color9", .outline = "color12"},
                                         rested, CountDownNode::Shortest),
            {.at = {18, 6}, .anchor = UpCentre});
    return true;
}

void MineFightPlayerView::updateMoveCD(int seconds) {
    clock_->setVisible(seconds > 0);
    clock_->setSecond(seconds);
}
