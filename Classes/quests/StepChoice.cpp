#include "Classes/quests/StepChoice.h"

#include "Classes/models/ModelMainCastle.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Scout.h"

using namespace engine;
using namespace ui;

bool StepChoice::init(const Callback& told) {
    told_ = told;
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
    constexpr float kGap = 2, kEdge = 8, kLine = 16, kRim = 4;
    touches().surprise(this); // a finger on its way means what stood there
    if (board_) board_->removeFromParent();
    board_ = add(this, Node::create());
    const std::vector<NextSteps::Step>& steps = steps_->getSteps();
    const bool isChoice = steps.size() > 1; // else there is room for more words
    const int feared = isChoice ? -1 : steps_->getFeared();
    const float heading = feared < 0 ? kLine + 6 : 2 * kLine + 2 * kRim;
    const auto write = [](Node* on, const std::string& words, const char* colour, float y) {
        const float width = on->getContentSize().width;
        add(on, fitWidth(label(words, {.size = "size16px", .colour = colour}), width - 2 * kEdge),
            {.at = {width / 2, y}, .anchor = Centre});
    };
    if (!steps.empty()) {
        Node* const ground = add(board_, panel("btn_name_n.png", {kWidth, heading}), {.anchor = UpLeft});
        write(ground, text("NextSteps_Now", steps_->getFoe(), steps_->getChance()),
              chancesColour(steps_->getChance()), feared < 0 ? heading / 2 : heading - kRim - kLine / 2);
        if (feared >= 0)
            write(ground,
                  text("NextSteps_Fear", gameWorld()->getModelMainCastle()->getBuildingRaw(feared).getName()),
                  "", kRim + kLine / 2);
    }
    const Size size{isChoice ? (kWidth + kGap) / float(steps.size()) - kGap : kWidth,
                    kLine * (isChoice ? 3 : 2) + 2 * kRim};
    for (size_t i = 0; i < steps.size(); ++i) {
        const NextSteps::Step& step = steps[i];
        MenuItemSprite* const way =
            MenuItemSprite::create(panel("btn_name_n.png", size), panel("btn_name_t.png", size),
                                   {this, &StepChoice::follow, int(i)});
        giveName(way, formatString("next step %d", int(i)));
        write(way, isChoice ? step.name : step.name + ": " + step.price, "", size.height - kRim - kLine / 2);
        if (isChoice) write(way, step.price, "mainTarget", size.height / 2);
        write(way, text("NextSteps_Then", step.chance), chancesColour(step.chance), kRim + kLine / 2);
        add(board_, way, {.at = {(size.width + kGap) * float(i), -heading - kGap}, .anchor = UpLeft});
    }
    told_();
}

void StepChoice::follow(int step) {
    steps_->follow(size_t(step));
}
