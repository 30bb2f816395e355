#include "Classes/quests/GuideView.h"

#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/ArrowGuideView.h"
#include "Classes/quests/GuideActions.h"
#include "Classes/quests/GuideMgr.h"
#include "Classes/quests/QuestRow.h"
#include "Classes/quests/Speaker.h"
#include "Classes/quests/StoryView.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/BarButton.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/TouchPriority.h"
#include "Classes/ui/Words.h"
#include "engine/engine.h"
#include "engine/input/timing.h"
#include "engine/system/clock.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {

int kingdom() {
    return gameWorld()->getModelPlayerInfo()->getKindomId();
}

struct Question {
    int order, target;
};
// Where the screen in front has what a step speaks of.
Question questionOf(int special) {
    using enum BarButton::Tag;
    constexpr int kBuildings[] = {0, 2, 6, 8, 10, 19, 20, 21, 0, 1},
                  kButtons[] = {Options, None, Events, Legion, Arena, Quests, Shop, Tavern, Gear, Heroes};
    constexpr int kFirstButton = 20;
    const int button = special - kFirstButton;
    if (button >= 0 && button < std::ssize(kButtons) && kButtons[button] != None)
        return {TutorOrder::WhereIsButton, kButtons[button]};
    return {TutorOrder::WhereIs, special > 0 && special < std::ssize(kBuildings) ? kBuildings[special] : 0};
}

// Of the ring, on which a bubble can stand. In the order of the table's arrows.
struct Side {
    const char* picture;
    bool isFlipped;
    Point9 anchor;
    Point way; // from the ring to the bubble
};
constexpr Side kSides[] = {{"arrow_down.png", true, UpCentre, {0, -1}},
                           {"arrow_right.png", false, MiddleRight, {-1, 0}},
                           {"arrow_down.png", false, DownCentre, {0, 1}},
                           {"arrow_right.png", true, MiddleLeft, {1, 0}}};

Sprite* bubbleOf(const std::string& words, const Side& side) {
    constexpr float kPoint = 46, kMargin = 13, kPush = 10;
    Sprite* const bubble = picture(side.picture);
    if (side.way.x == 0)
        bubble->setFlipY(side.isFlipped);
    else
        bubble->setFlipX(side.isFlipped);
    const Size size = bubble->getContentSize();
    const Size room{size.width - 2 * kMargin - kPoint * std::abs(side.way.x),
                    size.height - kPoint * std::abs(side.way.y)};
    add(bubble,
        label(words, {.size = "size20px",
                      .colour = "color1",
                      .box = room,
                      .align = Align::Centre,
                      .vertical = VerticalAlign::Middle,
                      .outline = "color12",
                      .outlineWidth = 1}),
        {.at = side.way * (kPoint / 2), .from = Centre, .anchor = Centre});
    bubble->runAction(act::scenery(act::forever(
        act::sequence(act::moveBy(0.3f, side.way * -kPush), act::moveBy(0.3f, side.way * kPush)))));
    return bubble;
}

// Of what has opened: no lesson goes on from there.
bool isNews(const ModelGuideItem& step) {
    return step.getType() == ModelGuideItem::Bubble && !step.getGameStep();
}

// Of which it speaks: a wide button and a large house reach beyond the ring, and the house's sign hangs over
// its roof.
bool isOnTarget(const ModelGuideItem& step, Point place) {
    constexpr float kSign = 40;
    if (!step.getTitle().empty()) {
        const Node* const button = named(step.getTitle());
        return button && button->getWorldBox().contains(place);
    }
    if (step.getSpecial() == -1) return false;
    const auto [order, id] = questionOf(step.getSpecial());
    const Node* const house = order == TutorOrder::WhereIs ? named(formatString("house %d", id)) : nullptr;
    if (!house) return false;
    Rect reach = house->getWorldBox();
    reach.size.height += kSign;
    return reach.contains(place);
}

// A window has opened over it.
bool isCovered(const Node* button) {
    const auto covers = [button](const Ref<Node>& node) {
        const auto* const window = dynamic_cast<const CCWinForm*>(node.get());
        return window && window->isWindow() && !window->getisMainScrene() && window->isShown() &&
               button->isBehind(window);
    };
    const Node* const scene = scenes()->getCurrentScene();
    return button && scene && std::ranges::any_of(scene->getChildren(), covers);
}

// Round a wide button the ring is an oval: what stands above and below can be read.
Point shapeOfRing(const Node* button) {
    constexpr float kRing = 130, kWider = 1.6f;
    const Size size = button ? button->getWorldBox().size : Size();
    if (size.height <= 0 || size.width < kWider * size.height) return {1, 1};
    return {(size.width + 40) / kRing, (size.height + 14) / kRing};
}

} // namespace

bool GuideView::init() {
    if (!Layer::init()) return false;
    setModal(TouchPriority::Results);
    frame_ = add(this, Node::create(), {.at = adapterGetdScnVisibleOrigin()});
    frame_->setContentSize(adapterGetVisibleSize());
    return true;
}

void GuideView::onEnter() {
    window_ = CCWinForm::uppermost(); // from now on it is this view that lies uppermost
    Layer::onEnter();
}

// --- where it points

void GuideView::show(const ModelGuideItem& step) {
    constexpr float kArrival = 0.3f, kPatience = 4; // seconds, for what pops up and for an answer
    constexpr float kAgain = 0.5f;
    step_ = &step;
    isWaiting_ = step.getSpecial() != -1 && step.getTitle().empty();
    if (isWaiting_) {
        notify_.addObserver(LocalMessage::Tutor, this, &GuideView::cmd_handder);
        ask();
        schedule({this, &GuideView::ask}, kAgain); // the screen may have come just now
        scheduleOnce({this, &GuideView::giveUp}, kPatience);
    } else if (step.getType() == ModelGuideItem::Talk) {
        delay();
    } else {
        scheduleOnce({this, &GuideView::delay}, kArrival);
    }
}

void GuideView::ask() {
    const Question question = questionOf(step_->getSpecial());
    SFGameSimulator::sendLocal(LocalMessage::Tutor, question.order, question.target);
}

void GuideView::cmd_handder(SFActionEvent* event) {
    if (!isWaiting_ || json::integer(event->getArgument(0)) != TutorOrder::ItIsThere) return;
    showGuideView({event->getArgument(1).asFloat(), event->getArgument(2).asFloat()});
}

void GuideView::giveUp() {
    if (isWaiting_) GuideMgr::shared()->putAside(*step_);
}

void GuideView::delay() {
    const Point place = step_->getArrow(kingdom());
    const Node* const button = named(step_->getTitle());
    if (isNews(*step_) && isCovered(button)) { // it can wait until he is back
        const int event = step_->getTriggerEventId();
        removeFromParent();
        return GuideMgr::shared()->triggerGuideEvent(event);
    }
    showGuideView(button ? button->getWorldBox().centre()
                         : adapterPoint(place.x, place.y, Point9(step_->getAlignment())));
}

// --- how it looks

void GuideView::showGuideView(Point centre) {
    unscheduleAll();
    isWaiting_ = false;
    isBuilt_ = true;
    builtAt_ = clock::monotonic();
    touches().surprise(); // whoever taps fast has not read it
    centre_ = centre;
    radius_ = std::abs(step_->getRadius());
    createClipView();
    switch (step_->getType()) {
    case ModelGuideItem::Talk: addSpeaker(); break;
    case ModelGuideItem::Bubble: addBubble(); break;
    case ModelGuideItem::Finger: addFinger(); break;
    }
    addPicture();
}

void GuideView::addSpeaker() {
    constexpr float kHeight = 150, kPortrait = 300, kMargin = 24, kHint = 32;
    constexpr float kWide = 280; // so that her hair ends below the first armies' chances
    const bool isLeft = step_->getIsleft();
    const float width = frame_->getContentSize().width;
    add(frame_, panel("pop_bg2.png", {width, kHeight}), {.anchor = DownLeft});
    Speaker* const speaker = Speaker::create(isLeft ? "guide_people.png" : getPlayerPicture());
    if (!isLeft) speaker->turnRound();
    speaker->speak(step_->getContent());
    speaker->setScale(kWide / speaker->getContentSize().width);
    const Point9 corner = isLeft ? DownLeft : DownRight;
    const float aside = (kPortrait - kWide) / 2;
    add(frame_, speaker, {.at = {isLeft ? aside : -aside, 0}, .from = corner, .anchor = corner});
    add(frame_, namePlate(isLeft ? text("GuideView_Lin") : gameWorld()->getModelPlayerInfo()->getNickName()),
        {.at = {isLeft ? kPortrait / 2 : -kPortrait / 2, 24}, .from = corner, .anchor = Centre});

    const float left = isLeft ? kPortrait : kMargin + 12; // beside the rail
    add(frame_,
        label(step_->getContent(), {.size = "size3",
                                    .colour = "color1",
                                    .box = {width - kPortrait - 2 * kMargin, kHeight - kHint},
                                    .vertical = VerticalAlign::Middle}),
        {.at = {left, (kHeight - kHint) / 2}, .anchor = MiddleLeft, .tag = 10});
    // Beside the frame's corner, and high up: below it the castle has its buttons.
    const float right = isLeft ? kMargin + 18 : kPortrait;
    Node* const hint = // which never promises too much: until then a tap would come too early
        add(frame_, label("GuideView_ClickContinue", {.colour = "yellow_1"}),
            {.at = {-right, kHeight - kHint + 10}, .from = DownRight, .anchor = MiddleRight, .tag = 12});
    hint->setVisible(false);
    hint->runAction(act::sequence(act::wait(float(timing::kGlance)), act::show()));
    if (!isLeft) return;
    Sprite* const ball = add(frame_, picture("ball_0.png"), {.at = {kPortrait, kHeight}, .tag = 15});
    ball->runAction(act::loop(Animation::create("ball_%d.png", 0, 9, 0.1f)));
}

// Where there is room for it and it hides the fewest words, with its point towards the ring.
void GuideView::addBubble() {
    constexpr Size kGap{68, 40};   // leaves a button's word free, too
    constexpr float kFarther = 28; // also what stands below or above it: a price
    constexpr float kPush = 20;    // still stands beside the ring
    const int first = step_->getArrows(), count = int(std::ssize(kSides));
    if (first < 0 || first >= count) return;
    const Rect room({}, frame_->getContentSize());
    const std::vector<Rect> words = wordsOf(window_.get(), this);
    Node* best = nullptr;
    float fewest = 0;
    for (int i = 0; i < 2 * count; ++i) {
        const Side& side = kSides[(first + i) % count];
        const float high = kGap.height + (i < count ? 0 : kFarther);
        const Point at = centre_ - frame_->getPosition() +
                         (radius_ > 0 ? Point{side.way.x * kGap.width, side.way.y * high} : Point());
        Node* const bubble = add(frame_, bubbleOf(step_->getContent(), side),
                                 {.at = at, .anchor = side.anchor, .tag = 13, .z = 1});
        const Point way = wayInto(bubble->getBoundingBox(), room);
        if (way.length() <= kPush) bubble->setPosition(bubble->getPosition() + way);
        float hidden = hiddenBy(bubble->getWorldBox(), words);
        if (way.length() > kPush) hidden = 1e9f; // he reads only a part of it
        const bool isBetter = !best || hidden < fewest;
        if (Node* const worse = isBetter ? best : bubble) worse->removeFromParent();
        if (!isBetter) continue;
        best = bubble;
        fewest = hidden;
    }
}

void GuideView::addFinger() {
    const int side = sideOfFinger(step_->getArrows(), centre_, wordsOf(window_.get(), this));
    add(this, fingerOf(side), {.at = centre_, .anchor = Centre, .z = 1});
}

void GuideView::createClipView() {
    if (radius_ == 0) return;
    constexpr float kLarge = 100;
    constexpr Point kBesideWords{0.8f, 0.8f}; // below an army stands how often he would beat it
    const std::string pattern = radius_ > kLarge ? "circle_big_%d.png" : "circle_%d.png";
    frames().loadSheet("circle.plist");
    Node* const shape = add(this, Node::create(), {.at = centre_});
    const bool isButton = !step_->getTitle().empty();
    const Point wide = radius_ > kLarge ? Point{1, 1}
                       : isButton       ? shapeOfRing(named(step_->getTitle()))
                                        : kBesideWords;
    shape->setScale(wide.x, wide.y);
    Node* const spot = add(shape, Node::create(), {.anchor = Centre});
    spot->setContentSize({2 * radius_, 2 * radius_});
    giveName(spot, pointing::kPlace);
    ring_ = add(shape, picture(formatString(pattern, 0)), {.at = {-3, 9}, .anchor = Centre});
    ring_->runAction(act::loop(Animation::create(pattern, 0, 9, 0.15f)));
}

// Whoever taps elsewhere sees the ring close round the place.
void GuideView::showTheWay() {
    constexpr int kClosing = 1;
    constexpr float kWide = 5, kSeconds = 0.5f;
    if (!shownTheWayAt_) {
        shownTheWayAt_ = clock::monotonic();
        FlyWordView::showFlyWord("GuideView_Beside");
    }
    ring_->stopAction(kClosing);
    ring_->setScale(kWide);
    Action* const closing = act::scaleTo(kSeconds, 1);
    closing->setTag(kClosing);
    ring_->runAction(closing);
}

void GuideView::addPicture() {
    if (step_->getpid() < 0) return;
    constexpr float kBesideSpeaker = 70;
    Sprite* const shown =
        add(this, picture(formatString("pid_%d.webp", step_->getpid())),
            {.at = adapterGetScreenCenter() + Point{kBesideSpeaker, 0}, .anchor = Centre, .z = -1});
    shown->setScale(0.5f);
    shown->runAction(act::sequence(act::scaleTo(0.3f, 1.1f), act::wait(0.1f), act::scaleTo(0.2f, 1)));
}

// --- how it ends

bool GuideView::isBeside(const Touch* touch) const {
    return radius_ > 0 && (toLocal(touch) - centre_).length() > radius_ &&
           !isOnTarget(*step_, touch->getLocation());
}

// Of what has opened he can hear later. A lesson he leaves when he insists, after the way has been shown: it
// comes again.
bool GuideView::isLeftBy(const Touch* touch) const {
    const Node* const help = named("history"); // the map's question mark: whoever asks gets an answer
    const Node* const prize = named("target"); // it shines, too, while a reward waits there
    constexpr double kLook = 0.4;              // seconds; before that he taps twice without a look
    if (!isBuilt_) return isNews(*step_);
    const bool insists = shownTheWayAt_ > 0 && clock::monotonic() - shownTheWayAt_ > kLook;
    const bool isPrizeWon = gameWorld()->getModelMainTarget()->getTargetState() == Quest::Reached;
    const bool asks = (help && help->holds(touch)) || (isPrizeWon && prize && prize->holds(touch));
    return isBeside(touch) && (isNews(*step_) || insists || asks);
}

bool GuideView::isRead() const {
    constexpr double kGlance = 0.4; // seconds
    return isBuilt_ && clock::monotonic() - builtAt_ >= kGlance;
}

bool GuideView::canBeDragged(const Touch* touch) const {
    const Node* const thing = named(step_->getTitle());
    return isRead() && thing && !dynamic_cast<const MenuItem*>(thing) && thing->holds(touch);
}

// That finger does what it would have done without the step.
bool GuideView::ccTouchBegan(Touch* touch) {
    if (canBeDragged(touch)) {
        finger_ = touch;
        setVisible(false);
        schedule({this, &GuideView::watchFinger});
        touches().sendAgain(touch, TouchPhase::Began);
        return false;
    }
    if (!isLeftBy(touch)) return true;
    GuideMgr::shared()->putAside(*step_);
    touches().sendAgain(touch, TouchPhase::Began);
    return true;
}

void GuideView::ccTouchEnded(Touch* touch) {
    if (!isRead()) return;
    if (isBeside(touch)) return showTheWay();
    GuideMgr::shared()->closeGuide(*step_);
}

void GuideView::watchFinger() {
    constexpr float kAnswer = 1; // second
    if (touches().isTouched()) return;
    unschedule({this, &GuideView::watchFinger});
    if (!finger_->isDragged()) return GuideMgr::shared()->closeGuide(*step_);
    scheduleOnce({this, &GuideView::lookWhatCame}, kAnswer);
}

// Either he has done it himself, or he sees again what is meant.
void GuideView::lookWhatCame() {
    if (std::ranges::none_of(step_->getFunction(), guide::isPossible))
        return GuideMgr::shared()->goOnAfter(*step_);
    const Node* const thing = named(step_->getTitle());
    if (!thing) return GuideMgr::shared()->putAside(*step_);
    setPosition(thing->getWorldBox().centre() - centre_); // it may lie elsewhere now
    setVisible(true);
}

bool GuideView::keyBackClicked() {
    if (ring_ && !isNews(*step_)) showTheWay();
    return true;
}
