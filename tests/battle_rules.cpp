// The rules of battle, without a picture: each replay must take the same course, whatever shows it.
#include "battle/FightControl.h"
#include "practice/battles.h"

#include <gtest/gtest.h>
#include <json/reader.h>

#include <cstdlib>
#include <random>
#include <sstream>

namespace {

Json::Value read(const std::string& text) {
    return practice::parseJson(text);
}

// Three heroes: a swordsman whose skill may confuse a column, a rider who may cast his own twice, and one who
// commands lightning.
Json::Value threeHeroes(const std::string& name) {
    static const Json::Value rows = read(R"({
"gen_1": {"soldierId": 1, "skillId": 1, "leadership": 62, "courage": 66, "intelligence": 48},
"gen_2": {"soldierId": 2, "skillId": 2, "leadership": 84, "courage": 82, "intelligence": 70},
"gen_3": {"soldierId": 3, "skillId": -1, "leadership": 72, "courage": 34, "intelligence": 82},
"sk_1": {"id": 1, "damageCoefficient": 1.6, "extraEffect": 1, "effectRangeType": 1},
"sk_2": {"id": 2, "damageCoefficient": 1.2, "extraEffect": 8, "effectRangeType": 0},
"soldier_1": {"soldierType": 0, "soldierClass": 1, "damageIncreaseType": 1, "actionEffectRangeType": 0,
    "actDamageIndicial": 1.13, "physicalDamageIndicial": 0.05, "stratagemDamageIndicial": 0.03,
    "dodgeRate": 0.05, "blockRate": 0.1, "criticalRate": 0.1, "counterattackRate": 0.3},
"soldier_2": {"soldierType": 0, "soldierClass": 2, "damageIncreaseType": 3, "actionEffectRangeType": 2,
    "actDamageIndicial": 1.05, "physicalDamageIndicial": 0.06, "stratagemDamageIndicial": 0.03,
    "dodgeRate": 0.15, "blockRate": 0.05, "criticalRate": 0.1, "counterattackRate": 0.1},
"soldier_3": {"soldierType": 2, "soldierClass": 3, "actionEffectType": 1, "actionEffectRangeType": 1,
    "actDamageIndicial": 1.19, "physicalDamageIndicial": 0.0, "stratagemDamageIndicial": 0.08,
    "dodgeRate": 0.02, "blockRate": 0.02, "criticalRate": 0.02, "counterattackRate": 0.05}
})");
    return rows[name];
}

Json::Value troop(const char* own) {
    Json::Value troop = read(R"({"glv": 20, "gcl": 70, "gcc": 75, "gci": 60, "slv": 2,
        "adm": 180, "sdm": 420, "phd": 120, "skd": 300, "std": 150})");
    practice::merge(troop, read(own));
    return troop;
}

// Shows nothing, writes down who lost how many, and lets the battle go on in its own manner.
class Witness : public IFightView {
public:
    enum Manner { Patient, Hasty, Forgetful };
    explicit Witness(Manner manner = Patient) : manner_(manner) {}

    std::string losses; // "1:0 130" for the troop at 0 of the defender
    int bouts = 0, given = 0, run = 0, ends = 0;

    void frame(FightControl& fight) {
        for (const FightDone& done : std::exchange(waiting_, {})) {
            run += bool(done);
            done();
            EXPECT_FALSE(done);
            done(); // a second time does nothing
        }
        fight.update(0.05f);
    }

private:
    void take(const FightDone& done) {
        if (!done) return;
        ++given;
        if (manner_ == Hasty) done();
        if (manner_ == Patient) waiting_.push_back(done);
    }
    void playTroopActionResult(int, int, int, FightDone done) override { take(done); }
    void playSkill(int, int, int, int, FightDone done) override { take(done); }
    void playActionEffect(int, int, int, FightDone done) override { take(done); }
    void playTroopAction(int, int, FightDone done) override { take(done); }
    void playTroopActionWithJump(int, int, int, int, int, int, int, FightDone done) override { take(done); }
    void playTroopBehitted(int, int, FightDone done) override { take(done); }
    void playTroopDie(int, int, int, FightDone done) override { take(done); }
    void playTextGoUp(bool, const std::string& text, int army, int grid, bool isDamage) override {
        losses += std::to_string(army) + ":" + std::to_string(grid) + (isDamage ? " " : " +") + text + ", ";
    }
    void updateTroopStatus(int, int, int, bool) override {}
    void updateTroopSoldierNum(int, int, int) override {}
    void updateTroopMormal(int, int, int) override {}
    void playWait(int, FightDone done) override { take(done); }
    void playSkillActionJumpBack(int, int) override {}
    void playSkillName(int, int, int, int) override {}
    void resetAction(int, int) override {}
    void playBigBoutEnd(FightDone done) override {
        ++ends;
        take(done);
    }
    void boutBegin() override { ++bouts; }

    Manner manner_;
    std::vector<FightDone> waiting_;
};

std::string stateOf(const FightDuel& duel) {
    std::ostringstream state;
    for (const FightArmy& army : duel.armies) {
        for (const FightTroop& troop : army.troops) {
            if (troop.fid >= 0) state << troop.soldiers << '/' << troop.morale << ' ';
        }
    }
    return state.str();
}

} // namespace

TEST(BattleRules, TakeTheCourseThatWasReckonedByHand) {
    Json::Value report = read(R"({
        "aad": {"nam": "Yue Jin", "dir": 0.1, "crr": 0.05}, "dad": {"nam": "Zhang He", "drr": 0.05, "kir": 0.2},
        "rs": [186959822, 792747878, 1973362397, 430834930, 426176810]})");
    report["aad"]["trd"].append(troop(R"({"fid": 0, "gid": 1, "scn": 900, "smn": 1000})"));
    report["aad"]["trd"].append(troop(R"({"fid": 4, "gid": 3, "scn": 700, "smn": 700, "gci": 85})"));
    report["dad"]["trd"].append(
        troop(R"({"fid": 0, "gid": 2, "scn": 1100, "smn": 1200, "gcl": 90, "rar": [500, 0, 0, 1000]})"));
    report["dad"]["trd"].append(troop(R"({"fid": 1, "gid": 1, "scn": 800, "smn": 800})"));

    FightTables tables(threeHeroes);
    FightControl fight(tables);
    Witness witness;
    fight.setFightView(&witness);
    ASSERT_TRUE(fight.loadData(practice::writeJson(report)));
    fight.play();
    while (fight.isRunning()) witness.frame(fight);

    // Dodged, blocked and critical blows, blows struck back, skills cast twice, lost turns: all are in it.
    EXPECT_EQ(witness.losses,
              "1:0 130, 1:0 155, 1:1 164, 1:0 89, 0:4 127, 1:0 92, 0:0 127, 1:0 52, 0:4 130, 1:0 228, 1:1 287, "
              "0:0 61, 1:0 85, 0:4 107, 1:0 88, 0:0 101, 0:0 101, 1:0 181, 1:1 251, 1:1 98, ");
    EXPECT_EQ(stateOf(fight.duelData()), "510/34 336/0 0/0 0/34 ");
    EXPECT_EQ(fight.getBout(), 5);
    EXPECT_EQ(fight.getRandom(10000), 8050); // the seventieth number
}
