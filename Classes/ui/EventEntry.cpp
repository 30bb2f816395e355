/*
 * Checks whether the player may join a mine battle or a siege, or levy a city, then asks and turns
 * the reply into a scene or a flying message. Each way in stops at the first rule that fails; only
 * after that does an Answer member ask and bring the reply to its receive method. The reply can
 * still refuse, so both stages share the messages about the time. SiegeEntry also reports to its
 * screen through two callbacks.
 */
#include "Classes/ui/EventEntry.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/FormationQuestion.h"
#include "Classes/ui/LevyRights.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;
namespace evening = calendar::siege;

namespace {

void say(const char* key) {
    FlyWordView::showFlyWord(key);
}

} // namespace

// An empty result means free to enter, and isLetIn relies on that. The young server's text gets
// the days left: with 10 needed and 7 passed, 3.
std::string findObstacle(const events::Entry& event) {
    const events::Lord lord = getLord();
    switch (event.getObstacle(lord)) {
    case events::Nothing: break;
    case events::LowLevel: return text("LargeActivitiesView_Tips_LevyLow");
    case events::YoungServer: return text("LargeActivitiesView_TIPS_NOT_OPEN", int(event.days - lord.days));
    case events::NoKingdom: return text("LegionListNode_JoinNational");
    }
    return "";
}

bool isLetIn(const events::Entry& event) {
    const std::string obstacle = findObstacle(event);
    if (!obstacle.empty()) FlyWordView::showFlyWord(obstacle);
    return obstacle.empty();
}

// --- the silver mines

namespace {

void sayThatNobodyDigs() {
    // After the battle he reads that it is over, at any other hour when it begins.
    if (calendar::find(calendar::mines::kAftermath, getGameHour()) >= 0) return say("MineFight_FightEnd");
    FlyWordView::showFlyWord(text("MineFight_FightNotStart", clockAt(calendar::mines::kFight.begin)));
}

} // namespace

void MineFightEntry::enter(Node* asker) {
    if (!isLetIn(events::kMines)) return;
    if (!calendar::mines::kFight.hold(getGameHour())) return sayThatNobodyDigs();
    // Held weakly: the node may be gone when the reply comes, and receive then leads to the
    // formation itself.
    asker_ = asker;
    entered_.ask({}, messages.knockAtMineFight);
}

void MineFightEntry::receive(SFActionEvent* event) {
    using enum answers::EnterMines;
    switch (event->getAnswer(messages.knockAtMineFight)) {
    case Done:
        // The chat is added only when the scene has opened.
        if (!scenes()->open("mineFightView", "MineFightView")) return;
        return hooks::ChatNodeView::addChatNode();
    case NoHeroes:
        if (asker_) return askForFormation(asker_);
        hooks::ArmyView::switchTableViewFormation();
        return say("MineFight_NoGeneral");
    case NotNow: return sayThatNobodyDigs();
    default: ActiveOption::openCastleView(); return say("TipMgr_IllegalOpt");
    }
}

// --- sieges

namespace {

const std::string& ownLegion() {
    return gameWorld()->getModelPlayerInfo()->getLegionName();
}

} // namespace

void SiegeEntry::enter(Node* asker) {
    if (!isFormationReady(asker, "SeigeCityForm_PleaseLineup")) return;
    const int battle = calendar::find(evening::kGatherings, getGameHour());
    if (battle < 0) return tellTime();
    // The index of the gathering also picks the message: 0, the first one, has its own text, later
    // ones share the other.
    if (!city_.isFoughtBy(ownLegion(), battle))
        return say(battle ? "SeigeCityForm_NextBattleNoBody" : "LargeActivitiesView_Tips_NoneLegion");
    // Remembered for the reply, since city_ is only a reference to what the screen shows.
    joined_ = city_.getRawId();
    entered_.ask({}, messages.joinSiege, joined_);
}

void SiegeEntry::tellTime() {
    const int next = calendar::find(evening::kTurns, getGameHour());
    if (city_.isFoughtBy(ownLegion(), next))
        return FlyWordView::showFlyWord(
            text("SeigeCityForm_NextBattle2020Start", ServerConfigInfo::serverData.getTimeZone()));
    // Reached only if his legion doesn't fight here next; then the screen is told to ask for the
    // city again.
    say(next < 0 ? "SeigeCityForm_EelapsedTeamTime" : "SeigeCityForm_ElapsedTeamTime");
    changed_();
}

void SiegeEntry::receiveEntered(SFActionEvent* event) {
    using enum answers::JoinSiege;
    switch (event->getAnswer(messages.joinSiege)) {
    case Done:
        hooks::SeigeTeamView::open(joined_);
        // The screen hears that he has left only if the team scene really exists.
        if (scenes()->isSceneNodeExist("seigeTeamView")) left_();
        return;
    case NotNow: return tellTime();
    case Full: return say("SeigeCityForm_TeamFull");
    case IsNewcomer: return say("SeigeCityForm_JoinLess2CanntSiege");
    default: return say("TipMgr_IllegalOpt");
    }
}

void SiegeEntry::levy() {
    const std::string lack = findLackOfLevy(city_);
    if (!lack.empty()) return FlyWordView::showFlyWord(lack);
    levied_.ask({}, messages.levyCity, city_.getRawId());
}

void SiegeEntry::receiveLevied(SFActionEvent* event) {
    if (event->getAnswer(messages.levyCity) != answers::LevyCity::Done)
        return say("SeigeCityForm_SiegePrewarJoinLegion6HoursBTax");
    // The amount shown comes from the reply, not from the city as the screen knew it.
    FlyWordView::playStringAnimation({{Reward::Silver, json::integer(event->getArgument(1))}});
    changed_();
}
