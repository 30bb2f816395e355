// How battles come onto the screen: which of them, from where, in which order, and how the player gets away.
#include "Classes/battle/FightCurtain.h"
#include "Classes/battle/FightMgr.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "tests/battlefield.h"
#include "tests/models.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// The server tells of battles, and their reports lie on a web server of the test's own.
class Messenger : public TeamBattlefield {
public:
    // Clearing the loading queue right after the war path model is made drops the request it
    // started, which would stay open. Battle news is asked for and given a step before any test
    // tells of a battle. The map music differs from the city music that the tests expect after a
    // battle, so that check can't pass by itself.
    Messenger() {
        gameWorld()->getModelWarpath();
        LoadingMgr::shared()->reset(); // nobody answers what it asks
        hooks::FightMgr::getBattleNews();
        stage.step();
        AudioManager::shared()->playMusic(sound::kMap, true);
    }
    // Builds the message as JSON text by hand, for example [7, "t7", 0]. The report goes in
    // unescaped, so an id with a quote or a backslash would break the array.
    void tell(const std::string& report, int type) {
        receiveArguments(messages.battleReport, "[7, \"" + report + "\", " + std::to_string(type) + "]");
    }
    static bool isShown(const char* node) {
        return SFGameSimulator::shared()->getSceneMgr()->isSceneNodeExist(node);
    }
    // The three nodes are tried in this order and the first that exists is returned. An empty
    // string therefore means that none of them is on screen.
    std::string shown() const { // where a battle is
        for (const char* const node : {"fightView", "mineFightBattle", "multfFightView"}) {
            if (isShown(node)) return node;
        }
        return "";
    }

private:
};

// Counts how often it is called. Made with a piece of news it observes that itself; made without,
// it only serves as the target of a callback.
class Listener : public Object {
public:
    bool init() { return true; }
    bool init(const hooks::News& news) {
        news.observe({this, &Listener::hear});
        return true;
    }
    void hear() { ++heard; }
    int heard = 0;
};

} // namespace

// The report never comes. After a few seconds he may leave, and the next battle doesn't wait for it either.
TEST(BattleEntry, findsEachReportAndLetsGoWhenItIsSilent) {
    Messenger field;
    // The first letter of the report chooses the folder, the type chooses the view: p7 with type 1
    // opens fightView, p8 with type 400 opens mineFightBattle, and both are fetched from br_pvp.
    // In the last row slash and question mark are escaped, so the id remains a single path
    // segment.
    const struct {
        const char* report;
        int type;
        std::string path, node;
    } cases[] = {
        {"t7", 0, "/br_temp/t7", "fightView"},
        {"p7", 1, "/br_pvp/p7", "fightView"},
        {"s7", 1, "/br_kfteam/s7", "fightView"},
        {"l7", 100, "/br_legion/l7", "mineFightBattle"},
        {"p8", 400, "/br_pvp/p8", "mineFightBattle"},
        {"k7", 300, "/br_kfteam/k7", "multfFightView"},
        {"l8", 300, "/br_legion/l8", "multfFightView"},
        {"mfd7", 500, "/br_legion/mfd7", "multfFightView"},
        {"../x?y", 0, "/br_legion/..%2Fx%3Fy", "fightView"},
    };
    for (const auto& [report, type, path, node] : cases) {
        SCOPED_TRACE(report);
        // The request is taken but gets no answer, which keeps the battle waiting for its report.
        field.web.set(path, {.comes = false});
        field.tell(report, type);
        field.stage.step(1.5f);
        // Going back after 1.5 seconds must change nothing: the battle stays and its back button
        // isn't there yet.
        field.stage.back(); // in a hurry
        EXPECT_EQ(field.shown(), node);
        EXPECT_FALSE(field.sees("FightView_Btn_Back"));
        field.stage.step(4);
        if (type == 0) field.stage.save("battle_late");
        // Requests pile up over all cases, so only the last one can belong to this report.
        const auto isAsked = [&] { return field.web.getRequests().back().path == path; };
        EXPECT_TRUE(field.stage.until(isAsked)) << path;
        // Both ways out are tried: the back key for type 1, the button for the rest. The cast to
        // void gives both branches the same type, since tap returns a value.
        type == 1 ? field.stage.back() : void(field.stage.tap(text("FightView_Btn_Back")));
        field.stage.step(0.1f);
        // The next case starts on the same field, so nothing of this battle may be left over.
        EXPECT_EQ(field.shown(), "");
        EXPECT_FALSE(FightCurtain::get());
        EXPECT_EQ(AudioManager::shared()->getMusic(), sound::kCity);
    }
}

TEST(BattleEntry, showsOneBattleAfterTheOtherEachWithItsOwnDuels) {
    Messenger field;
    // The same report under a second id. Both battles are told of at once, so the second has to
    // wait until the first is left.
    field.web.set("/br_kfteam/kOther", {json::write(field.report)});
    field.tell(field.id, 300);
    field.tell("kOther", 300);
    for (int battle = 0; battle < 2; ++battle) {
        ASSERT_TRUE(field.stage.until([&] { return field.sees("MultiFightView_Result"); }));
        // A reference into the view, not a copy, so the wait below sees the reports arrive. It
        // must not be used after the view is left.
        const MultiFightData& data = field.view()->getData();
        EXPECT_EQ(data.duels.size(), field.report["ri"].size());
        EXPECT_TRUE(field.stage.until([&] { return data.reports.size() == data.duels.size(); }));
        field.stage.step(1.5f);
        EXPECT_EQ(AudioManager::shared()->getMusic(), sound::kWar);
        field.view()->back();
        EXPECT_EQ(AudioManager::shared()->getMusic(), sound::kCity);
    }
    // Three more seconds show that no further battle was waiting.
    field.stage.step(3);
    EXPECT_EQ(field.shown(), "");
    EXPECT_FALSE(FightCurtain::get());
}

TEST(BattleEntry, showsATeamsResultWithoutItsDuelsUntilSomebodyAsksForThem) {
    Messenger field;
    SFSceneMgr* const scenes = SFGameSimulator::shared()->getSceneMgr();
    scenes->getScene("kindomFightView")->addChild(make<Node>()); // he watches the war
    // With false only the result appears, with a button for the replay. The next test passes true
    // and gets the duels at once.
    hooks::FightMgr::playWarBattle(field.id, false);
    ASSERT_TRUE(field.stage.until([&] { return field.sees("FightView_Btn_Replay"); }));
    // One request means that only the team's report was fetched. The duels' reports are loaded
    // after the tap on replay, one for each entry of ri.
    EXPECT_EQ(field.web.getRequests().size(), 1u);
    EXPECT_TRUE(field.stage.tap(text("FightView_Btn_Replay")));
    ASSERT_TRUE(field.stage.until([&] { return field.sees("MultiFightView_Result"); }));
    EXPECT_FALSE(field.sees("FightView_Btn_Replay"));
    EXPECT_TRUE(field.stage.until(
        [&] { return field.view()->getData().reports.size() == field.report["ri"].size(); }));
}

// A war has one duel after the other. Whoever still reads a result has missed those that came meanwhile.
TEST(BattleEntry, keepsNobodyInTheDuelsOfAWar) {
    Messenger field;
    SFGameSimulator::shared()->getSceneMgr()->getScene("kindomFightView")->addChild(make<Node>());
    const std::string duel = field.report["ri"][0]["dd"].asString();
    // The second round proves that the duels dropped in the first don't keep a new one from
    // starting.
    for (int time = 0; time < 2; ++time) {
        hooks::FightMgr::playWarDuel(duel);
        ASSERT_TRUE(field.stage.until([&] { return field.sees("FightView_Result"); }));
        field.stage.step(3);
        field.stage.tap(text("FightView_Result"));
        field.stage.step(2);
        ASSERT_TRUE(field.sees("FightView_Btn_Back"));
        // Three duels arrive while the result is still open. They are dropped, not queued as told
        // battles are, so the screen is empty three seconds after leaving.
        for (int later = 0; later < 3; ++later) hooks::FightMgr::playWarDuel(duel);
        field.stage.back();
        field.stage.step(3);
        EXPECT_EQ(field.shown(), "");
    }

    // When the armies march, the last duel's result makes way.
    hooks::FightMgr::playWarDuel(duel);
    ASSERT_TRUE(field.stage.until([&] { return field.sees("FightView_Result"); }));
    field.stage.step(3);
    field.stage.tap(text("FightView_Result"));
    ASSERT_TRUE(field.stage.until([&] { return field.sees("FightView_Btn_Back"); }));
    hooks::FightMgr::playWarBattle(field.id, true);
    EXPECT_TRUE(field.stage.until([&] { return field.sees("MultiFightView_Result"); }));
    EXPECT_FALSE(field.isShown("fightView"));
}

// Whoever waits for the end of a battle hears of it, also when there is nothing to see.
TEST(BattleEntry, endsWithoutAReport) {
    Messenger field;
    // The two listen to different news. The told battle of type 100 reaches both, play reaches
    // only the second, so the counts end at 1 and 2.
    const Ref<Listener> mine = make<Listener>(hooks::FightView::duelEnded),
                        arena = make<Listener>(hooks::FightView::ended);
    // No answer was set up for this report, so the battle ends with a tip instead of a view.
    field.tell("t404", 100);
    EXPECT_TRUE(field.stage.until([&] { return field.sees("FightMgr_NullTips"); }));
    EXPECT_EQ(mine->heard, 1);

    hooks::FightMgr::play("t404");
    EXPECT_TRUE(field.stage.until([&] { return arena->heard == 2; }));
    EXPECT_EQ(mine->heard, 1);
    EXPECT_EQ(AudioManager::shared()->getMusic(), sound::kCity);
}

// Whoever was gone when a battle ended reads of it in his castle, once. The mine has shown its duels itself.
TEST(BattleEntry, tellsAtHomeOnlyOfABattleWhoseEndHeHasMissed) {
    Messenger field;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
    field.web.set("/br_pvp/p7", {json::write(reportOf({.attackers = {1, 10, 13}, .defenders = {24}}))});
    // Each call asks for the news anew before it looks for the message, so a second call shows
    // whether the same battle would be told twice.
    const auto isToldAtHome = [&] {
        hooks::FightMgr::getBattleNews();
        field.stage.step(2);
        return field.stage.sees("You were gone");
    };
    field.tell("p7", 1);
    ASSERT_TRUE(field.stage.until([&] { return field.sees("FightView_Result"); }));
    // Tears the view down while its result is still showing, so the battle never reaches its
    // regular end. The curtain has to be removed separately.
    SFGameSimulator::shared()->getSceneMgr()->removeWith("fightView", true); // with the whole game
    FightCurtain::remove();
    EXPECT_TRUE(isToldAtHome());
    // Closes the message, or the next check would find the old one still on screen.
    field.stage.back();
    field.stage.step(1);
    EXPECT_FALSE(isToldAtHome());

    // The same report as a mine battle, this time watched until the view goes away after the tap
    // on its result.
    field.tell("p7", 100);
    ASSERT_TRUE(field.stage.until([&] { return field.sees("FightView_Result"); }));
    field.stage.step(3);
    field.stage.tap(text("FightView_Result"));
    ASSERT_TRUE(field.stage.until([&] { return field.shown().empty(); }));
    EXPECT_FALSE(isToldAtHome());
}

TEST(BattleEntry, fightsASingleLineOnAnotherScreen) {
    Messenger field;
    const Ref<Listener> end = make<Listener>();
    Node* line = nullptr;
    // Sets line to the new node, hence the null before and the check after. The listener is held
    // in end for as long as the callback may come.
    hooks::BattleLineCtr::create(line, field.report["ri"][0]["dd"].asString(),
                                 Callback(end.get(), &Listener::hear));
    ASSERT_TRUE(line);
    field.scene()->addChild(line);
    line->setPosition(300, 200);
    // More than one node inside the line's first child is taken as the sign that the fight has
    // been set up.
    ASSERT_TRUE(field.stage.until([&] { return line->getChildren().front()->getChildren().size() > 1; }));
    field.stage.step(3);
    field.stage.save("battle_line");
    // Waits at most 200 steps of half a second, 100 seconds in all, and stops as soon as the end
    // is heard.
    for (int i = 0; i < 200 && !end->heard; ++i) field.stage.step(0.5f);
    EXPECT_EQ(end->heard, 1);
}
