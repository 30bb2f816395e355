/*
 * Queues the battles that are to be shown and puts them on the screen one at a time. The server's
 * message and the hooks answered below fill battles_; update looks at it each frame and, once the
 * screen is free, closes the curtain and hands it begin. That takes the front battle and covers
 * the scene with the view for it. A battle stays in the queue until begin, so isBusy holds in the
 * meantime.
 */
#include "Classes/battle/FightMgr.h"

#include "Classes/battle/FightCurtain.h"
#include "Classes/battle/FightView.h"
#include "Classes/battle/MultiFightView.h"
#include "Classes/battle/UnseenBattle.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/GetHttp.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/ui/FlyWordView.h"
#include "engine/system/clock.h"
#include "rules/Messages.h"
#include "rules/battle/Reports.h"

namespace {

constexpr char kFight[] = "fightView", kMineFight[] = "mineFightBattle", kTeamFight[] = "multfFightView",
               kWar[] = "kindomFightView";
constexpr double kPause = 2; // seconds between two texts

const std::string& reportSite() {
    return TcpConnector::shared()->getServerData().getBrUrlStr();
}

// The node must be there before getScene is asked for it; its name is also how isFree and
// removeWith find it later.
template <class View>
View* cover(const char* node) {
    scenes()->coverWith(node, SceneOrder::OverWindows);
    View* const view = View::create();
    scenes()->getScene(node)->addChild(view);
    return view;
}

// These constants exist for their initialisers, which register the answers. Each lambda fetches
// the manager only when its hook is called, so registering doesn't build it.
const auto answeredPlay =
    hooks::FightMgr::play.answer([](const std::string& report) { FightMgr::shared()->play(report); });
const auto answeredRecord = hooks::FightMgr::playRecord.answer(
    [](const std::string& place) { FightMgr::shared()->playRecord(place); });
const auto answeredTutorial =
    hooks::FightMgr::playTutorial.answer([] { FightMgr::shared()->playTutorial(); });
const auto answeredWarDuel = hooks::FightMgr::playWarDuel.answer(
    [](const std::string& report) { FightMgr::shared()->playWarDuel(report); });
const auto answeredWarBattle = hooks::FightMgr::playWarBattle.answer(
    [](const std::string& report, bool hasDuels) { FightMgr::shared()->playWarBattle(report, hasDuels); });
const auto answeredBusy =
    hooks::FightMgr::isBusy.answer([](bool& busy) { busy = FightMgr::shared()->isBusy(); });
const auto answeredNews = hooks::FightMgr::getBattleNews.answer([] { FightMgr::shared()->hearNews(); });

} // namespace

// Until somebody asks for the singleton, no report is heard and the queue isn't looked at.
FightMgr::FightMgr() {
    notify_.addObserver(messages.battleReport, this, &FightMgr::fightReport);
    engine::scheduler().everyFrame({this, &FightMgr::update});
}

void FightMgr::hearNews() {
    constexpr float kArrival = 1.5f; // he looks round first
    engine::scheduler().once(kArrival, {this, &FightMgr::tellOfLast});
}

void FightMgr::tellOfLast() {
    // Asked only now, so a battle that began during the delay keeps this quiet.
    if (!isBusy()) unseen::tell();
}

FightMgr::Battle FightMgr::battleOf(const std::string& report, int type) {
    return {.address = FightUtil::getBattleReportURL(report),
            .isTeam = reports::isOfTeams(report) || type == reports::Siege,
            .isOfMine = type == reports::MineDuel || type == reports::MineRaid};
}

// The war's own node isn't among these: battles of the war are shown while it is there.
bool FightMgr::isFree() {
    const auto isShown = [](const char* node) { return scenes()->isSceneNodeExist(node); };
    return !FightCurtain::get() && !isShown(kFight) && !isShown(kMineFight) && !isShown(kTeamFight);
}

// --- what there is to see

void FightMgr::fightReport(SFActionEvent* event) {
    const Json::Value& news = event->getArguments(); // a number, the report's id, the kind of battle
    Battle battle = battleOf(json::text(news, 1), json::integer(news, 2));
    battle.isNews = true;
    if (battle.isOfMine) return addIfIdle(std::move(battle));
    battles_.push_back(std::move(battle));
}

void FightMgr::play(const std::string& report) {
    add(battleOf(report, 0));
}

void FightMgr::playRecord(const std::string& place) {
    add({.address = reportSite() + place});
}

void FightMgr::playTutorial() {
    FightDuel report;
    // With an unreadable report the lesson's event comes at once, so that the guide hears of it
    // though no battle is shown.
    if (report.init(FileHelper::loadJson("test_zh.json"), fightTables()))
        battles_.push_back({.address = {}, .report = std::move(report), .isTutorial = true});
    else
        hooks::GuideMgr::triggerGuideEvent(lesson::RiderWatched);
}

void FightMgr::fightReportWithContent(const std::string& text) {
    const double now = engine::clock::monotonic();
    if (FightCurtain::get() || (lastText_ && now - *lastText_ <= kPause)) return;
    // Set before the text is parsed, so one that can't be read starts the pause, too. After a text
    // at 10.0 one at 12.0 is ignored, one at 12.1 is taken.
    lastText_ = now;
    FightDuel report;
    if (!report.init(json::parse(text), fightTables())) return FlyWordView::showFlyWord("FightMgr_NullTips");
    scenes()->removeWith(kFight, true); // an earlier one makes way
    battles_.push_front({.address = {}, .report = std::move(report)});
}

// At a mine and in a war one duel follows the other. He sees those for which he has time.
void FightMgr::addIfIdle(Battle battle) {
    if (!isBusy()) battles_.push_back(std::move(battle));
}

// Unlike addIfIdle it doesn't mind a battle already on the screen: the new one then waits as the
// only one in the queue.
void FightMgr::add(Battle battle) {
    if (battles_.empty() && !FightCurtain::get()) battles_.push_back(std::move(battle));
}

// --- the kingdom war

void FightMgr::playWarDuel(const std::string& report) {
    addIfIdle({.address = FightUtil::getBattleReportURL(report), .isOfWar = true});
}

void FightMgr::playWarBattle(const std::string& report, bool hasDuels) {
    forgetWar();
    if (!FightCurtain::get()) { // a result that is still open makes way
        for (const char* const node : {kFight, kTeamFight}) scenes()->removeWith(node, true);
    }
    battles_.push_back({.address = FightUtil::getBattleReportURL(report),
                        .isTeam = true,
                        .hasDuels = hasDuels,
                        .isOfWar = true});
}

// Touches only those that wait; the one on the screen left the queue in begin and is remembered by
// isWarShown_.
void FightMgr::forgetWar() {
    std::erase_if(battles_, [](const Battle& battle) { return battle.isOfWar; });
}

void FightMgr::leaveWar() {
    // The exchange clears the flag, so a second call sends no second request.
    if (!std::exchange(isWarShown_, false)) return;
    forgetWar();
    SFGameSimulator::shared()->sendActionRequest(messages.leaveWar);
}

// --- the next one

void FightMgr::update(float) {
    if (battles_.empty() || !isFree()) return;
    if (!scenes()->isSceneNodeExist(kWar)) forgetWar(); // he has left it
    // Asked again because forgetWar may just have emptied the queue.
    if (!battles_.empty()) FightCurtain::close({this, &FightMgr::begin});
}

void FightMgr::begin() {
    // He may have left the war between update's look and this call; if that leaves nothing, the
    // curtain has to go, or isFree would stay false.
    if (!scenes()->isSceneNodeExist(kWar)) forgetWar();
    if (battles_.empty()) return FightCurtain::remove();
    const Battle battle = std::move(battles_.front());
    battles_.pop_front();
    isWarShown_ = battle.isOfWar;
    if (battle.isTeam)
        return cover<MultiFightView>(kTeamFight)
            ->prepare(battle.address, battle.hasDuels, battle.isNews || battle.isOfWar);
    FightView* const view = cover<FightView>(battle.isOfMine ? kMineFight : kFight);
    if (battle.report)
        view->prepareWithContent(*battle.report, battle.isTutorial);
    else
        view->prepare(battle.address, battle.isNews);
}

std::string FightUtil::getBattleReportURL(const std::string& report) {
    return reportSite() + std::string(reports::folderOf(report)) +
           ctool::urlEncode(report, "-_."); // other players may have written it
}

std::optional<FightDuel> FightUtil::getFetchedDuel() {
    const HttpAsynchronousMgr* const http = HttpAsynchronousMgr::shared();
    // It holds a duel from the start, which init fills; hence a failure has to be turned into
    // nullopt below.
    std::optional<FightDuel> duel(std::in_place);
    const bool isThere =
        http->getHttpCode() == 200 && duel->init(json::parse(http->getResult()), fightTables());
    return isThere ? duel : std::nullopt;
}
