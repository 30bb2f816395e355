/*
 * Shows the chances against the next army and up to two ways to better them, as a stack of
 * buttons. look() passes the request to the search, whose result comes back through show(), which
 * builds the whole board anew, sets the attention flag and then tells the owner. Taps come back
 * with an army or with an index into the steps found. Without a search object the node stays empty
 * and hasChoice() says no.
 */
#include "Classes/quests/StepChoice.h"

#include "Classes/models/ModelMainCastle.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Scout.h"
#include "engine/input/touches.h"
#include "rules/CampaignRules.h"

using namespace engine;
using namespace ui;

namespace {
constexpr float kEdge = 10; // beside the words
}

bool StepChoice::init(const Callback& told) {
    told_ = told;
    // The flag outlives this node, so it is cleared before the early return below.
    attention::setHasStep(false); // one of the game before
    steps_ = NextSteps::create();
    if (!steps_) return true;
    addChild(steps_.get());
    steps_->onFound({this, &StepChoice::show});
    return true;
}

void StepChoice::onEnter() {
    Node::onEnter();
    if (steps_) steps_->forget(); // he may come from a battle there
}

void StepChoice::look() {
    if (steps_) steps_->look();
}

void StepChoice::show() {
    constexpr float kGap = 1, kLine = 21, kRim = 3, kPrice = 136;
    constexpr size_t kMost = 2; // for which there is room; the map tells of all
    touches().surprise(this);   // a finger on its way means what stood there
    if (board_) board_->removeFromParent();
    board_ = add(this, Node::create());
    const std::vector<NextSteps::Step>& steps = steps_->getSteps();
    // -1 stands for no building, while 0 is a valid one; hence the comparisons with zero further
    // down.
    const int feared = steps.size() > 1 ? -1 : steps_->getFeared(); // else there is no room for it
    const Size size{kWidth, 2 * kLine + 2 * kRim};
    // A button is 2 * 21 + 2 * 3 = 48 high, with its lines at 34.5 and 13.5. The heading needs 27
    // for one line and the full 48 when the feared building takes a second.
    const float heading = feared < 0 ? kLine + 2 * kRim : size.height, upper = size.height - kRim - kLine / 2,
                lower = kRim + kLine / 2;
    std::vector<Label*> lines;
    // Each label is also kept in lines, because the size of the letters is settled only when all
    // are written.
    const auto write = [&](Node* on, const std::string& words, const char* colour, Point9 side, float y,
                           float room = kWidth - 2 * kEdge) {
        const float x = side == MiddleLeft ? kEdge : kWidth - kEdge;
        lines.push_back(fitWidth(label(words, {.size = "size8", .colour = colour}), room));
        add(on, lines.back(), {.at = {x, y}, .anchor = side});
    };
    if (!steps.empty()) {
        const Size line{kWidth, heading};
        Node* const ground =
            add(board_,
                MenuItemSprite::create(panel("btn_name_n.png", line), panel("btn_name_t.png", line),
                                       {this, &StepChoice::visit, steps_->getArmy()}),
                {.anchor = UpLeft});
        write(ground, text("NextSteps_Now", steps_->getFoe(), steps_->getChance()),
              chancesColour(steps_->getChance()), MiddleLeft, heading - kRim - kLine / 2);
        if (feared >= 0)
            write(ground,
                  text("NextSteps_Fear", gameWorld()->getModelMainCastle()->getBuildingRaw(feared).getName()),
                  "", MiddleLeft, lower);
    }
    for (size_t i = 0; i < std::min(steps.size(), kMost); ++i) {
        const NextSteps::Step& step = steps[i];
        MenuItemSprite* const way =
            MenuItemSprite::create(panel("btn_name_n.png", size), panel("btn_name_t.png", size),
                                   {this, &StepChoice::follow, int(i)});
        giveName(way, formatString("next step %d", int(i)));
        write(way, step.name, "", MiddleLeft, upper);
        write(way, step.price, "mainTarget", MiddleLeft, lower, kPrice);
        write(way, text("NextSteps_Then", step.chance), chancesColour(step.chance), MiddleRight, lower);
        // Below a heading of 27 the first button starts at -28 and the second at -77.
        add(board_, way, {.at = {0, -heading - kGap - (size.height + kGap) * float(i)}, .anchor = UpLeft});
    }
    float letters = 1; // of one size in all lines
    // The narrowest fit decides: if one line had to shrink to 0.8, all get 0.8. Starting from 1,
    // none is enlarged.
    for (const Label* const line : lines) letters = std::min(letters, line->getScale());
    for (Label* const line : lines) line->setScale(letters);
    // Also reached with no steps, when the board stays empty. The flag and the board are ready
    // before the owner is told, so he can ask hasChoice() at once.
    attention::setHasStep(!steps.empty());
    told_();
}

void StepChoice::visit(int army) {
    ActiveOption::openMap(campaign::getMapOf(army));
    SFGameSimulator::sendLocal(LocalMessage::ShowArmy, army);
}

// The number was given when the board was built; it counts within the full list of steps, of which
// the board shows the first ones.
void StepChoice::follow(int step) {
    steps_->follow(size_t(step));
}
