/*
 * Runs what follows a battle in a fixed order: local messages, then the advice, then lessons and
 * story. Advice that is still being searched goes to AdviceSearch, whatever the kind of battle;
 * finished advice is told at once, but not for the campaign.
 */
#include "Classes/battle/AfterBattle.h"

#include "Classes/advice/AdviceSearch.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"

namespace {

void teach() {
    constexpr int kFourBandsBeaten = 260;
    if (scenes()->isAt("battleScene")) hooks::GuideMgr::triggerGuideEvent(lesson::CampaignShown);

    // The step is compared first, so isFirst is asked at this step alone.
    if (player()->getGameStep() == kFourBandsBeaten && player()->isFirst("GUIDE_AFTER_BATTLE"))
        hooks::GuideMgr::triggerGuideEvent(lesson::FourBandsBeaten);
}

// Once the first of thirty armies on the second map is beaten. The map has fewer by now, so it isn't taught.
void teachFirstMap() {
    constexpr size_t kArmies = 30;
    ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    const int map = campaign->getRivalMap();
    const ModelWarpathMapRaw& row = campaign->getWarpathRaw(map);
    // With 30 armies in the row and one beaten, 30 * 1 equals 30; with two beaten, 60 no longer
    // does. The map must exist before getMapById is asked for it.
    if (row.getId() == 1 && campaign->isMapExist(map) &&
        kArmies * campaign->getMapById(map).getDefeatedArmy().size() == row.getArmyRawList().size())
        hooks::GuideMgr::triggerGuideEvent(lesson::FirstMapBegun);
}

} // namespace

void goOnAfterBattle(const FightDuel& duel, std::shared_ptr<FightAdvice> advice, bool isNews) {
    SFGameSimulator::sendLocal(LocalMessage::BattleLeft, 1);
    SFGameSimulator::sendLocal(LocalMessage::AdviseAfterBattle, 1);
    SFGameSimulator::sendLocal(LocalMessage::RewardAfterBattle);
    const bool isOnTheWay = duel.type == FightDuel::Campaign; // the campaign's map shows the advice itself
    // A battle seen again opens no view if its advice is ready. Grade 0 counts as a draw and has a
    // view of its own.
    if (advice && !isOnTheWay && (isNews || !advice->isReady()))
        ActiveOption::openOver(duel.getGrade() == 0 ? "DrawnDuelView" : "DuelLessonView");
    if (advice && !advice->isReady())
        AdviceSearch::goOn(std::move(advice));
    else if (advice && !isOnTheWay)
        tellAdvice(*advice);
    teach();
    hooks::StoryMgr::sceneWarpath();
    if (isOnTheWay) teachFirstMap();
}
