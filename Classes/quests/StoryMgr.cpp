/*
 * Keeps the talks from story.json by army and decides when each part is heard. An attack moves its
 * army from challenged_ to accepted_ once the server agrees; the battle scene then takes it from
 * there and plays the opening lines. Armies beaten in a campaign battle wait in beaten_ until the
 * map appears and gives them their last word. All talks run through one StoryView, which queues
 * what is added while it is open.
 */
#include "Classes/quests/StoryMgr.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/GuideMgr.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"
#include "rules/battle/FightDuel.h"

#include <algorithm>

using namespace engine;

namespace {

// These answers ask for the shared manager only when a hook is called, not while the globals are
// being set up.
const auto answeredDefeat = hooks::StoryMgr::defeated.answer(
    [](int army, const std::string& scene) { StoryMgr::shared()->defeated(army, scene); });
const auto answeredBattle = hooks::StoryMgr::sceneFightView.answer(
    [](const FightDuel& battle) { StoryMgr::shared()->sceneFightView(battle); });
const auto answeredMap = hooks::StoryMgr::sceneWarpath.answer([] { StoryMgr::shared()->sceneWarpath(); });

// The same key, such as "defeated 1009", finds the talk in story.json and marks it as heard in the
// progress.
std::string keyOf(int army) {
    return formatString("defeated %d", army);
}

// The tutorial leads to the tavern, where somebody of this battle waits.
int lessonAfter(int army) {
    constexpr int kRiderRescued = 1009;
    // 0 means that no lesson follows; both callers test for it.
    return army == kRiderRescued ? lesson::RiderMet : army == campaign::kLastRebel ? lesson::PhysicianMet : 0;
}

// Who has had the last word wants to serve the player.
void welcome(int army) {
    if (army == campaign::kFirstBand) ActiveOption::openOver("FirstComradeView", SceneOrder::Lessons);
    if (const int lesson = lessonAfter(army)) hooks::GuideMgr::triggerGuideEvent(lesson);
}

} // namespace

StoryMgr::StoryMgr() {
    const Json::Value stories = FileHelper::loadJson("story.json");
    // If the file holds no object, the map stays empty and no army speaks.
    if (stories.isObject()) {
        for (const std::string& key : stories.getMemberNames()) {
            for (const std::string& line : json::list<std::string>(stories[key]))
                stories_[key].emplace_back(line);
        }
    }
    notify_.addObserver(messages.attackArmy, this, &StoryMgr::receiveChallenge);
    hooks::FightView::skipped.observe({this, &StoryMgr::skip});
}

// Hands out a copy, so sceneFightView() can drop the last line without harming the stored talk.
StoryMgr::Story StoryMgr::getStory(int army) const {
    const auto story = stories_.find(keyOf(army));
    return story == stories_.end() ? Story() : story->second;
}

void StoryMgr::defeated(int army, const std::string& scene) {
    // The scene tells how far the fight has come: "fightView" only notes the challenge, "Warpath"
    // keeps the army for the map, and with another scene the whole talk is shown at once.
    if (scene == "fightView")
        challenged_ = army;
    else if (scene == "Warpath")
        beaten_.push_back(army);
    else
        showConversation(getStory(army));
}

void StoryMgr::receiveChallenge(SFActionEvent* event) {
    using enum answers::AttackArmy;
    const auto answer = event->getAnswer(messages.attackArmy);
    if (answer == HasGaps) return; // it asks, and may be told to march all the same
    // With gaps the challenge stays for the second answer. Any other answer clears it, and only
    // Done passes it on: 1009 moves from challenged_ to accepted_.
    const int army = std::exchange(challenged_, 0);
    if (answer == Done) accepted_ = army;
}

// Whoever skips the battle skips its talk: by the next one they have met.
void StoryMgr::skip() {
    const std::string talk = keyOf(std::exchange(accepted_, 0));
    GuideProgressMgr* const progress = GuideProgressMgr::shared();
    if (stories_.contains(talk) && !progress->getIsFinish(talk, GuideProgressMgr::Talk))
        progress->setFinish(talk, GuideProgressMgr::Talk);
}

// All but the last word, unless there is only one.
void StoryMgr::sceneFightView(const FightDuel& battle) {
    // Other battles leave accepted_ as it is, so the talk still waits for the player's own one.
    if (battle.type != FightDuel::Campaign ||
        battle.armies[0].name != gameWorld()->getModelPlayerInfo()->getNickName())
        return;
    const int army = std::exchange(accepted_, 0);
    Story story = getStory(army);
    GuideProgressMgr* const progress = GuideProgressMgr::shared();
    if (story.empty() || progress->getIsFinish(keyOf(army), GuideProgressMgr::Talk)) return;
    progress->setFinish(keyOf(army), GuideProgressMgr::Talk);
    hooks::FightView::hold();
    // Of three lines two are said here and the third on the map; a single line is said in both
    // places.
    if (story.size() > 1) story.pop_back();
    showConversation(story);
}

bool StoryMgr::leadsToLesson() const {
    return std::ranges::any_of(beaten_, [](int army) {
        const int lesson = lessonAfter(army);
        return lesson && GuideMgr::shared()->findLesson(lesson);
    });
}

void StoryMgr::sceneWarpath() {
    // The list is emptied before anybody speaks, so a second call does not repeat the words.
    for (const int army : std::exchange(beaten_, {})) {
        const Story story = getStory(army);
        if (story.empty()) continue;
        StoryLine last = story.back();
        last.place = StoryLine::Closing;
        // The welcome is handed over as what follows the talk, so it waits until the view has
        // ended. An army without a talk gets none.
        showConversation({last}, [army] { welcome(army); });
    }
}

// One after the other, also when several have something to say.
void StoryMgr::showConversation(const Story& story, const std::function<void()>& next) {
    if (story.empty()) return;
    // The view may still exist after it has left the scene; then it is of no use and a new one is
    // made.
    if (!view_ || !view_->getParent()) {
        Node* const scene = scenes()->getCurrentScene();
        StoryView* const view = StoryView::create();
        // Puts the view's origin on that of the screen, wherever the scene itself stands.
        view->setPosition(scene->toLocal(Point()));
        scene->addChild(view, SceneOrder::Talks);
        view_ = view;
    }
    view_->tell(story, next);
}
