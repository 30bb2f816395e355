/*
 * Turns messages from the server into progress of the tutorial. processActionEvent hands a
 * player's new level to levelReached, which raises guide events through the hook, and a first
 * victory to armyBeaten, which moves the game step on, logs known armies and claims the reward of
 * a completed map. It keeps no state of its own between messages.
 */
#include "Classes/quests/GuideListener.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/quests/GuideActions.h"
#include "Classes/quests/GuideMgr.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "rules/CampaignRules.h"
#include "rules/LotteryRules.h"
#include "rules/Messages.h"

#include <algorithm>

namespace {

const auto answered = hooks::SFGameWorld::getGuideListener.answer(
    [] { gameWorld()->getModel<GuideListener, "guideListener">(); });

} // namespace

void GuideListener::processActionEvent(SFActionEvent* event) {
    if (isNew()) return;
    const Json::Value& first = event->getArgument(0);
    // Player messages without a level are passed over.
    if (event->getSourceMsgId() == messages.player && !json::member(first, "lv").isNull())
        levelReached(json::integer(json::member(first, "lv")));
    // A fourth argument other than 0 marks a repeated victory, which moves no step, logs nothing
    // and claims nothing.
    const bool isAgain = json::integer(event->getArgument(3)) != 0;
    if (event->getSourceMsgId() == messages.armyBeaten && !isAgain)
        armyBeaten(json::integer(first), json::integer(event->getArgument(1)));
}

// The server pays for the first map by itself.
void GuideListener::armyBeaten(int map, int army) {
    GuideMgr::shared()->reach(campaign::getStepAfter(army));
    constexpr struct {
        int army;
        const char* name;
    } kFunnel[] = {
        {1001, "FUNNEL_06_1ST_INFANTRY"}, {1002, "FUNNEL_07_2ND_INFANTRY"}, {1003, "FUNNEL_08_3RD_INFANTRY"},
        {1004, "FUNNEL_09_CASTICUS"},     {1014, "FUNNEL_11_Bears"},        {1020, "FUNNEL_12_Dior"},
        {2029, "FUNNEL_13_Lancelot"},     {3019, "FUNNEL_14_Mordred"},      {4019, "FUNNEL_15_Nimue"},
        {5019, "FUNNEL_16_Lugh"},         {6019, "FUNNEL_17_Macus"},        {7019, "FUNNEL_18_William"},
        {8029, "FUNNEL_19_Nolyle"},       {9029, "FUNNEL_20_Dagda"},        {10029, "FUNNEL_21_Gaia"},
        {11029, "FUNNEL_22_KingDragon"},  {12039, "FUNNEL_23_Morrigan"},    {13029, "FUNNEL_24_Goemon"},
        {14029, "FUNNEL_25_WhiteDragon"}, {15029, "FUNNEL_26_Athos"},       {16029, "FUNNEL_27_Nuada"},
        {17029, "FUNNEL_28_Camus"}};
    // An army that isn't in the table is simply not logged: 1004 is, 1005 isn't.
    for (const auto& known : kFunnel) {
        if (known.army == army) AdMgr::flurryByPlayIDLogEvent(known.name);
    }
    // The map's number is tested first, so no row is looked up for 0 or less. Only the army that
    // completes the map leads to a claim.
    if (map < 1 || army != gameWorld()->getModelWarpath()->getWarpathRaw(map).getCompleteKeyArmyId()) return;
    const int player = gameWorld()->getModelPlayerInfo()->getPlayerId();
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.claimMap, player, map);
}

void GuideListener::levelReached(int level) {
    constexpr struct {
        int level, event;
    } kEvents[] = {{6, 31},  {8, 7},   {10, 60}, {11, 8},  {12, 13}, {13, 21}, {14, 28}, {15, 9},
                   {20, 25}, {21, 10}, {22, 27}, {23, 26}, {24, 32}, {31, 12}, {34, 11}, {40, -2}};
    constexpr int kNewUnderPanel[] = {13, 21, 22, 24}; // where levels rise, and which makes way
    // Only the exact level counts: 11 raises event 8, but not 60, which belongs to 10. Level 7
    // raises none.
    for (const auto& known : kEvents) {
        if (known.level != level) continue;
        const auto begins = [&](const ModelGuideItem& step) {
            return step.getTriggerEventId() == known.event;
        };
        // The panel must go before the event is raised, as an open window can hold a lesson back.
        // At 13 it closes only if a step begun by event 21 is still to come; at 14 it stays open
        // in any case.
        if (std::ranges::count(kNewUnderPanel, level) && guide::isToCome(begins)) // else he has heard it
            SFGameSimulator::sendLocal(LocalMessage::ClosePanel);
        hooks::GuideMgr::triggerGuideEvent(known.event);
    }
    if (level == lottery::kLevel) SFGameSimulator::sendLocal(LocalMessage::ShowLottery);
}
