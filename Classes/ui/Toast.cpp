/*
 * Shows floating words or pictures and keeps them out of the way. settle() finds a place, with
 * smaller words if that gains enough; update() looks again at intervals and either lets the toast
 * leave or settles it anew when more is hidden than before. The tag decides which of this applies:
 * makeRoom() and leave() set it to kAmounts, after which update() no longer interferes while the
 * toast fades out and removes itself.
 */
#include "Classes/ui/Toast.h"

#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/FreePlaces.h"

#include <algorithm>

using namespace engine;

namespace ui {

namespace {

// The label is first measured without a box, so short words keep their own width and only those
// wider than the look allows are broken into lines.
Label* wordsAs(const ToastLook& look, const Text& words) {
    Label* const text = label(words, {.size = look.size, .align = Align::Centre});
    if (text->getContentSize().width > look.widest) text->setBox({look.widest, 0});
    return text;
}

Size sizeAround(const Label* words, Size edges) {
    const Size size = words->getContentSize();
    return {size.width + edges.width, size.height + edges.height};
}

} // namespace

Toast* Toast::create(Size size) {
    Toast* const toast = make<Toast>("toast.png");
    toast->setContentSize(size);
    toast->scheduleUpdate();
    return toast;
}

// It starts invisible, and whoever creates it has to fade it in; says() doesn't recognise it
// before its opacity is 255.
Toast* Toast::create(Label* words, Size edges) {
    Toast* const toast = create(Size());
    toast->setWords(words, edges);
    toast->setOpacity(0);
    return toast;
}

Toast* Toast::create(const Text& words, const ToastLook& look) {
    return create(wordsAs(look, words), look.edges);
}

// Where only that brings them room, words become smaller.
void Toast::settle(Point wish) {
    constexpr float kSmaller = 300; // in pixels of words
    const FreePlaces places(this);
    // The price to beat. A smaller look must save more than kSmaller: against a price of 1000, 700
    // is refused and 699 is taken. Pictures have no words_ and keep their size.
    FreePlaces::Found best = places.findBest(wish, getContentSize());
    for (const ToastLook& look : {kSmallToast, kNarrowToast, kSlimToast}) {
        if (!words_ || best.price <= kSmaller) break;
        Label* const smaller = wordsAs(look, words_->getString());
        const FreePlaces::Found found = places.findBest(wish, sizeAround(smaller, look.edges));
        if (found.price + kSmaller >= best.price) continue;
        best = found;
        setWords(smaller, look.edges);
    }
    setPosition(best.at);
}

void Toast::update(float seconds) {
    constexpr float kPause = 0.2f; // to look through a whole screen takes its time
    constexpr float kWord = 1000;  // pixels, more than a count-down changes
    age_ += seconds;
    const bool isFloatingAway = getTag() == kAmounts || (getTag() == kRewards && getOpacity() < 255);
    if (age_ < lookedAt_ + kPause || isFloatingAway || getParent() != scenes()->getCurrentScene()) return;
    // The first look, after 0.2 seconds, notes the uppermost window. hasHome_ later tells a toast
    // whose window has gone from one that never had a window.
    if (!lookedAt_) hasHome_ = home_ = CCWinForm::uppermost();
    if (hasHome_ && !home_) leave();
    const FreePlaces places(this);
    const float hidden = places.hiddenAt(getPosition(), getContentSize());
    // hidden_ is 0 at first, so the first look counts everything that is hidden. Later only growth
    // counts: after settling at 400, the toast reacts above 1400.
    if (hidden > hidden_ + kWord && !leave()) settle(getPosition());
    hidden_ = places.hiddenAt(getPosition(), getContentSize());
    lookedAt_ = age_;
}

void Toast::draw() {
    // In the air the frame is left out, and the dark mist from setInAir() serves as the ground
    // instead.
    if (!isInAir_) SFScale9Sprite::draw();
}

void Toast::setInAir() {
    isInAir_ = true;
    Sprite* const shade = add(this, picture("mist.webp"), {.from = Centre, .z = -1});
    // The mist is fitted once to the present size, so the toast needs its final size before this
    // call.
    const Size size = getContentSize(), whole = shade->getContentSize();
    shade->setScale(1.9f * size.width / whole.width, 1.7f * size.height / whole.height);
    shade->setColor({0, 0, 0});
    shade->setOpacity(180);
}

bool Toast::says(const std::string& words) const {
    return textOf(this) == words && getOpacity() == 255;
}

void Toast::nod() {
    runAction(act::sequence(act::scaleTo(0.08f, 1.05f), act::scaleTo(0.12f, 1)));
}

Action* Toast::floatAway() {
    return act::together(act::fadeOut(1), act::moveBy(1, {0, 140}));
}

void Toast::makeRoom() {
    constexpr float kGlance = 0.2f;
    if (getTag() != kRewards || age_ < kGlance) return;
    setTag(kAmounts);
    stopAllActions();
    // The actions just stopped may have been in the middle of scaling, as in nod().
    setScale(1);
    if (isInAir_) // it would cross whatever stands above it
        runAction(act::sequence(act::fadeOut(0.2f), act::removeSelf()));
    else
        runAction(act::sequence(floatAway(), act::removeSelf()));
}

// Not so the news: nothing else tells again what has happened to him.
bool Toast::leave() {
    constexpr float kGlance = 1, kLetter = 1 / 40.0f; // seconds until he has read it, however fast
    const int tag = getTag();
    // This comes before the look at the tag, which is kAmounts by now. When update() asks twice in
    // one pass, the second answer is still true and the toast isn't settled again.
    if (isLeaving_) return true;
    if (tag != kWords && tag != kTally && tag != kLesson && !(tag == kRewards && isInAir_)) return false;
    // Up to 40 letters need one second, 80 need two. Until then the answer is false, and update()
    // may move the toast instead.
    if (age_ < std::max(kGlance, kLetter * float(textOf(this).size()))) return false;
    isLeaving_ = true;
    setTag(kAmounts); // it is in nobody's way any more
    stopAllActions();
    runAction(act::sequence(act::fadeOut(0.2f), act::removeSelf()));
    return true;
}

void Toast::setWords(Label* words, Size edges) {
    if (words_) words_->removeFromParent();
    setContentSize(sizeAround(words, edges));
    words_ = add(this, words, {.from = Centre});
}

} // namespace ui
