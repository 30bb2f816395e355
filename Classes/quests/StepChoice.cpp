#include "Classes/quests/StepChoice.h"

#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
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
    constexpr size_t kMost = 2;
    constexpr float kHeading = 26, kGap = 4, kEdge = 6, kHigh = 35, kLow = 18, kReach = 6;
    touches().surprise(this); // a finger on its way means what stood there
    if (board_) board_->removeFromParent();
    board_ = add(this, Node::create());
    const std::vector<NextSteps::Step>& steps = steps_->getSteps();
    const int count = int(std::min(steps.size(), kMost));
    const auto write = [](Node* on, const std::string& words, int chance, float y) {
        const float width = on->getContentSize().width;
        Label* const line =
            label(words, {.size = "size16px", .colour = chance < 0 ? "" : chancesColour(chance)});
        add(on, fitWidth(line, width - 2 * kEdge), {.at = {width / 2, y}, .anchor = Centre});
    };
    if (count) {
        Node* const heading = add(board_, panel("btn_name_n.png", {kWidth, kHeading}), {.anchor = UpLeft});
        write(heading, text("NextSteps_Now", steps_->getFoe(), steps_->getChance()), steps_->getChance(),
              kHeading / 2);
    }
    const float width = count ? (kWidth + kGap) / float(count) - kGap : 0;
    for (int i = 0; i < count; ++i) {
        const NextSteps::Step& step = steps[size_t(i)];
        MenuItemSprite* const way = nameButton("", {this, &StepChoice::follow, i}, width);
        giveName(way, formatString("next step %d", i));
        write(way, step.name, -1, kHigh);
        write(way, text("NextSteps_Then", step.chance), step.chance, kLow);
        add(board_, way, {.at = {(width + kGap) * float(i), kReach - kHeading}, .anchor = UpLeft});
    }
    told_();
}

void StepChoice::follow(int step) {
    steps_->follow(size_t(step));
}
