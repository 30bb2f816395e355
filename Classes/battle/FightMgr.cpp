#include "Classes/battle/FightMgr.h"

#include "Classes/battle/FightCurtain.h"
#include "Classes/battle/FightView.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/ui/FlyWordView.h"

namespace {

constexpr char kFight[] = "fightView", kMineFight[] = "mineFightBattle";
constexpr double kPause = 2; // seconds between two texts

SFSceneMgr* scenes() {
    return SFGameSimulator::shared()->getSceneMgr();
}

bool isOfMine(int battleType) {
    return battleType == 100 || battleType == 400;
}

const auto answeredReport = hooks::FightMgr::fightReport.answer(
    [](const std::string& report, int battleType) { FightMgr::shared()->fightReport1(report, battleType); });
const auto answeredText = hooks::FightMgr::fightReportWithContent.answer(
    [](const std::string& text) { FightMgr::shared()->fightReportWithContent(text); });
const auto answeredId = hooks::FightMgr::setReportId.answer(
    [](const std::string& report) { FightMgr::shared()->setReportId(report); });

} // namespace

void FightMgr::fightReport(SFActionEvent* event) {
    const Json::Value& msg = event->getArguments(); // the report's number, its id, the kind of battle
    fightReport1(json::text(msg, 1), json::integer(msg, 2));
}

void FightMgr::fightReport1(const std::string& report, int battleType) {
    if (report.starts_with("mfd")) return; // the silver mine shows its duels itself
    if (FightCurtain::get() || scenes()->isSceneNodeExist(isOfMine(battleType) ? kMineFight : kFight)) return;
    address_ = report;
    battleType_ = battleType;
    report_.reset();
    start();
}

void FightMgr::fightReportWithContent(const std::string& text) {
    const double now = engine::clock::monotonic();
    if (FightCurtain::get() || (lastText_ && now - *lastText_ <= kPause)) return;
    lastText_ = now;
    FightDuel report;
    if (!report.init(json::parse(text), fightTables())) return FlyWordView::showFlyWord("FightMgr_NullTips");
    battleType_ = 0;
    report_ = std::move(report);
    start();
}

void FightMgr::start() {
    FightCurtain::close({this, &FightMgr::showFightview});
}

void FightMgr::showFightview() {
    const bool isMine = isOfMine(battleType_);
    const char* const node = isMine ? kMineFight : kFight;
    scenes()->getScene(node)->removeAllChildren(); // an earlier one makes way
    scenes()->coverWith(node, isMine ? 135 : 130);
    FightView* battle = FightView::create();
    scenes()->getScene(node)->addChild(battle);
    if (report_)
        battle->prepareWithContent(*std::exchange(report_, {}));
    else
        battle->prepare(address_);
}

std::string FightUtil::getBattleReportURL(const std::string& report) {
    const char first = report.empty() ? 0 : report[0];
    const char* const folder = first == 'p'                   ? "br_pvp/"
                               : first == 't'                 ? "br_temp/"
                               : first == 'k' || first == 's' ? "br_kfteam/"
                                                              : "br_legion/";
    return TcpConnector::shared()->getServerData().getBrUrlStr() + folder + report;
}
