/*
 * Chooses which lesson of the tutorial comes, when it may appear and what follows it. Events that
 * find a lesson wait in waiting_; update looks through that queue about ten times a second, and
 * showNext opens the first entry against which whyNotNow has no objection. When a step is closed
 * it is noted as finished and its follower goes to the front of the queue. lesson_ names the
 * lesson under way, to which a failure is charged, while finished steps are kept by
 * GuideProgressMgr.
 */
#include "Classes/quests/GuideMgr.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/ArrowGuideView.h"
#include "Classes/quests/GuideActions.h"
#include "Classes/quests/GuideReward.h"
#include "Classes/quests/GuideView.h"
#include "Classes/quests/StoryMgr.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Named.h"
#include "engine/input/touches.h"
#include "engine/scene/director.h"
#include "engine/scene/scheduler.h"
#include "engine/system/clock.h"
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
    return scenes()->getCurrentScene();
}

// Nobody may miss what lies higher: a gift, a talk, a broken connection. A battle is no time for lessons.
bool isRoom() {
    // Stays false if nobody answers the hook.
    bool isFighting = false;
    hooks::FightMgr::isBusy(isFighting);
    if (!scene() || isFighting || touches().isCurtainDown() || touches().isTapping()) return false;
    if (attention::isOnTown) return false;
    const Node* window = touches().getUppermostWindow();
    if (!window) return true;
    while (window && window->getParent() != scene()) window = window->getParent();
    // Only a direct child of the scene can be compared with the order of the lessons, hence the
    // climb from the uppermost window. A window that hangs in no current scene leaves no room.
    return window && window->getZOrder() < SceneOrder::Lessons;
}

// Does the player see the button, and could he press it?
bool isThere(const std::string& name) {
    const Node* const thing = name.empty() ? nullptr : ui::named(name);
    const Node* const window = touches().getUppermostWindow();
    // A button behind the uppermost window doesn't count, even if it could be pressed otherwise.
    return canBePressed(thing) && !(window && thing->isBehind(window));
}

// What it speaks of has happened.
bool isOver(const ModelGuideItem& step) {
    if (step.getid_() == kPromotion && player()->getOfficeLevel() > 0) return true;
    // An until of 0 sets no limit; with 5 the step is over as soon as the game step is 5 or more.
    return step.getUntil() && GuideMgr::shared()->getGameStep() >= step.getUntil();
}

// Of what a new level has opened, without a button to press: it can wait.
bool isAside(const ModelGuideItem& lesson) {
    return lesson.getLevel() && lesson.getType() == ModelGuideItem::Talk && lesson.getFunction().empty();
}

const auto answered = hooks::GuideMgr::triggerGuideEvent.answer(
    [](int event) { GuideMgr::shared()->triggerGuideEvent(event); });
const auto answeredPointing =
    pointing::pointAt.answer([](const std::string& button) { GuideMgr::shared()->pointAt(button); });
const auto answeredStop =
    pointing::stopAt.answer([](const std::string& button) { GuideMgr::shared()->stopPointingAt(button); });
constexpr int kBackOnTheRoad = 1; // the event
// Only a question: findLesson puts nothing into the queue.
const auto answeredLesson = attention::hasLesson.answer([](bool& hasLesson) {
    hasLesson = GuideMgr::shared()->findLesson(kBackOnTheRoad) || StoryMgr::shared()->leadsToLesson();
});

} // namespace

void GuideMgr::initInstance() {
    scheduler().everyFrame({this, &GuideMgr::update});
    for (const ModelGuideItem& step : lessons()->getGuideData()) {
        if (step.getReply()) notify_.addObserver(ReplyId(step.getReply()), this, &GuideMgr::hear);
    }
}

int GuideMgr::getGameStep() const {
    // The larger of both counts: with 12 noted here and 10 in the player's data it is 12, so
    // progress noted here needn't wait for that data.
    return std::max<int>(gameStep_, player()->getGameStep());
}

GuideView* GuideMgr::getView() {
    return scene() ? scene()->getChildByTag<GuideView>(kView) : nullptr;
}

// --- which lesson

void GuideMgr::triggerGuideEvent(int event) {
    if (!findLesson(event)) return logWhyNone(event);
    // The event is queued rather than its lesson, which is looked up anew at each check and may
    // have become pointless by then. An event that already waits isn't queued twice.
    if (std::ranges::find(waiting_, event, &Waiting::event) == waiting_.end())
        waiting_.push_back({.event = event});
}

// For whoever has written the lesson.
void GuideMgr::logWhyNone(int event) const {
    for (const ModelGuideItem* const lesson : lessons()->getStartedBy(event)) {
        const bool isOwn = event == lesson->getTriggerEventId();
        if (isOwn && !isFinished(lesson->getid_()))
            log("no lesson %d: %s", lesson->getid_(), whyNot(*lesson, event));
    }
}

// Level 44 still gets lessons, 45 doesn't. If several lessons fit, the first in the order of
// getStartedBy wins.
const ModelGuideItem* GuideMgr::findLesson(int event) const {
    constexpr int kLastLevel = 44;
    if (gameWorld()->getModelPlayerInfo()->getLevel() > kLastLevel) return nullptr;
    for (const ModelGuideItem* const lesson : lessons()->getStartedBy(event)) {
        if (!whyNot(*lesson, event)) return lesson;
    }
    return nullptr;
}

// Why a lesson doesn't begin with this event, which is its own or the one with which it comes again.
const char* GuideMgr::whyNot(const ModelGuideItem& lesson, int event) const {
    constexpr int kStaleAfter = 2; // levels
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const std::vector<int>& way = lesson.getLeadsTo();
    if (getGameStep() < lesson.getGameStep()) return "he hasn't come so far";
    if (isOver(lesson)) return "what it speaks of has happened";
    if (failed_.contains(lesson.getid_())) return "it couldn't go on, or he doesn't want it";
    if (!way.empty() && isFinished(way.back())) return "he has found the way himself";

    // It comes for the first time if it has an unfinished step and is begun by its own event.
    // Anything else must pass the stricter rules for coming again.
    const bool isOpen = firstOpen(lesson), isFirst = isOpen && event == lesson.getTriggerEventId();
    if (!isFirst) { // then only again
        const int since = player->getLevel() - lesson.getLevel();
        const bool hasGoal = !way.empty() || lesson.getUntil() > 0;
        if (event != lesson.getAgainEventId()) return "he has heard it";
        if (shown_.contains(lesson.getid_())) return "he has heard it in this run of the game";
        if (lesson.getAfter() && !isBehindHim(lesson.getAfter())) return "another one comes before it";
        // A lesson of level 10 may come again at levels 10 to 12; at 9 the difference is -1 and at
        // 13 it is 3, and both are refused.
        if (lesson.getLevel() && (since < 0 || since > kStaleAfter)) return "it belongs to another level";
        // Once all has been heard, only a lesson without a level that leads somewhere or has an
        // until may return.
        if (!isOpen && (lesson.getLevel() || !hasGoal)) return "he has heard it";
        if (!isOpen && isAllFinished()) return "he knows the game";
    }
    return isPossible(lesson) ? nullptr : "its buttons would do nothing";
}

// With all that is still to come of it, and all that windows begin on the way to where it leads.
bool GuideMgr::isPossible(const ModelGuideItem& lesson) const {
    // Starts from the step at which the lesson would resume, so buttons of steps already passed
    // can't rule it out.
    ModelGuide::Steps steps = lessons()->getSteps(resume(lesson));
    for (const int id : lesson.getLeadsTo()) steps.push_back(&lessons()->getGuideData().get(id));
    return std::ranges::all_of(steps, [](const ModelGuideItem* step) {
        return std::ranges::all_of(step->getFunction(), guide::isPossible);
    });
}

// He has heard it, doesn't want to, or knows it already.
bool GuideMgr::isBehindHim(int id) const {
    const ModelGuideItem* const lesson = find(id);
    // An unknown id counts as behind him, or the lesson that refers to it could never come again.
    // Only this one lesson is looked at, not what should come before it in turn.
    return !lesson || isFinished(id) || aside_.contains(id) || !isPossible(*lesson);
}

const ModelGuideItem* GuideMgr::firstOpen(const ModelGuideItem& lesson) const {
    for (const ModelGuideItem* const step : lessons()->getSteps(lesson)) {
        // Arrows don't keep a lesson open: if the talk is finished and just an arrow is left, the
        // result is null.
        const bool isOptional = step->getType() == ModelGuideItem::Arrow;
        if (!isOptional && !isFinished(step->getid_())) return step;
    }
    return nullptr;
}

// A lesson that was left begins anew, but for what can be said or shown as it is.
const ModelGuideItem& GuideMgr::resume(const ModelGuideItem& lesson) const {
    const ModelGuideItem* const step = firstOpen(lesson);
    // A step that needs a reply can't be taken up alone, since the reply belongs to the step
    // before it. With nothing open the lesson starts from its beginning.
    if (!step || step->getReply()) return lesson;
    // A step with a button stands alone only while that button can be seen, so the answer may
    // change from one check to the next.
    const bool standsAlone =
        step->getTitle().empty() ? step->getType() == ModelGuideItem::Talk : isThere(step->getTitle());
    return standsAlone ? *step : lesson;
}

// --- when

const ModelGuideItem* GuideMgr::lessonOf(const Waiting& waiting) const {
    // Entries made by follow carry their step in next; those of an event have none and are
    // resolved here.
    return waiting.next ? waiting.next : findLesson(waiting.event);
}

const ModelGuideItem& GuideMgr::stepOf(const Waiting& waiting, const ModelGuideItem& lesson) const {
    return waiting.next ? lesson : resume(lesson);
}

void GuideMgr::update(float dt) {
    constexpr float kGlance = 0.1f;
    const bool isPointing = scene() && scene()->getChildByTag(kArrow),
               isTaught = getView() || std::ranges::any_of(waiting_, &Waiting::next);
    // The second value is true only for a finger that no lesson needs.
    attention::setOnLesson(isTaught || isPointing, !isTaught && isPointing);
    if (waiting_.empty()) return;
    // Time runs for each entry in every frame, also while another lesson is on the screen.
    for (Waiting& waiting : waiting_) waiting.time += dt;
    time_ += dt;
    if (time_ < kGlance) return;
    time_ = 0;
    showNext();
}

// The first one whose time has come.
void GuideMgr::showNext() {
    // Without room the queue is still walked through, so that entries which have become pointless
    // are dropped.
    const bool isFree = !getView() && isRoom();
    for (auto waiting = waiting_.begin(); waiting != waiting_.end();) {
        const auto [why, passes] = whyNotNow(*waiting);
        // A hindrance that doesn't pass drops the entry, one that passes leaves it for the next
        // check. If a following step is dropped, the whole lesson counts as failed and whyNot
        // refuses it from then on.
        if (why && !passes) {
            log("no lesson with event %d: %s", waiting->event, why);
            if (waiting->next) failed_.insert(lesson_);
            waiting = waiting_.erase(waiting);
        } else if (why || !isFree) {
            ++waiting;
        } else {
            const ModelGuideItem& lesson = *lessonOf(*waiting);
            const ModelGuideItem& step = stepOf(*waiting, lesson);
            // Set only when a lesson begins, so its later steps are charged to the same one.
            if (!waiting->next) shown_.insert(lesson_ = lesson.getid_());
            waiting_.erase(waiting);
            // Leaves the loop at once: the iterator is gone with the erased entry, and opening a
            // step may change the queue.
            return open(step);
        }
    }
}

// A lesson may begin only on its screen, one that comes again anywhere. The button at which a step points
// must be there; for a lesson without a screen that may take until he comes home.
GuideMgr::Hindrance GuideMgr::whyNotNow(Waiting& waiting) const {
    constexpr float kLongestAnswer = 60, kSettled = 0.3f, kPatience = 10, kBreath = 120; // seconds
    // The time runs from queueing and isn't reset by the reply: a yes after 4 seconds leaves 6 of
    // the 10 seconds of patience for the button.
    if (waiting.reply) return {"the server hasn't said yes", waiting.time < kLongestAnswer};
    if (!GuideProgressMgr::shared()->isKnown()) return {"nobody knows what he has heard", true};
    const ModelGuideItem* const lesson = lessonOf(waiting);
    if (!lesson) return {"it has become pointless"};
    const ModelGuideItem& step = stepOf(waiting, *lesson);
    // Only following steps need this test here; for a lesson from an event findLesson has just
    // made it.
    if (waiting.next && !std::ranges::all_of(step.getFunction(), guide::isPossible))
        return {"he has done it meanwhile, or can't pay for it any more"};
    const bool isTargetSeen = isThere(step.getTitle());
    const bool isBound = !waiting.next && waiting.event == lesson->getTriggerEventId();
    const std::string screen = isBound ? lesson->getScreen() : "";

    if (!waiting.next) {
        if (isAside(*lesson) &&
            (clock::monotonic() - lastLessonAt_ < kBreath || !scenes()->isAt("castleScene")))
            return {"he has just had a lesson, or isn't at home", true};
        Node* const window = touches().getUppermostWindow();
        if (screen == kWindow && !waiting.window && dynamic_cast<DialogueView*>(window))
            return {"somebody stands before its window", true};
        // Noted once, at the first look without a dialogue in front. That there was no window is
        // noted too, and a lesson bound to one is then dropped.
        if (!waiting.window) waiting.window = window;
        if (screen == kWindow) {
            if (!*waiting.window || !(*waiting.window)->isShown()) return {"its window has closed"};
        } else {
            if (!screen.empty() && !scenes()->isAt(screen)) return {"he has left its screen"};
            // An open window is no hindrance if the step's button can be seen in front of it.
            if (window && !isTargetSeen) return {"a window is open", true};
        }
        if (waiting.time < kSettled) return {"windows pop up", true};
    }
    if (step.getTitle().empty() || isTargetSeen) return {};
    // hasAsked is tested last, so it is set only at home, and the hall is asked for once and not
    // at every check.
    if (step.getid_() == kPromotion && scenes()->isAt("castleScene") &&
        !std::exchange(waiting.hasAsked, true))
        SFGameSimulator::sendLocal(LocalMessage::OpenLevyHall, int(buildings::Hall));
    // A lesson bound to no screen waits for its button without limit; others, and following steps,
    // give up after 10 seconds.
    const bool isPatient = !waiting.next && screen.empty();
    return {"its button isn't there", isPatient || waiting.time < kPatience};
}

// --- a step

void GuideMgr::open(const ModelGuideItem& step) {
    log("guideId:%d, guideContent:%s，gameStep:%d", step.getid_(), step.getContent().c_str(),
        step.getGameStep());
    const auto show = [](auto* view, const ModelGuideItem& shown, int tag) {
        // Removing the old view first keeps at most one for each tag.
        scene()->removeChildByTag(tag);
        scene()->addChild(view, SceneOrder::Lessons, tag);
        view->show(shown);
    };
    if (step.getType() == ModelGuideItem::Arrow) return show(ArrowGuideView::create(), step, kArrow);
    // The brother is a second step, shown as an arrow together with this one.
    if (const ModelGuideItem* const brother = find(step.getBrotherId()))
        show(ArrowGuideView::create(), *brother, kArrow);
    show(GuideView::create(), step, kView);
}

void GuideMgr::closeGuide(const ModelGuideItem& step) {
    lastLessonAt_ = clock::monotonic();
    // A demonstration has only begun here. Its id is kept until endDemonstration finishes the
    // step.
    if (std::ranges::any_of(step.getFunction(), guide::isDemonstration))
        demonstrated_ = step.getid_();
    else
        finish(step);
    // The view must be gone before follow, which can't open the next step while getView finds one.
    // The actions come before it too, so the next step is judged by what they have changed.
    for (const int tag : {kView, kArrow}) scene()->removeChildByTag(tag);
    for (const int action : step.getFunction()) guide::perform(action);
    guide::openReward(step);
    follow(step);
}

void GuideMgr::goOnAfter(const ModelGuideItem& step) {
    finish(step);
    scene()->removeChildByTag(kView);
    // The reply is already here, so the next step must not wait for it again. Unlike closeGuide
    // this performs no action and leaves the arrow.
    follow(step, true);
}

void GuideMgr::endDemonstration() {
    // The id is taken out as it is read, so one demonstration finishes one step.
    if (const ModelGuideItem* const step = find(std::exchange(demonstrated_, 0))) finish(*step);
}

void GuideMgr::closeArrowGuide(const ModelGuideItem& step) {
    finish(step);
    scene()->removeChildByTag(kArrow);
    follow(step);
}

void GuideMgr::pointAt(const std::string& button) {
    constexpr int kKnowsTheWay = 20; // from this level on
    if (getView() || !scene() || gameWorld()->getModelPlayerInfo()->getLevel() >= kKnowsTheWay) return;
    std::erase_if(waiting_, [this](const Waiting& waiting) { // it comes again with its window
        const ModelGuideItem* const lesson = waiting.next ? nullptr : findLesson(waiting.event);
        return lesson && lesson->getScreen() == kWindow;
    });
    scene()->removeChildByTag(kArrow);
    ArrowGuideView* const finger = ArrowGuideView::create();
    scene()->addChild(finger, SceneOrder::Lessons, kArrow);
    finger->show(button);
}

void GuideMgr::stopPointingAt(const std::string& button) {
    Node* const finger = scene() ? scene()->getChildByTag(kArrow) : nullptr;
    const auto* const arrow = dynamic_cast<const ArrowGuideView*>(finger);
    // A finger that doesn't point at this button alone stays, as does anything else under the tag.
    if (arrow && arrow->isOnlyAt(button)) finger->removeFromParent();
}

void GuideMgr::putAside(const ModelGuideItem& step) {
    lastLessonAt_ = clock::monotonic();
    scene()->removeChildByTag(kView);
    // The first refusal only puts the lesson aside, which also lets those that come after it
    // begin; the second one makes whyNot refuse it.
    if (!aside_.insert(lesson_).second) failed_.insert(lesson_);
    // Entries that would open the same step go as well, or it would be back at the next check.
    std::erase_if(waiting_, [&](const Waiting& waiting) {
        const ModelGuideItem* const lesson = lessonOf(waiting);
        return lesson && (lesson == &step || &resume(*lesson) == &step);
    });
}

void GuideMgr::follow(const ModelGuideItem& step, bool isAnswered) {
    const ModelGuideItem* const next = find(step.getFollowGuidId());
    if (!next || isOver(*next)) return;
    // Goes to the front, so a lesson under way is continued before another begins. showNext then
    // saves the wait for the next check.
    waiting_.push_front({.next = next, .reply = isAnswered ? 0 : next->getReply()});
    showNext();
}

void GuideMgr::hear(SFActionEvent* event) {
    const auto isOnThis = [=](const Waiting& waiting) {
        return ReplyId(waiting.reply) == event->getSourceMsgId();
    };
    if (event->getStatus() != 0) {
        // A refusal by the server ends the lesson, but only if a step was waiting for this very
        // reply.
        if (std::erase_if(waiting_, isOnThis)) failed_.insert(lesson_);
        return;
    }
    for (Waiting& waiting : waiting_) {
        // With 0 the entry no longer waits for the server; the next check decides whether it can
        // open.
        if (isOnThis(waiting)) waiting.reply = 0;
    }
}
