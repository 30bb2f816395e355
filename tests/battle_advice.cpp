// What the game advises after a defeat is tried here: a lord does it, and fights the same foe again, with
// other luck.
#include "Classes/CommonFunction.h"
#include "Classes/battle/FightAdvice.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightResult.h"
#include "Classes/models/ModelCD.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/SFGameWorld.h"
#include "practice/battles.h"
#include "practice/heroes.h"
#include "tests/battlefield.h"
#include "tests/models.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr int kLiaoHua = 2, kZhouCang = 15, kHuaTuo = 26;

// A lord of the practice server, of whom the game knows all that advice depends on.
class Loser {
public:
    Loser() : world_({.seed = 7}), lord_(join()) {}

    practice::Player& get() { return lord_; }
    practice::Player* operator->() { return &lord_; }
    Json::Value& places() { return lord_.state["formation"]["fl"][0]; }
    void command(int hero, int place, int level = 10) { // below 0: he sits at home
        Json::Value one = practice::newHero(world_, hero);
        one["glv"] = level;
        one["scn"] = 100'000;
        lord_.state["general"]["agl"].append(one);
        if (place >= 0) places()[place] = hero;
    }
    void meet(const std::vector<int>& heroes) { // as many as win most of the time
        constexpr int kSeldom = 30;
        int percent = 5;
        do foe_ = practice::armyOf(world_, "Gan Ning", 10, heroes, percent += 5);
        while (victories() > kSeldom);
    }

    std::unique_ptr<FightAdvice> lose() {
        tellGame();
        for (uint32_t fate = 1; fate < 500; ++fate) {
            const practice::Battle battle = fight(fate);
            FightDuel duel;
            if (battle.grade > 0 || !duel.init(battle.report, fightTables())) continue;
            std::unique_ptr<FightAdvice> advice = FightAdvice::create(duel);
            for (int i = 0; i < 1000 && !advice->isReady(); ++i) advice->update();
            EXPECT_TRUE(advice->isReady());
            return advice;
        }
        ADD_FAILURE() << "he always wins";
        return nullptr;
    }
    void changePlaces() { // the two of whom the advice speaks
        std::vector<Json::Value*> named;
        for (Json::Value& place : places()) {
            const std::string& name = gameWorld()->getModelGeneral()->getHeroRaw(place.asInt()).getName();
            if (place >= 0 && advice.find(name) != advice.npos) named.push_back(&place);
        }
        ASSERT_EQ(named.size(), 2u) << advice;
        std::swap(*named[0], *named[1]);
    }
    void buy() { // the piece of which it speaks
        for (int id = 1; id < 30; ++id) {
            const Json::Value& row = world_.table("eq_" + std::to_string(id));
            if (advice.find(row["name"].asString()) == advice.npos) continue;
            lord_.state["equip"]["el"][0] = json::parse(formatString(R"({"id": 5, "rid": %d, "lv": 1})", id));
            lord_.state["general"]["agl"][0]["ee"][row["type"].asInt()] = 5;
        }
    }
    int victories() { // of a hundred
        practice::settleHeroes(lord_);
        int won = 0;
        for (uint32_t fate = 1001; fate <= 1100; ++fate) won += fight(fate).grade > 0;
        return won;
    }

    std::string advice;

private:
    practice::Player join() {
        constexpr int kId = 1001;
        Json::Value state = practice::newPlayer(world_, kId, "Zhang Liao");
        state["general"]["agl"] = state["general"]["crl"] = Json::arrayValue;
        state["castle"]["bl"] =
            json::parse(R"([{"rid": 0, "lv": 10}, {"rid": 2, "lv": 10}, {"rid": 6, "lv": 10}])");
        state["science"]["scl"][1] = 2; // three places
        state["equip"]["el"] = Json::arrayValue;
        state["playerInfo"]["gl"] = 0;
        world_.document["players"][std::to_string(kId)] = state;
        return {world_, kId};
    }
    practice::Battle fight(uint32_t fate) {
        return practice::fight(world_, practice::armyOf(lord_), foe_, false, fate);
    }
    void tellGame() {
        const Json::Value& all = lord_.state;
        gameWorld()->getModelPlayerInfo()->load(lord_.info);
        gameWorld()->getModelMainCastle()->load(all["castle"]);
        gameWorld()->getModelScience()->load(all["science"]);
        gameWorld()->getModelEquipment()->load(all["equip"]);
        gameWorld()->getModelGeneral()->load(all["general"]);
        gameWorld()->getModelFormation()->load(all["formation"]);
        gameWorld()->getModelTrain()->load(all["train"]);
        gameWorld()->getModelTrain()->setModifty();
    }

    Battlefield field_;
    practice::World world_;
    practice::Player lord_;
    Json::Value foe_;
};

} // namespace

// And what can't be done just then isn't advised.
TEST(BattleAdvice, RaisesTheChance) {
    const struct {
        const char* key;
        std::function<void(Loser&)> stand, follow, prevent = {};
    } cases[] = {
        {"FightView_Tip_Places",
         [](Loser& lord) {
             lord.command(kHuaTuo, 1);
             lord.command(kLiaoHua, 4);
             lord.command(kZhouCang, 3);
             lord.meet({11, 2, 15});
         },
         &Loser::changePlaces},
        {"FightView_Tip_Reserve",
         [](Loser& lord) {
             lord.command(kLiaoHua, 1);
             lord.command(kZhouCang, -1);
             lord.meet({11, 2});
         },
         [](Loser& lord) { lord.places()[3] = kZhouCang; },
         [](Loser& lord) { lord->state["general"]["agl"].resize(1); }},
        {"FightView_Tip_Heroes",
         [](Loser& lord) {
             lord.command(kLiaoHua, 1);
             lord->state["general"]["crl"].append(kZhouCang);
             lord->info["gs"] = 1000;
             lord->info["sl"] = 30'000;
             lord.meet({11, 2});
         },
         [](Loser& lord) { lord.command(kZhouCang, 3, 1); }, [](Loser& lord) { lord->info["sl"] = 20'000; }},
        {"FightView_Tip_Soldiers",
         [](Loser& lord) {
             lord.command(kLiaoHua, 1);
             lord->state["general"]["agl"][0]["scn"] = 150;
             lord.meet({11});
         },
         [](Loser& lord) { lord->state["general"]["agl"][0]["scn"] = 100'000; },
         [](Loser& lord) { lord->info["sn"] = lord->info["fd"] = 0; }},
        {"FightView_Tip_Gear",
         [](Loser& lord) {
             lord.command(kLiaoHua, 1);
             lord->state["equip"]["el"] = json::parse(R"([{"id": 5, "rid": 1, "lv": 10, "rf": []}])");
             lord.meet({11});
         },
         [](Loser& lord) { lord->state["general"]["agl"][0]["ee"][0] = 5; },
         [](Loser& lord) { lord->state["equip"]["el"][0]["rid"] = 1013; }}, // a master's sword
        {"FightView_Tip_Shop",
         [](Loser& lord) {
             lord.command(kLiaoHua, 1);
             lord->info["gl"] = 30;
             lord.meet({11});
         },
         &Loser::buy, [](Loser& lord) { lord->info["gl"] = 3; }},
        {"FightView_Tip_Levels",
         [](Loser& lord) {
             lord.command(kLiaoHua, 1, 2);
             lord->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 5})"));
             lord->info["jg"] = 1000;
             lord.meet({11});
         },
         [](Loser& lord) {
             constexpr int kHours = 12;
             Json::Value& hero = lord->state["general"]["agl"][0];
             practice::teach(hero, kHours * practice::drillOf(lord.get()));
             practice::settleHeroes(lord.get());
             hero["scn"] = 100'000; // from the barracks
         },
         [](Loser& lord) { lord->state["train"]["pn"] = 0; }},
        {"FightView_Tip_Barracks",
         [](Loser& lord) {
             lord.command(kLiaoHua, 1);
             lord->state["castle"]["bl"][1]["lv"] = 1;
             lord->info["sl"] = 10'000'000;
             lord.meet({11});
         },
         [](Loser& lord) { lord->state["castle"]["bl"][1]["lv"] = 10; },
         [](Loser& lord) { lord->info["sl"] = 0; }},
    };
    for (const auto& [key, stand, follow, prevent] : cases) {
        Loser lord;
        stand(lord);
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        const int before = lord.victories();
        lord.advice = advice->getWords();
        follow(lord);
        const int after = lord.victories();
        EXPECT_EQ(advice->getKey(), key) << advice->getWords();
        EXPECT_GT(after, before + 10) << advice->getWords();

        if (!prevent) continue;
        Loser other;
        stand(other);
        prevent(other);
        EXPECT_NE(other.lose()->getKey(), key);
    }
}

TEST(BattleAdvice, IsForWhoeverHasLost) {
    const struct {
        const char *what, *attacker, *defender;
        bool isWon, isAdvised;
    } cases[] = {{"he has won", "Zhang Liao", "Gan Ning", true, false},
                 {"he has lost", "Zhang Liao", "Gan Ning", false, true},
                 {"others have fought", "Xu Huang", "Gan Ning", false, false},
                 {"he has held his castle", "Gan Ning", "Zhang Liao", false, false},
                 {"he has not", "Gan Ning", "Zhang Liao", true, true}};
    Battlefield field;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao", "lv": 5})"));
    Json::Value report = reportOf({.attackers = {1}, .defenders = {1}});
    FightDuel duel;
    for (const auto& [what, attacker, defender, isWon, isAdvised] : cases) {
        report["aad"]["nam"] = attacker;
        report["dad"]["nam"] = defender;
        report["al"] = isWon ? 0 : 1'000'000;
        report["dl"] = isWon ? 1'000'000 : 0;
        ASSERT_TRUE(duel.init(report, fightTables()));
        EXPECT_EQ(FightAdvice::create(duel) != nullptr, isAdvised) << what;
    }

    // The same army wins every other time; a smaller one never does, and hears what helps most at his level,
    // in battles of that kind.
    const auto advise = [&](int percent, int type) {
        for (Json::Value& troop : report["dad"]["trd"]) troop["scn"] = troop["smn"].asInt() * percent / 100;
        report["tp"] = type;
        EXPECT_TRUE(duel.init(report, fightTables()));
        const std::unique_ptr<FightAdvice> advice = FightAdvice::create(duel);
        while (!advice->isReady()) advice->update();
        return fightTips(duel, *advice);
    };
    report["aad"]["trd"][0]["scn"] = report["aad"]["trd"][0]["smn"].asInt() / 2;
    EXPECT_EQ(advise(100, 0), "Advice: Bad luck. Try again.");
    EXPECT_NE(advise(5, 0).find("Armoury"), std::string::npos);
    EXPECT_NE(advise(5, 5).find("Armoury"), std::string::npos);
    EXPECT_EQ(advise(5, 2), "");
}
