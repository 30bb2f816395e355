// A reel of the lottery: shows one of eight pictures through a window of a picture's size. A spin runs
// through all of them a number of times, goes on to the one that was drawn, and settles with a small bounce.
//
//     reel = add(this, ChoujiangAction::create(3, {this, &ChouJiangView::moveOver}), {{310, 284}});
//     reel->startMove(7, 2); // the third picture makes way for the seventh, after two rounds
#pragma once

#include "engine/scene/sprite.h"

class ChoujiangAction : public engine::Node {
public:
    static constexpr int kPictures = 8; // "cj_1.png" to "cj_8.png" of the sheet "cjImage.plist"

    // The function is called when the reel has stopped.
    static ChoujiangAction* create(int picture, const engine::Callback& moveOver) {
        return engine::make<ChoujiangAction>(picture, moveOver);
    }
    bool init(int picture, const engine::Callback& moveOver);

    int getstartIndex() const { return start_; } // what it shows, from 1; while it spins what it showed
    void startMove(int end, int rounds);         // an unknown picture counts as the first

    void visit() override;

private:
    void moveOver();

    // The strip runs down. However far it has come, two pictures stand on it: those that can be seen.
    engine::Ref<engine::Node> strip_;
    engine::Sprite* seen_[2] = {};
    engine::Callback moveOver_;
    float cell_ = 0; // from one picture to the next
    int start_ = 1, end_ = 1;
};
