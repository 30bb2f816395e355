/*
 * Makes battle reports with the practice rules and plays them on the game's own battle screens. A
 * single battle goes straight to the fight manager as JSON text, while a team battle is laid on
 * the test's web server first and then played by its id. The constructors fetch the models before
 * they reset the loading manager, so that requests made on the way don't leave it waiting. The
 * views are looked up in their scenes at each call and may be null.
 */
#include "tests/battlefield.h"

#include "Classes/CommonFunction.h"
#include "Classes/battle/FightMgr.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "practice/battles.h"
#include "tests/answering.h"

using namespace engine;

// The world is new at each call and its seed is fixed, so the same armies meet under the same luck
// and a test can rely on the outcome.
Json::Value reportOf(const Armies& armies) {
    practice::World world({.seed = 7});
    const auto army = [&](const char* name, const std::vector<int>& heroes) {
        return practice::armyOf(world, name, armies.level, heroes);
    };
    Json::Value report =
        practice::fight(world, army("Zhang Liao", armies.attackers), army("Gan Ning", armies.defenders))
            .report;
    report["tp"] = 0;
    return report;
}

Battlefield::Battlefield(Size shape) : Host(shape) {
    gameWorld()->getModelFormation();
    gameWorld()->getModelTrain();
    gameWorld()->getModelWarpath();
    LoadingMgr::shared()->reset(); // nobody answers what they ask
}

void Battlefield::open(const Json::Value& report) {
    stage.step(2.1f); // since the last one
    FightMgr::shared()->fightReportWithContent(json::write(report));
}

void Battlefield::enter(const Json::Value& report, bool isStill) {
    // Built before open() and alive until the function returns, so it covers the whole entry.
    const Answering story(hooks::StoryMgr::sceneFightView, [isStill](const FightDuel&) {
        if (isStill) hooks::FightView::hold();
    });
    open(report);
    stage.step(3.3f);
}

// The last child is the one in front. The cast gives null too when something other than a battle
// lies there, so view() in the header needs a battle on the screen.
FightView* Battlefield::battle() const {
    const auto& screens = SFGameSimulator::shared()->getSceneMgr()->getScene("fightView")->getChildren();
    return screens.empty() ? nullptr : dynamic_cast<FightView*>(screens.back().get());
}

TeamBattlefield::TeamBattlefield(Size shape) : Host(shape) {
    gameWorld()->getModelFormation();
    gameWorld()->getModelTrain();
    gameWorld()->getModelPlayerInfo();
    LoadingMgr::shared()->reset(); // nobody answers what they ask

    ServerData server;
    // Report addresses are built on brUrl, so this must be set before fight() cuts paths out of
    // them.
    server.load(json::parse(formatString(R"({"brUrl": "%s"})", web.url())));
    TcpConnector::shared()->setServerData(server);

    practice::World world({.seed = 5});
    const auto team = [&](const char* name, std::initializer_list<const char*> lords,
                          std::vector<int> heroes) {
        practice::Team made{name, {}, 2};
        for (const char* lord : lords) {
            made.armies.push_back(practice::armyOf(world, lord, 20, heroes));
            // Counted after the push, so lords are numbered from 1.
            made.armies.back().lord = int(made.armies.size());
            // Each lord leads the same heroes in another order: 1, 10, 13, 36, 23 becomes 10, 13,
            // 36, 23, 1 for the next. With five heroes the sixth lord stands like the first.
            std::ranges::rotate(heroes, heroes.begin() + 1);
        }
        return made;
    };
    fight(team("Tigers",
               {"Zhang Liao", "Yu Jin", "Yue Jin", "Li Dian", "Xu Huang", "Cao Ren", "Zhang He",
                "Xiahou Yuan", "Pang De", "Wen Pin", "Man Chong"},
               {1, 10, 13, 36, 23}),
          team("Dragons",
               {"Gan Ning", "Ling Tong", "Lu Meng", "Cheng Pu", "Huang Gai", "Taishi Ci", "Zhou Tai",
                "Han Dang", "Xu Sheng", "Ding Feng"},
               {24, 11, 2, 30, 8}),
          3);
}

void TeamBattlefield::fight(const practice::Team& attackers, const practice::Team& defenders, int type) {
    practice::World world({.seed = 5});
    const auto publish = [&](const std::string& name) {
        const std::string written = world.findReport(name);
        // Cutting off the server's base address leaves the path under which the game will ask for
        // the report.
        web.set(FightUtil::getBattleReportURL(name).substr(web.url("").size()), {written});
        return json::parse(written);
    };
    id = world.publish("k", practice::teamFight(world, attackers, defenders, 5, type).report);
    report = publish(id);
    // The team report names its duels, so it has to be read before they can be published.
    for (const Json::Value& duel : report["ri"]) publish(duel["dd"].asString());
}

// Returns null when the battle was refused, as the wait ends on either text.
MultiFightView* TeamBattlefield::show() {
    FightMgr::shared()->play(id);
    stage.until([this] { return sees("MultiFightView_Result") || sees("FightMgr_NullTips"); });
    stage.step(); // who is refused has gone
    return view();
}

MultiFightView* TeamBattlefield::view() const {
    const auto& screens = SFGameSimulator::shared()->getSceneMgr()->getScene("multfFightView")->getChildren();
    return screens.empty() ? nullptr : dynamic_cast<MultiFightView*>(screens.back().get());
}

bool TeamBattlefield::sees(const char* key) {
    return stage.sees(text(key));
}
