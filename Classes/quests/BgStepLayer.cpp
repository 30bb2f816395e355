/*
 * Plays the story page by page. For each page showPage sets up the picture behind a black mask
 * whose hole grows, then speak brings in the words and sayLine writes them; a tap cuts short what
 * is running or goes on to the next line or page. The last page has no mask before it and ends
 * with openGate, where light fills the screen. All ways out meet in plotEnd, which acts once.
 */
#include "Classes/quests/BgStepLayer.h"

#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(BgStepLayer);

namespace {

enum Z { kPicture = 1, kWords, kDots, kLight };

// Stretched over the screen.
Sprite* fill(Node* parent, const std::string& file, int z) {
    Sprite* const sprite =
        add(parent, picture(file), {.at = adapterGetScreenCenter(), .anchor = Centre, .z = z});
    sprite->setScale(adapterGetScaleX(), adapterGetScaleY());
    return sprite;
}

// All black but for a round hole.
Sprite* hide(Node* parent, int z) {
    Sprite* const mask = fill(parent, "mask.png", z);
    // The stretch may differ between the axes; the larger on both keeps the hole round and still
    // covers the screen, so 1.2 and 1.5 become 1.5.
    mask->setScale(std::max(mask->getScaleX(), mask->getScaleY()));
    return mask;
}

// It covers the screen, and what is left over goes at its foot, where the words stand. On an upright screen
// the people in it would be all legs: there all of it is shown, before its own shade.
PlotPicture* showScene(Node* parent, int page) {
    constexpr float kUpright = 1.25f, kAbove = 0.2f; // of what is left over
    constexpr Colour kShade{45, 45, 45};
    const bool isUpright = adapterIsUpright();
    if (isUpright) fill(parent, formatString("plot_bg_%02d.jpg", page + 1), 0)->setColor(kShade);
    const float scale = isUpright ? kUpright * adapterGetScaleX() : adapterGetCoverScale(),
                over = std::max(0.0f, scale * kWindowHeight - adapterGetVisibleSize().height);
    // With 100 left over, the picture moves by (0.2 - 0.5) * 100 = -30 from the middle, so 20 are
    // cut off above and 80 below. One that is lower than the screen has nothing over and stays
    // centred.
    PlotPicture* const all =
        add(parent, PlotPicture::create(page), {adapterGetScreenCenter() + Point{0, (kAbove - 0.5f) * over}});
    all->setScale(scale);
    all->setClipping(isUpright);
    return all;
}

} // namespace

// --- the pages

bool PageView::init(const Callback& skip) {
    // The four dots start at -48, -24, 0 and 24 from the middle. They are anchored at their left,
    // so the row of steps runs from -48 to 48 and is centred.
    constexpr float kFirst = -48, kStep = 24, kTop = -40, kRight = -60; // on the screen
    constexpr Style kSkip{.font = "font3", .size = "size16", .colour = "color4", .outline = "color_black"};
    setContentSize(adapterGetVisibleSize());
    for (int page = 0; page < kPages; ++page)
        dots_[size_t(page)] = add(this, picture("page_normal.png"),
                                  {{kFirst + kStep * float(page), kTop}, UpCentre, DownLeft, page});
    MenuItem* const button = add(this, textButton("PageView_Sikp", skip, kSkip), {{kRight, kTop}, UpRight});
    button->runAction(act::scenery(act::forever(act::sequence(act::fadeTo(1, 255), act::fadeTo(1, 100)))));
    initBg(0);
    return true;
}

void PageView::initBg(int page) {
    // Only the first two pages are logged; init calls this for page 0.
    if (page < 2) AdMgr::flurryLogEvent(page ? "FUNNEL_04_INTRO" : "FUNNEL_03_CUTSCENE");
    for (int i = 0; i < kPages; ++i)
        dots_[size_t(i)]->setPicture(i == page ? "page_select.png" : "page_normal.png");
}

// --- the story

bool BgStepLayer::init() {
    if (!Layer::init()) return false;
    setModal(TouchPriority::Buttons);
    addChild(ColourLayer::create({0, 0, 0}, 255, adapterGetScreenSize()));
    const Json::Value plot = FileHelper::loadJson("plot.json");
    // The file counts its pages from 1 and page_ from 0, so the lines under "1" are plot_[0].
    for (int page = 1; page <= PageView::kPages; ++page)
        plot_.push_back(json::list<std::string>(json::member(plot, convertToString(page))));
    words_ = Typewriter::atFoot(this, {.left = 160, .right = 160}, kWords);
    words_->setVisible(false);
    pageView_ = add(this, PageView::initPage({this, &BgStepLayer::plotEnd}),
                    {.at = adapterGetdScnVisibleOrigin(), .z = kDots});
    showPage();
    return true;
}

void BgStepLayer::showPage() {
    constexpr float kOpen = 20; // the hole is wider than the screen then
    if (scene_) scene_->removeFromParent();
    scene_ = add(this, Node::create(), {.z = kPicture});
    // Without this the fade in nextStep would reach only the empty node and not the picture in it.
    scene_->setCascadeOpacity(true);
    picture_ = showScene(scene_, page_);
    line_ = 0;
    if (isLast()) return speak(); // nobody waits before a gate that is about to open
    mask_ = hide(this, kPicture);
    mask_->runAction(act::sequence(act::scaleTo(2, kOpen), act::call({this, &BgStepLayer::speak})));
}

// Comes from the end of the mask's action or from a tap that cuts it short. With mask_ cleared,
// the next tap is for the words.
void BgStepLayer::speak() {
    if (mask_) mask_->removeFromParent();
    mask_ = nullptr;
    words_->setVisible(true);
    words_->fadeIn(0.5f);
    sayLine();
}

void BgStepLayer::sayLine() {
    const std::vector<std::string>& lines = plot_[size_t(page_)];
    // The picture moves on with each line but the first, which belongs to the scene as it was set
    // up.
    if (line_ > 0) picture_->goOn();
    // A page without lines writes an empty one, so on the last page awaitGate is still passed on.
    words_->write(line_ < lines.size() ? lines[line_] : "",
                  isLast() ? Callback(this, &BgStepLayer::awaitGate) : Callback());
}

// The order matters: the light and the mask come before the words, and a line still being written
// is finished before the next one. Hidden words mean that a page is fading out, and the tap is
// dropped.
void BgStepLayer::ccTouchEnded(Touch*) {
    if (light_) return plotEnd();
    if (mask_) return speak();
    if (!words_->isVisible() || words_->finish()) return;
    if (isLast()) return openGate();
    // With three lines line_ goes from 0 to 1 and 2, and the tap that makes it 3 turns the page.
    if (++line_ < plot_[size_t(page_)].size())
        sayLine();
    else
        nextStep();
}

// Hiding the words first makes ccTouchEnded ignore taps during the fade, so page_ can't rise twice
// for one page.
void BgStepLayer::nextStep() {
    words_->setVisible(false);
    pageView_->initBg(++page_);
    scene_->runAction(act::sequence(act::fadeOut(0.3f), act::call({this, &BgStepLayer::showPage})));
}

// --- its end

void BgStepLayer::awaitGate() {
    constexpr float kToRead = 4; // seconds, for who has had it written at once
    scheduleOnce({this, &BgStepLayer::openGate}, kToRead);
}

// Light falls through it, and grows.
void BgStepLayer::openGate() {
    constexpr float kOpen = 30;
    constexpr Colour kMorning{244, 214, 160};
    // The timer of awaitGate and a tap can both lead here; the second finds the light and does
    // nothing.
    if (light_) return;
    words_->setVisible(false);
    AudioManager::shared()->playMusic(sound::kOpenDoor, false);
    light_ = add(this, ColourLayer::create(kMorning, 255, adapterGetScreenSize()), {.z = kLight});
    Sprite* const mask = hide(this, kLight);
    // The hole stands still for 1 second and grows for 2, so the next screen comes after 3 unless
    // a tap brings it sooner.
    mask->runAction(
        act::sequence(act::wait(1), act::scaleTo(2, kOpen), act::call({this, &BgStepLayer::plotEnd})));
}

bool BgStepLayer::keyBackClicked() {
    plotEnd();
    return true;
}

// The skip button, the back key, a tap on the light and the end of the mask's action can follow
// one another; only the first opens the next screen.
void BgStepLayer::plotEnd() {
    if (std::exchange(isOver_, true)) return;
    AdMgr::flurryLogEvent("FUNNEL_05_NICKNAME");
    scenes()->open("selectNameView", "SelectNameView");
}
