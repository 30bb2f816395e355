/*
 * Turns one reel of the slot machine. A strip slides down behind a clipped opening, and visit()
 * puts two sprites where the strip can be seen, so a few sprites serve for a way of any length.
 * startMove() plans the way, and moveOver() sets the strip back and reports.
 */
#include "Classes/shop/ChoujiangAction.h"

#include "Classes/CommonFunction.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"

#include <cmath>

using namespace engine;
using namespace ui;

namespace {

constexpr float kScale = 1.2f; // of the pictures, in their opening
constexpr float kGap = 0.1f;   // between them, of a picture's height

std::string nameOf(int picture) { // counted on from the first one, without an end
    constexpr int kCount = ChoujiangAction::kPictures;
    return formatString("cj_%d.png", ((picture - 1) % kCount + kCount) % kCount + 1);
}

} // namespace

bool ChoujiangAction::init(int picture, const Callback& moveOver) {
    frames().loadSheet("cjImage.plist");
    start_ = picture;
    moveOver_ = moveOver;
    strip_ = add(this, Node::create());
    for (Sprite*& seen : seen_) {
        seen = add(strip_, ui::picture(nameOf(picture)), {.anchor = DownLeft});
        seen->setScale(kScale);
    }
    const Size size = seen_[0]->getContentSize();
    setContentSize({size.width * kScale, size.height * kScale});
    cell_ = size.height * kScale * (1 + kGap);
    setClipping(true);
    return true;
}

void ChoujiangAction::startMove(int end, int rounds) {
    constexpr float kSeconds = 0.25f, kBounce = 6; // a picture; its height
    constexpr int kRound = kPictures - 1;          // pictures that go by
    end_ = end >= 1 && end <= kPictures ? end : 1;
    // What is still to pass after the full rounds. Were kPictures 9, from 4 to 7 in 2 rounds: 16
    // pass, 7 - 4 - 16 = -13 gives 5, and 21 steps on from 4 is 7.
    const int rest = ((end_ - start_ - rounds * kRound) % kPictures + kPictures) % kPictures;
    const auto pass = [this](int pictures) {
        return act::moveBy(kSeconds * float(pictures), {0, -cell_ * float(pictures)});
    };
    strip_->stopAllActions();
    strip_->setPosition(0, 0);
    strip_->runAction(act::sequence(act::easeIn(pass(kRound), 3), pass(kRound * (rounds - 1)),
                                    rest ? act::easeOut(pass(rest), 3 * float(rest)) : nullptr,
                                    act::easeIn(act::moveBy(0.5f, {0, kBounce}), kBounce),
                                    act::moveBy(0.6f, {0, -kBounce}),
                                    act::call({this, &ChoujiangAction::moveOver})));
}

void ChoujiangAction::moveOver() {
    strip_->setPosition(0, 0);
    // Before the callback, which may start the next spin at once and then reads start_.
    start_ = end_;
    moveOver_(this);
}

void ChoujiangAction::visit() {
    // With cells of 110 and the strip at -250, 2 have passed; the sprites go to 220 and 330, seen
    // at -30 and 80.
    const int passed = int(std::floor(-strip_->getPosition().y / cell_));
    for (int i = 0; i < 2; ++i) {
        seen_[i]->setPicture(nameOf(start_ + passed + i));
        seen_[i]->setPosition(0, cell_ * float(passed + i));
    }
    Node::visit();
}
