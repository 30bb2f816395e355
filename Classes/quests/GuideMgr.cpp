#include "Classes/quests/GuideMgr.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/ArrowGuideView.h"
#include "Classes/quests/GuideActions.h"
#include "Classes/quests/GuideReward.h"
#include "Classes/quests/GuideView.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Named.h"
#include "engine/scene/director.h"
#include "engine/scene/menu.h"
#include "engine/scene/scheduler.h"
#include "engine/system/log.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kWindow[] = "window";
constexpr int kPromotion = 200123; // its button is in the main hall

const ModelGuide* lessons() {
    return gameWorld()->getModelGuide();
}

const ModelGuideItem* find(int id) {
    return lessons()->getGuideData().find(id);
}

bool isFinished(int id) {
    return GuideProgressMgr::shared()->getIsFinish(convertToString(id), GuideProgressMgr::Step);
}

void finish(const ModelGuideItem& step) {
    if (!isFinished(step.getid_()))
        GuideProgressMgr::shared()->setFinish(convertToString(step.getid_()), GuideProgressMgr::Step);
}

// Somebody who knows the game, or has told the server so.
bool isAllFinished() {
    return std::ranges::all_of(lessons()->getGuideData(),
                               [](const ModelGuideItem& step) { return isFinished(step.getid_()); });
}

SFGameScene* scene() {
    return SFGameSimulator::shared()->getSceneMgr()->getCurrentScene();
}

// Nobody may miss what lies higher: a gift, a talk, a broken connection. A battle is no time for lessons.
bool isRoom() {
    bool isFighting = false;
    hooks::FightMgr::isBusy(isFighting);
    if (!scene() || isFighting || touches().isCurtainDown() || touches().isTapping()) return false;
    const Node* window = touches().getUppermostWindow();
    if (!window) return true;
    while (window && window->getParent() != scene()) window = window->getParent();
    return window && window->getZOrder() < GuideMgr::kOver;
}

// Does the player see the button, and could he press it?
bool isThere(const std::string& name) {
    const Node* const thing = name.empty() ? nullptr : ui::named(name);
    const Node* const window = touches().getUppermostWindow();
    const auto* const button = dynamic_cast<const MenuItem*>(thing);
    return thing && !(window && thing->isBehind(window)) && (!button || button->isEnabled());
}

// What it speaks of has happened.
bool isOver(const ModelGuideItem& step) {
    return step.getUntil() && gameWorld()->getModelPlayerInfo()->getGameStep() >= step.getUntil();
}

// Where the lesson may begin with this event; "" for anywhere.
const std::string& screenOf(const ModelGuideItem& lesson, int event) {
    static const std::string kAnywhere;
    return event == lesson.getTriggerEventId() ? lesson.getScreen() : kAnywhere;
}

const auto answered = hooks::GuideMgr::triggerGuideEvent.answer([](int event) {
    if (GuideProgressMgr::shared()->isKnown()) GuideMgr::shared()->triggerGuideEvent(event);
});

} // namespace

void GuideMgr::initInstance() {
    scheduler().everyFrame({this, &GuideMgr::update});
    for (const ModelGuideItem& step : lessons()->getGuideData()) {
        if (step.getReply()) notify_.addObserver(ReplyId(step.getReply()), this, &GuideMgr::hear);
    }
}

GuideView* GuideMgr::getView() {
    return scene() ? scene()->getChildByTag<GuideView>(kView) : nullptr;
}

// --- which lesson

void GuideMgr::triggerGuideEvent(int event) {
    if (!findLesson(event)) return;
    if (std::ranges::find(waiting_, event, &Waiting::event) == waiting_.end())
        waiting_.push_back({.event = event});
}

const ModelGuideItem* GuideMgr::findLesson(int event) const {
    constexpr int kLastLevel = 44;
    const ModelGuide::Steps& steps = lessons()->getStartedBy(event);
    if (steps.empty() || gameWorld()->getModelPlayerInfo()->getLevel() > kLastLevel) return nullptr;
    const auto due =
        std::ranges::find_if(steps, [&](const ModelGuideItem* lesson) { return isDue(*lesson, event); });
    return due == steps.end() ? nullptr : *due;
}

// By its own event, or by the one with which it comes again.
bool GuideMgr::isDue(const ModelGuideItem& lesson, int event) const {
    if (gameWorld()->getModelPlayerInfo()->getGameStep() < lesson.getGameStep() || isOver(lesson))
        return false;
    if (failed_.contains(lesson.getid_())) return false;
    if (lesson.getLeadsTo() && isFinished(lesson.getLeadsTo())) return false; // he has found the way himself
    const bool isOpen = firstOpen(lesson), isFirst = isOpen && event == lesson.getTriggerEventId();
    return (isFirst || comesAgain(lesson, event, isOpen)) && isPossible(lesson);
}

bool GuideMgr::comesAgain(const ModelGuideItem& lesson, int event, bool isOpen) const {
    constexpr int kStaleAfter = 2; // levels
    if (event != lesson.getAgainEventId() || shown_.contains(lesson.getid_())) return false;
    if (lesson.getAfter() && !isBehindHim(lesson.getAfter())) return false;
    const int since = gameWorld()->getModelPlayerInfo()->getLevel() - lesson.getLevel();
    if (lesson.getLevel() && (since < 0 || since > kStaleAfter)) return false;
    if (isOpen) return true;
    if (lesson.getLevel()) return false; // he has heard it
    return (lesson.getLeadsTo() || lesson.getUntil() > 0) && !isAllFinished();
}

// With all that is still to come of it, and all that windows begin on the way to where it leads.
bool GuideMgr::isPossible(const ModelGuideItem& lesson) const {
    const auto makesSense = [](const ModelGuideItem& step) {
        return std::ranges::all_of(step.getFunction(), guide::isPossible);
    };
    const ModelGuideItem* step = &resume(lesson);
    const int first = step->getid_(), last = lesson.getLeadsTo();
    for (size_t i = 0; step && i < lessons()->getGuideData().size(); ++i) {
        if (!makesSense(*step)) return false;
        step = find(step->getFollowGuidId());
    }
    return std::ranges::all_of(lessons()->getGuideData(), [&](const ModelGuideItem& other) {
        return other.getid_() < first || other.getid_() > last || makesSense(other);
    });
}

// He has heard it, doesn't want to, or knows it already.
bool GuideMgr::isBehindHim(int id) const {
    const ModelGuideItem* const lesson = find(id);
    return !lesson || isFinished(id) || aside_.contains(id) || !isPossible(*lesson);
}

const ModelGuideItem* GuideMgr::firstOpen(const ModelGuideItem& lesson) const {
    const ModelGuideItem* step = &lesson;
    for (size_t i = 0; step && i < lessons()->getGuideData().size(); ++i) { // a table may go in circles
        const bool isOptional = step->getType() == ModelGuideItem::Arrow;
        if (!isOptional && !isFinished(step->getid_())) return step;
        step = find(step->getFollowGuidId());
    }
    return nullptr;
}

// A lesson that was left begins anew, but for what can be said or shown as it is.
const ModelGuideItem& GuideMgr::resume(const ModelGuideItem& lesson) const {
    const ModelGuideItem* const step = firstOpen(lesson);
    if (!step || step->getReply()) return lesson;
    const bool standsAlone =
        step->getTitle().empty() ? step->getType() == ModelGuideItem::Talk : isThere(step->getTitle());
    return standsAlone ? *step : lesson;
}

// --- when

const ModelGuideItem* GuideMgr::lessonOf(const Waiting& waiting) const {
    return waiting.next ? waiting.next : findLesson(waiting.event);
}

const ModelGuideItem& GuideMgr::stepOf(const Waiting& waiting, const ModelGuideItem& lesson) const {
    return waiting.next ? lesson : resume(lesson);
}

void GuideMgr::update(float dt) {
    constexpr float kGlance = 0.1f;
    if (waiting_.empty()) return;
    for (Waiting& waiting : waiting_) waiting.time += dt;
    time_ += dt;
    if (time_ < kGlance) return;
    time_ = 0;
    showNext();
}

// The first one whose time has come.
void GuideMgr::showNext() {
    const bool isFree = !getView() && isRoom();
    for (auto waiting = waiting_.begin(); waiting != waiting_.end();) {
        const Fate fate = judge(*waiting);
        if (fate == Fate::Goes) {
            if (waiting->next) failed_.insert(lesson_);
            waiting = waiting_.erase(waiting);
        } else if (fate == Fate::Waits || !isFree) {
            ++waiting;
        } else {
            const ModelGuideItem& lesson = *lessonOf(*waiting);
            const ModelGuideItem& step = stepOf(*waiting, lesson);
            if (!waiting->next) shown_.insert(lesson_ = lesson.getid_());
            waiting_.erase(waiting);
            return open(step);
        }
    }
}

GuideMgr::Fate GuideMgr::judge(Waiting& waiting) const {
    constexpr float kLongestAnswer = 60; // seconds
    if (waiting.reply) return waiting.time < kLongestAnswer ? Fate::Waits : Fate::Goes;
    const ModelGuideItem* const lesson = lessonOf(waiting);
    if (!lesson) return Fate::Goes;
    const ModelGuideItem& step = stepOf(waiting, *lesson);
    if (!waiting.next) {
        const Fate fate = judgePlace(waiting, *lesson, isThere(step.getTitle()));
        if (fate != Fate::Opens) return fate;
    }
    return judgeTarget(waiting, *lesson, step);
}

// Is he where a lesson may begin? One that comes again may do so anywhere.
GuideMgr::Fate GuideMgr::judgePlace(Waiting& waiting, const ModelGuideItem& lesson, bool isTargetSeen) const {
    constexpr float kSettled = 0.3f; // seconds: windows pop up
    Node* const window = touches().getUppermostWindow();
    if (!std::exchange(waiting.isPlaced, true)) waiting.window = window;
    const std::string& screen = screenOf(lesson, waiting.event);
    if (screen == kWindow) {
        if (!waiting.window || !waiting.window->isShown()) return Fate::Goes;
    } else {
        if (!screen.empty() && (!scene() || scene()->getContext() != screen)) return Fate::Goes;
        if (window && !isTargetSeen) return Fate::Waits;
    }
    return waiting.time < kSettled ? Fate::Waits : Fate::Opens;
}

// Is the button there at which the step points? Where no screen is named it may take until he comes home.
GuideMgr::Fate GuideMgr::judgeTarget(Waiting& waiting, const ModelGuideItem& lesson,
                                     const ModelGuideItem& step) const {
    constexpr float kPatience = 10; // seconds
    if (step.getTitle().empty() || isThere(step.getTitle())) return Fate::Opens;
    const bool isInCastle = scene() && scene()->getContext() == "castleScene";
    if (step.getid_() == kPromotion && isInCastle && !std::exchange(waiting.hasAsked, true))
        SFGameSimulator::sendLocal(LocalMessage::OpenLevyHall, int(ModelMainCastle::Hall));
    const bool isPatient = !waiting.next && screenOf(lesson, waiting.event).empty();
    return isPatient || waiting.time < kPatience ? Fate::Waits : Fate::Goes;
}

// --- a step

void GuideMgr::open(const ModelGuideItem& step) {
    log("guideId:%d, guideContent:%s，gameStep:%d", step.getid_(), step.getContent().c_str(),
        step.getGameStep());
    const auto show = [](auto* view, const ModelGuideItem& shown, int tag) {
        scene()->removeChildByTag(tag);
        scene()->addChild(view, kOver, tag);
        view->show(shown);
    };
    if (step.getType() == ModelGuideItem::Arrow) return show(ArrowGuideView::create(), step, kArrow);
    if (const ModelGuideItem* const brother = find(step.getBrotherId()))
        show(ArrowGuideView::create(), *brother, kArrow);
    show(GuideView::create(), step, kView);
}

void GuideMgr::closeGuide(const ModelGuideItem& step) {
    if (std::ranges::any_of(step.getFunction(), guide::isDemonstration))
        demonstrated_ = step.getid_();
    else
        finish(step);
    for (const int tag : {kView, kArrow}) scene()->removeChildByTag(tag);
    for (const int action : step.getFunction()) guide::perform(action);
    guide::openReward(step);
    follow(step);
}

void GuideMgr::endDemonstration() {
    if (const ModelGuideItem* const step = find(std::exchange(demonstrated_, 0))) finish(*step);
}

void GuideMgr::closeArrowGuide(const ModelGuideItem& step) {
    finish(step);
    scene()->removeChildByTag(kArrow);
    follow(step);
}

void GuideMgr::putAside(const ModelGuideItem& step) {
    scene()->removeChildByTag(kView);
    if (!aside_.insert(lesson_).second) failed_.insert(lesson_);
    std::erase_if(waiting_, [&](const Waiting& waiting) {
        const ModelGuideItem* const lesson = lessonOf(waiting);
        return lesson && (lesson == &step || &resume(*lesson) == &step);
    });
}

void GuideMgr::follow(const ModelGuideItem& step) {
    const ModelGuideItem* const next = find(step.getFollowGuidId());
    if (!next || isOver(*next)) return;
    waiting_.push_front({.next = next, .reply = next->getReply()});
    showNext();
}

void GuideMgr::hear(SFActionEvent* event) {
    const auto isOnThis = [=](const Waiting& waiting) {
        return ReplyId(waiting.reply) == event->getSourceMsgId();
    };
    if (event->getStatus() != 0) {
        if (std::erase_if(waiting_, isOnThis)) failed_.insert(lesson_);
        return;
    }
    for (Waiting& waiting : waiting_) {
        if (isOnThis(waiting)) waiting.reply = 0;
    }
}
