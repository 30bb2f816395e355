/*
 * Shows a troop's expected fate as a bar, or as words once nobody is left. show() works out the
 * share to display and either jumps there, if the mark was hidden, or runs a Glide, which calls
 * showLeft() on each step. showLeft() alone decides between bar and words, so both ways end alike.
 */
#include "Classes/ui/FateMark.h"

#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/ui/LabelExtensions.h"

using namespace engine;
using namespace ui;

namespace {

constexpr float kSeconds = 0.4f;
constexpr int kGlide = 1; // the tag of its action

// With t running from 0 to 1, a glide from 1 to 0.4 shows 0.7 at t = 0.5.
class Glide : public IntervalAction {
public:
    bool init(float from, float to) {
        from_ = from;
        to_ = to;
        return initWithDuration(kSeconds);
    }
    void update(float t) override {
        if (auto* const mark = dynamic_cast<FateMark*>(getTarget()))
            mark->showLeft(from_ + (to_ - from_) * t);
    }
    Action* copy() const override { return copyOf(*this); }

private:
    float from_ = 0, to_ = 0;
};

} // namespace

bool FateMark::init(Side side) {
    constexpr Size kBar{76, 9};
    setCascadeOpacity(true);
    Sprite* const ground = picture("barBg.png");
    men_ = ProgressBar::create(picture("soldierBar.png"));
    men_->setAnchor(0.5f, 0.5f);
    bar_ = Node::create();
    bar_->setCascadeOpacity(true);
    add(bar_.get(), {{ground}, {men_.get()}});
    // The parent is scaled, so ground and filling shrink together to 76 by 9.
    bar_->setScale(kBar.width / ground->getContentSize().width,
                   kBar.height / ground->getContentSize().height);
    add(this, bar_.get());
    if (side == Own)
        round_ = add(this, label("", {.size = "size8", .colour = "red_2", .outline = "color_black"}),
                     {.anchor = Centre});
    setVisible(false);
    return true;
}

void FateMark::show(const Fate& fate) {
    if (fate == fate_) return;
    // A fate that names a round counts as nobody left, whatever its share says.
    const float to = fate.round ? 0 : fate.left;
    if (round_ && fate.round) round_->setString(text("FateMark_Round", fate.round));
    if (round_ && fate.isMissing()) round_->setString(text("FateMark_NoMen"));
    // The old glide must go first, or both would write the share. The new one starts from left_,
    // wherever the old one had got to.
    stopAction(kGlide);
    if (isVisible()) {
        Action* const glide = act::easeOut(engine::make<Glide>(left_, to), 2);
        glide->setTag(kGlide);
        runAction(glide);
    } else {
        showLeft(to);
    }
    setVisible(true);
    fate_ = fate;
}

void FateMark::forget() {
    stopAction(kGlide);
    setVisible(false);
    // Back to the value it began with, so that show() doesn't skip the fate it showed last.
    fate_ = {-1};
}

// Who has nobody left reads the round there.
void FateMark::showLeft(float left) {
    left_ = left;
    men_->setPercentage(100 * left);
    // Foes have no round_, so their bar stays even when empty.
    bar_->setVisible(left > 0 || !round_);
    if (round_) round_->setVisible(left <= 0);
}
