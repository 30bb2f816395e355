// The rules of battle, without a picture: each replay must take the same course, whatever shows it.
#include "Classes/battle/FightGame.h"
#include "engine/system/files.h"
#include "practice/battles.h"
#include "tests/stage.h"

#include <gtest/gtest.h>
#include <json/reader.h>

#include <cstdlib>
#include <random>
#include <set>
#include <sstream>

namespace {

Json::Value read(const std::string& text) {
    return json::parse(text);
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

// Fields in own are laid over these common values: a gcl of 90 in the text of one troop takes the
// place of the 70 here.
Json::Value troop(const char* own) {
    Json::Value troop = read(R"({"glv": 20, "gcl": 70, "gcc": 75, "gci": 60, "slv": 2,
        "adm": 180, "sdm": 420, "phd": 120, "skd": 300, "std": 150})");
    practice::merge(troop, read(own));
    return troop;
}

// Shows nothing, writes down who lost how many, and lets the battle go on in its own manner.
class Witness : public IFightView {
public:
    // Patient keeps a callback and calls it at the next frame, Hasty calls it inside the very play
    // call that brought it, Forgetful drops it uncalled. The battle must come to the same end with
    // each of them.
    enum Manner { Patient, Hasty, Forgetful };
    explicit Witness(Manner manner = Patient) : manner_(manner) {}

    std::string losses; // "1:0 130" for the troop at 0 of the defender
    int bouts = 0, given = 0, run = 0, ends = 0;

    void frame(FightControl& fight) {
        // The list is taken out before it is walked, because a callback may lead the fight to play
        // the next thing at once and so add to waiting_. What is added then waits for the next
        // frame.
        for (const FightDone& done : std::exchange(waiting_, {})) {
            run += bool(done);
            done();
            EXPECT_FALSE(done);
            done(); // a second time does nothing
        }
        fight.update(0.05f);
    }

protected:
    virtual void take(const FightDone& done) {
        if (!done) return;
        ++given;
        if (manner_ == Hasty) done();
        if (manner_ == Patient) waiting_.push_back(done);
    }

private:
    // Each play call that brings a callback passes it to take, so the manner is decided in one
    // place. The calls without one give the fight nothing to wait for.
    void playTroopActionResult(int, int, int, FightDone done) override { take(done); }
    void playSkill(int, int, int, int, FightDone done) override { take(done); }
    void playActionEffect(int, int, int, FightDone done) override { take(done); }
    void playTroopAction(int, int, FightDone done) override { take(done); }
    void playTroopActionWithJump(int, int, int, int, int, int, int, FightDone done) override { take(done); }
    void playTroopBehitted(int, int, FightDone done) override { take(done); }
    void playTroopDie(int, int, int, FightDone done) override { take(done); }
    // Army 0 is the attacker. Damage of 127 to his troop at 4 is written as "0:4 127, ", and a
    // number that is no damage as "0:4 +127, ". The order of the entries is part of what gets
    // compared.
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
            // A place with a negative fid holds nobody and is left out. A troop that has fallen
            // stays in, as "0/0c" for no men, no morale and still in chaos. The attacker's troops
            // come first.
            if (troop.fid < 0) continue;
            state << troop.soldiers << '/' << troop.morale << (troop.chaos ? "c" : "")
                  << (troop.dense ? "d" : "") << (troop.guard ? "g" : "") << ' ';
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
    EXPECT_EQ(
        witness.losses,
        "1:0 130, 1:0 155, 1:1 164, 1:0 89, 0:4 127, 1:0 92, 0:0 127, 1:0 52, 0:4 130, 1:0 228, 1:1 287, "
        "0:0 61, 1:0 85, 0:4 107, 1:0 88, 0:0 101, 0:0 101, 1:0 181, 1:1 251, 1:1 98, ");
    // The sums agree with the blows above: the attacker's first troop loses 127, 61, 101 and 101,
    // together 390, and 900 less 390 leaves 510. The defender's two lose 1100 and 800, which is as
    // many as they had.
    EXPECT_EQ(stateOf(fight.duelData()), "510/34 336/0 0/0c 0/34 ");
    EXPECT_EQ(fight.getBout(), 5);
    // Taking one number more shows how many the battle used: a single draw too many or too few
    // would leave the row at another place, even if the losses happened to agree.
    EXPECT_EQ(fight.getRandom(10000), 8050); // the seventieth number
}

// Two troops a side, and what is left after the first turn: soldiers/morale, with c for chaos, d for dense
// and g for guard.
TEST(BattleRules, GiveEachSkillAndStratagemItsEffect) {
    // The attacker's troops at 1 and 4 come first, then the defender's, who begin with 900 men
    // each. 752 is 900 less one blow of 148, 604 is less two of them, and 648 is the attacker's
    // 500 with 148 added. A skill uses up his morale of 150, though kind 2048 brings him the
    // enemy's 60 and 4096 brings him 100; a stratagem leaves the 150 alone.
    const struct {
        bool isSkill;
        // With kind 0, ranges 0 and 8 strike the first defender, 2 strikes both and 5 only the
        // second.
        int kind, range; // of a skill: its bits
        const char* after;
    } cases[] = {
        {true, 0, 0, "500/0 600/50 752/60 900/0 "},
        {true, 0, 2, "500/0 600/50 752/60 752/0 "},
        {true, 0, 5, "500/0 600/50 900/60 752/0 "},
        {true, 0, 8, "500/0 600/50 752/60 900/0 "},
        {true, 1, 0, "500/0 600/50 752/60c 900/0 "},
        {true, 2, 0, "500/0 600/50 752/60c 900/0 "},
        {true, 4, 0, "500/0 600/50 752/60c 900/0 "},
        {true, 8, 0, "500/0 600/50 604/60 900/0 "},
        {true, 16, 0, "500/0 600/50 604/60 900/0 "},
        {true, 32, 0, "500/0d 600/50 752/60 900/0 "},
        {true, 64, 0, "500/0g 600/50 752/60 900/0 "},
        {true, 128, 0, "500/0 600/50 692/60 900/0 "},
        {true, 256, 0, "648/0 600/50 752/60 900/0 "},
        {true, 512, 0, "500/0 600/50 752/40 900/0 "},
        {true, 1024, 0, "500/0 600/50 752/0 900/0 "},
        {true, 2048, 0, "500/60 600/50 752/0 900/0 "},
        {true, 4096, 0, "500/100 600/50 752/60 900/0 "},
        {true, 8192, 0, "500/0 600/50 604/60 900/0 "},
        {true, 16384, 0, "450/0 600/50 752/60 900/0 "},
        {true, 65536, 9, "500/0 600/170 900/60 900/0 "},
        {false, 0, 2, "500/150 600/50 852/60 852/0 "},
        {false, 1, 2, "500/150 600/50 900/60 900/0 "}, // it fails: the numbers of this battle are 7, 7, 7
        {false, 5, 2, "500/150 600/50 900/60 852/0 "},
        {false, 6, 2, "500/150 600/100 900/60 900/0 "},
        {false, 7, 2, "500/150 600/84 900/55 900/0 "},
        {false, 8, 2, "500/150 689/50 900/60 900/0 "},
        {false, 9, 2, "500/150 680/50 900/60 900/0 "},
        {false, 11, 2, "500/150 600/50 900/60 852/0 "},
        {false, 13, 2, "500/150 600/50 900/60 900/0 "}, // nobody knows this one
    };
    int known = 0;
    for (const auto& c : cases) {
        if (c.isSkill) known |= c.kind;
        FightTables tables([&](const std::string& name) {
            Json::Value row;
            if (name == "gen_1") row["soldierId"] = row["skillId"] = 1;
            // Comes after the line for gen_1 and overrules it: when a stratagem is tried, no hero
            // has a skill that could go off instead.
            if (name == "gen_2" || !c.isSkill) row["skillId"] = -1;
            if (name == "sk_1") {
                row["extraEffect"] = c.kind;
                row["effectRangeType"] = c.range;
                row["damageCoefficient"] = 1.5;
            }
            if (name.starts_with("soldier")) row["actDamageIndicial"] = 1;
            if (name == "soldier_1" && !c.isSkill) {
                row["soldierType"] = 2;
                row["actionEffectType"] = c.kind;
                row["actionEffectRangeType"] = c.range;
            }
            return row;
        });
        Json::Value report = read(R"({"aad": {}, "dad": {}, "rs": [7]})");
        report["aad"]["trd"].append(troop(R"({"fid": 1, "gid": 1, "scn": 500, "smn": 1000})"));
        report["aad"]["trd"].append(troop(R"({"fid": 4, "gid": 2, "scn": 600, "smn": 1000})"));
        report["dad"]["trd"].append(troop(R"({"fid": 1, "gid": 2, "scn": 900, "smn": 1000})"));
        report["dad"]["trd"].append(troop(R"({"fid": 4, "gid": 2, "scn": 900, "smn": 1000})"));
        // Loaded as a duel and not as text, so that morale can be set in between. troops is
        // indexed by fid, so 1 and 4 are the places given in the report; the defender's second
        // troop is left as init made it.
        FightDuel duel;
        ASSERT_TRUE(duel.init(report, tables));
        duel.armies[0].troops[1].morale = 150;
        duel.armies[0].troops[4].morale = 50;
        duel.armies[1].troops[1].morale = 60;

        FightControl fight(tables);
        fight.loadData(duel);
        // No view is set, and the fight must get on without one. It is moved only until the
        // defender's turn is no longer below 0, so the outcome is not blurred by later blows.
        fight.play();
        while (fight.isRunning() && fight.duelData().armies[1].turn < 0) fight.update(1);
        EXPECT_EQ(stateOf(fight.duelData()), c.after) << (c.isSkill ? "skill " : "stratagem ") << c.kind;
    }
    practice::World world({.seed = 7});
    const auto rowOf = [&](int skill) { return world.table("sk_" + std::to_string(skill)); };
    // Goes through the world's own skills until a number has no row. A bit that none of the cases
    // above covers, such as 32768, survives the & ~known and fails the test, so a new effect needs
    // a case of its own.
    for (int skill = 0; !rowOf(skill).isNull(); ++skill)
        EXPECT_EQ(rowOf(skill)["extraEffect"].asInt() & ~known, 0) << skill << " promises what nobody does";
}

TEST(BattleRules, KnowAReportAndGradeItsEnd) {
    FightTables tables(threeHeroes);
    FightControl fight(tables);
    const std::string army = R"({"trd": [{"fid": 0, "gid": 1, "scn": 100}]})";
    EXPECT_TRUE(fight.loadData(R"({"rs": [1], "aad": )" + army + R"(, "dad": )" + army + "}"));
    EXPECT_EQ(fight.duelData().building, -1);
    for (const std::string& text : {
             std::string(),
             std::string("<html>404 Not Found</html>"),
             std::string("[]"),
             R"({"rs": [], "aad": )" + army + R"(, "dad": )" + army + "}",
             R"({"rs": [1], "aad": )" + army + "}",
         }) {
        EXPECT_FALSE(fight.loadData(text)) << text;
        EXPECT_EQ(fight.duelData().armies[0].getAliveSoilderNum(), 0) << "of the battle before: " << text;
        fight.replay(); // and it ends nevertheless
    }

    // Each army has 100 men, so the losses can be read as percentages. An attacker with nobody
    // left has lost even if the defender has nobody either, as in the first row; with one man left
    // on each side it is a draw. The result is the sign of the grade.
    const struct {
        int attackerLost, defenderLost, grade, result;
        const char* picture;
    } ends[] = {
        {100, 100, -1, -1, "xibai.png"},
        {100, 80, -2, -1, "xiaobai.png"}, // a fifth is a little more in
                                          // floats
        {100, 0, -5, -1, "wanbai.png"},
        {99, 99, 0, 0, "pingju.png"},
        {99, 100, 1, 1, "xiansheng.png"},
        {50, 100, 3, 1, "shengli.png"},
        {0, 100, 5, 1, "wansheng.png"},
    };
    for (const auto& end : ends) {
        Json::Value report = read(R"({"rs": [1], "aad": )" + army + R"(, "dad": )" + army + "}");
        report["al"] = end.attackerLost;
        report["dl"] = end.defenderLost;
        ASSERT_TRUE(fight.loadData(practice::writeJson(report)));
        EXPECT_EQ(fight.getStartNum(), end.grade) << end.attackerLost << " " << end.defenderLost;
        EXPECT_EQ(fight.duelData().getResult(), end.result);
        EXPECT_STREQ(fight.getResultName(), end.picture);
    }
}

namespace {

// Any army at all: empty, tiny, great, and such as no server should send.
Json::Value anyArmy(std::mt19937& luck) {
    // Both ends are included, so pick(0, 4) is 0 one time in five, and an army is absurd as often.
    const auto pick = [&luck](int low, int high) { return std::uniform_int_distribution(low, high)(luck); };
    const auto stat = [&] { return pick(0, 30) ? pick(0, 2000) : pick(INT_MIN, INT_MAX); };
    const bool isAbsurd = !pick(0, 4);
    Json::Value army;
    for (const char* key : {"dir", "drr", "pir", "kir", "sir", "dor", "blr", "car", "crr"}) {
        // Present one time in four. An ordinary rate reaches at most a third, 100 / 300; an absurd
        // one goes up to 100 / 0.001, which is 100000.
        if (!pick(0, 3)) army[key] = pick(0, 100) / (isAbsurd ? 0.001 : 300.0);
    }
    army["trd"] = Json::arrayValue;
    for (int count = pick(0, 9); count > 0; --count) {
        Json::Value& troop = army["trd"].append({});
        // Counting down gives each ordinary troop a place of its own, for three of them 2, 1 and
        // 0. In an absurd army places may repeat, or lie outside the 0 to 8 that nine troops fill.
        troop["fid"] = isAbsurd ? pick(-2, 10) : count - 1;
        troop["gid"] = isAbsurd ? pick(-5, 80) : pick(1, 60);
        troop["smn"] = pick(0, 2) ? pick(0, 5000) : pick(0, 5);
        troop["scn"] = isAbsurd ? stat() : pick(0, troop["smn"].asInt());
        for (const char* key : {"gcl", "gcc", "gci", "slv", "adm", "sdm", "phd", "skd", "std"})
            troop[key] = isAbsurd ? stat() : pick(0, 1000);
        if (!pick(0, 4)) troop["adi"] = pick(0, 150) / 100.0;
        if (!pick(0, 4)) {
            for (int i = 0; i < 4; ++i) troop["rar"].append(pick(0, 5000));
        }
    }
    return army;
}

} // namespace

// TARROQUIN_BATTLES=10000 for more of them.
TEST(BattleRules, EndAnyBattleAsTheServerSaid) {
    const char* const wanted = std::getenv("TARROQUIN_BATTLES");
    practice::World world({.seed = 5});
    // A fixed seed brings the same armies at each run. That holds only within one standard
    // library, for uniform_int_distribution may draw differently in another; and a change to the
    // draws in anyArmy shifts the armies that follow.
    std::mt19937 luck(5);
    for (int i = 0, count = wanted ? std::atoi(wanted) : 200; i < count; ++i) {
        SCOPED_TRACE(i);
        const bool isTutorial = i % 9 == 0;
        const Json::Value attacker = anyArmy(luck), defender = anyArmy(luck);
        const practice::Battle battle =
            practice::fight(world, practice::Army(attacker), practice::Army(defender), isTutorial);
        const std::string text = practice::writeJson(battle.report);

        std::string losses, state;
        for (const auto manner : {Witness::Patient, Witness::Hasty, Witness::Forgetful, Witness::Patient}) {
            FightControl fight(world.fightTables);
            Witness witness(manner);
            fight.setFightView(&witness);
            fight.setShowFight(isTutorial);
            ASSERT_TRUE(fight.loadData(text));
            if (manner == Witness::Hasty) { // once more from the middle
                fight.play();
                for (int frame = i; frame > 0 && fight.isRunning(); --frame) witness.frame(fight);
                // Replaced in place: the counts and losses of the run that was broken off are
                // gone, while the pointer held by the fight stays good. Battle 40 is begun anew
                // after at most 40 frames, which is 2 seconds of it.
                witness = Witness(manner);
                fight.reStart();
            } else {
                fight.play();
            }
            int frames = 0;
            // The limit keeps a battle that does not end from hanging the test. At 0.05 a frame,
            // 50000 frames are 2500 seconds of battle.
            for (; fight.isRunning() && frames < 50000; ++frames) witness.frame(fight);
            ASSERT_FALSE(fight.isRunning());
            // One frame more, for the callbacks handed over during the last update; without it run
            // would fall behind given.
            witness.frame(fight);

            // The hasty and the forgetful put nothing into waiting_, so their run stays 0.
            EXPECT_EQ(witness.run, manner == Witness::Patient ? witness.given : 0);
            EXPECT_LE(witness.bouts, 30);
            if (losses.empty()) losses = witness.losses;
            EXPECT_EQ(witness.losses, losses);
            if (state.empty()) state = stateOf(fight.duelData());
            EXPECT_EQ(stateOf(fight.duelData()), state);
            for (size_t side = 0; side < 2; ++side) {
                const FightArmy& army = fight.duelData().armies[side];
                // Reckoned in int64_t because armies can hold more men than an int. The loss is
                // kept between 0 and INT_MAX: if 6442450941 fell, lost says 2147483647, and an
                // army that ends with more men than it began with has lost 0.
                const int64_t lost = std::max<int64_t>(0, army.initialSoldiers - army.getAliveSoilderNum());
                EXPECT_EQ(fight.duelData().lost[side], std::min<int64_t>(lost, INT_MAX));
            }
            if (HasFailure()) return;
        }
    }
}

// A report may speak of any number of men.
TEST(BattleRules, CountTheFallenOfTheGreatestArmies) {
    practice::World world({.seed = 7});
    const auto armyOf = [](int troops, int attack) {
        Json::Value army;
        for (int place = 0; place < troops; ++place) {
            Json::Value& troop = army["trd"][place];
            troop["fid"] = place;
            troop["gid"] = 1;
            troop["scn"] = INT_MAX;
            troop["adm"] = troop["sdm"] = attack;
        }
        return practice::Army(army);
    };
    // One troop strikes with the highest attack an int can hold at three that have INT_MAX men
    // each, 6442450941 together. Its count of those it felled must stop at INT_MAX and not wrap
    // round.
    const practice::Battle battle = practice::fight(world, armyOf(1, INT_MAX), armyOf(3, 0));
    FightControl fight(world.fightTables);
    ASSERT_TRUE(fight.loadData(practice::writeJson(battle.report)));
    EXPECT_EQ(fight.getEnd().armies[0].troops[0].felled, INT_MAX);
}

// Whoever leaves a battle, or begins it anew, is never called back by what was still on the screen.
TEST(BattleRules, ForgetWhatIsStillShownOfAnEarlierBattle) {
    practice::World world({.seed = 7});
    const practice::Army army = practice::armyOf(world, "Yue Jin", 5, {1, 14, 4});
    const std::string report = practice::writeJson(practice::fight(world, army, army).report);

    struct Keeper : Witness {
        void playTroopActionWithJump(int, int, int, int, int, int, int, FightDone done) override {
            // Keeping the callback without calling it holds the fight at this blow; the other
            // calls are still answered in the patient manner of Witness.
            kept = done;
        }
        FightDone kept;
    } keeper;
    auto fight = std::make_unique<FightControl>(world.fightTables);
    const auto playToFirstBlow = [&] {
        keeper.kept = {};
        fight->reStart();
        for (int i = 0; i < 100; ++i) keeper.frame(*fight);
        EXPECT_TRUE(keeper.kept); // the battle stands still for as long as the blow takes
    };
    fight->setFightView(&keeper);
    ASSERT_TRUE(fight->loadData(report));

    playToFirstBlow();
    // A copy of its own, which playToFirstBlow does not clear. Nobody called it, so it can only
    // have turned false because the fight began anew.
    const FightDone old = keeper.kept;
    playToFirstBlow();
    EXPECT_FALSE(old);

    fight->stop(); // the result button: the blow is still seen to its end
    keeper.frame(*fight);
    EXPECT_TRUE(fight->isRunning());
    keeper.kept();
    keeper.frame(*fight);
    EXPECT_FALSE(fight->isRunning());
    EXPECT_EQ(keeper.ends, 1);

    playToFirstBlow();
    fight->clear();
    EXPECT_FALSE(keeper.kept);
    playToFirstBlow();
    fight.reset();
    // The fight is gone by now. Its callback is still held here and may be called, but must do
    // nothing, above all not touch what was deleted.
    keeper.kept();
    EXPECT_FALSE(keeper.kept);

    struct Leaver : FightControlDelegate {
        // Deletes the fight from within its own update, so update must not touch the fight again
        // after telling its delegate. The loop below tests the pointer at each step for the same
        // reason.
        void fightDidEnd() override { fight.reset(); }
        std::unique_ptr<FightControl> fight;
    } leaver;
    leaver.fight = std::make_unique<FightControl>(world.fightTables);
    leaver.fight->setDelegate(&leaver);
    ASSERT_TRUE(leaver.fight->loadData(report));
    leaver.fight->play();
    for (int i = 0; leaver.fight && i < 50000; ++i) leaver.fight->update(1);
    EXPECT_FALSE(leaver.fight);
}

// In the game: animations end with finish(), and some are taken away before.
TEST(BattleRules, GoOnWithTheAnimationsOfTheGame) {
    Stage stage;
    engine::Node* const field = stage.show(engine::Node::create());
    struct Figures : Witness {
        engine::Node* field;
        void take(const FightDone& done) override {
            engine::Node* const figure = engine::Node::create();
            field->addChild(figure);
            figure->runAction(engine::act::sequence(engine::act::wait(0.03f), finish(done)));
            // The fifth, tenth, fifteenth figure and so on is removed before its sequence can
            // reach finish. The fight has to go on from there as well, or it would not end within
            // the frames allowed below.
            if (++given % 5 == 0) figure->removeFromParent();
        }
    } figures;
    figures.field = field;

    practice::World world({.seed = 8});
    const practice::Army army = practice::armyOf(world, "Ma Dai", 9, {11, 14, 10, 4, 9, 17});
    const practice::Battle battle = practice::fight(world, army, army);
    GameFight fight;
    std::set<std::string> sounds;
    fight.setPlayEffect([&](const char* file) { sounds.insert(file); });
    fight.setFightView(&figures);
    ASSERT_TRUE(fight.loadData(practice::writeJson(battle.report)));
    fight.play();
    for (int i = 0; i < 50000 && fight.isRunning(); ++i) {
        stage.frame();
        fight.update(1.0f / 60);
    }
    EXPECT_FALSE(fight.isRunning());
    EXPECT_EQ(fight.duelData().armies[0].getAliveSoilderNum(), practice::countSoldiers(battle.armies[0]));
    // Without this the loop over the sounds would pass even if none had been played.
    EXPECT_GT(sounds.size(), 4u);
    for (const std::string& sound : sounds) EXPECT_TRUE(engine::files().exists(sound)) << sound;
}
