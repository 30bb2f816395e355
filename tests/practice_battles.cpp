// The practice server fights: what a campaign, a duel and a battle of many leave behind.
#include "practice/battles.h"
#include "practice/messages.h"
#include "practice/recruits.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"
#include "rules/battle/FightControl.h"
#include "rules/battle/FightTrials.h"
#include "rules/battle/TeamTrials.h"
#include "tests/players/practice_client.h"

#include <gtest/gtest.h>

#include <set>

using namespace practice;

namespace {

// A lord of that kingdom with these heroes in his formation.
Player lord(World& world, int id, const std::string& name, const std::vector<int>& heroes) {
    // Each hero comes in at level 10 with 400 soldiers and stands in the first formation at his
    // index in the list, so {2, 14, 26} puts 2 at place 0, 14 at place 1 and 26 at place 2.
    Json::Value state = newPlayer(world, id, name);
    for (size_t i = 0; i < heroes.size(); ++i) {
        Json::Value& hero = state["general"]["agl"].append({});
        hero["rid"] = heroes[i];
        hero["glv"] = 10;
        hero["scn"] = 400;
        state["formation"]["fl"][0][Json::ArrayIndex(i)] = heroes[i];
    }
    // The finished state has to be in the document before the Player is made, because the Player
    // is given nothing but the world and the number to find it by.
    world.document["players"][std::to_string(id)] = state;
    return {world, id};
}

// Counts the men of every hero the lord owns, whether or not he stands in a formation.
int64_t soldiersOf(const Player& player) {
    int64_t soldiers = 0;
    for (const Json::Value& hero : player.state["general"]["agl"]) soldiers += hero["scn"].asInt();
    return soldiers;
}

} // namespace

TEST(PracticeCampaign, TakesSoldiersForEachStepOfTheWay) {
    // The clock stands still at 1,800,000,000, so an entry that ends at 1,900,000,000 in the steps
    // below is still running whenever the test gets there.
    Server server({.clock = [] { return int64_t(1'800'000'000); }, .seed = 3});
    PracticeClient client(server);
    client.play("Zhao");
    // The steps share one player, and what a step merges in stays for those after it. With "jl" at
    // 0 army 1001 is refused with 3; the next step sets it to 9 and the same order succeeds, which
    // in turn opens 1002. Changing or moving a row can therefore change the status of later ones.
    const struct {
        const char *with, *arguments; // a part of the player before it, merged in
        int status;
    } steps[] = {
        {R"({})", "[0, 5, false, true]", -1},
        {R"({})", "[0, 1021, false, true]", -1}, // an army for teams
        {R"({})", "[0, 1002, false, true]", 1},
        {R"({})", "[1, 2001, false, true]", 1},
        {R"({"playerInfo": {"jl": 0}})", "[0, 1001, false, true]", 3},
        {R"({"playerInfo": {"jl": 9}})", "[0, 1001, false, true]", 0},
        {R"({"playerInfo": {"sn": 5}})", "[0, 1002, false, true]", 7},
        {R"({"playerInfo": {"sn": 900}, "formation": {"fl": [[-1, 15, -1, 1]]}})", "[0, 1002, false, true]",
         0},
        {R"({"cd": {"cl": [{"id": 50, "ft": 1900000000, "lc": true}]}})", "[0, 1003, false, true]", 2},
        {R"({"cd": {"cl": []}, "formation": {"df": 1}})", "[0, 1003, false, true]", 5},
    };
    for (const auto& step : steps) {
        server.edit(
            [&](Json::Value& document) { merge(*document["players"].begin(), json::parse(step.with)); });
        EXPECT_EQ(client.ask(messages.attackArmy, step.arguments)[0], step.status)
            << step.arguments << step.with;
        // Only the two steps with status 0 lead to a battle; the refused ones have no report to
        // look at.
        if (step.status) continue;

        ASSERT_TRUE(client.hears(messages.battleReport));
        const Json::Value told = client.pushed[messages.battleReport];
        ASSERT_EQ(client.get(server.url("/reports/br_temp/" + told[1].asString())), 200);
        const Json::Value report = client.json(), document = server.document();
        const Json::Value& player = *document["players"].begin();
        EXPECT_EQ(report["tp"], told[2]);
        EXPECT_GT(report["al"], 0);
        // The report holds the soldiers as they marched out, the player's state those he has now.
        // Troops and heroes are matched by hero number, so 400 men in the report and 350 at home
        // add 50, and heroes who stayed at home add nothing.
        int lost = 0;
        for (const Json::Value& troop : report["aad"]["trd"]) {
            for (const Json::Value& hero : player["general"]["agl"])
                lost += hero["rid"] == troop["gid"] ? troop["scn"].asInt() - hero["scn"].asInt() : 0;
        }
        EXPECT_EQ(report["al"], lost);
        EXPECT_GT(report["jg"], 0);
        EXPECT_EQ(report["aad"]["hid"], 71 + player["playerInfo"]["kid"].asInt()) << "his own face";
        EXPECT_GT(report["dad"]["hid"], 80) << "a bandit's";
        EXPECT_EQ(player["mainTarget"]["ts"], 1); // "First Blood"
        // The army's number follows from how many he has beaten on this map: one entry after the
        // first victory makes 1001, two after the second make 1002.
        EXPECT_EQ(client.pushed[messages.armyBeaten][1], int(player["campaign"][0]["dai"].size()) + 1000);
    }
    EXPECT_EQ(client.get(server.url("/reports/br_temp/t999")), 404);
    EXPECT_NE(client.body.find("Not Found"), std::string::npos);

    // The last army of the map opens the next one.
    server.edit([](Json::Value& document) {
        // The last step left "df" at 1, which was refused with 5, so it goes back to 0. The two
        // victories left two entries, and the second is renamed to 1019 so that 1020 is the next
        // army he may attack. Level, sciences and silver are raised so far that he wins.
        Json::Value& player = *document["players"].begin();
        player["formation"]["df"] = 0;
        player["general"]["agl"][0]["glv"] = 150;
        for (const int known : {0, 2, 6, 11}) player["science"]["scl"][known] = 150;
        player["playerInfo"]["sn"] = 9000;
        player["campaign"][0]["dai"][1]["id"] = 1019;
    });
    EXPECT_EQ(client.ask(messages.attackArmy, "[0, 1020, false, true]")[0], Done);
    EXPECT_EQ((*server.document()["players"].begin())["playerInfo"]["gs"], 1000);
}

// Soldiers are cheap, but those who pay for them count who comes home, and forgive.
TEST(PracticeCampaign, PleasesThePeopleWhenSoldiersComeHome) {
    World world({.seed = 4});
    Player zhao = lord(world, 1001, "Zhao", {2, 14});
    const auto levyAfter = [&](int left, int loyalty) { // of two times 400 men
        // Soldiers and loyalty are set back first, so that no call inherits the losses or the mood
        // of the one before and the levies can be compared.
        for (Json::Value& hero : zhao.state["general"]["agl"]) hero["scn"] = 400;
        zhao.state["tax"]["lo"] = 50;
        Army army = armyOf(zhao);
        // The losses fall on the first troop until it is gone, then on the second. With 700 left
        // they keep 300 and 400, with 400 left 0 and 400, and with none left both have 0; max and
        // min keep either from going below nothing or above 400.
        army.troops[0].soldiers = std::max(0, left - 400);
        army.troops[1].soldiers = std::min(400, left);
        keepSoldiers(zhao, army);
        zhao.settle();
        EXPECT_EQ(zhao.state["tax"]["lo"], loyalty) << left;
        return zhao.state["tax"]["sn"].asInt();
    };
    const int usual = levyAfter(800, 50); // nobody has fallen
    // From a loyalty of 50, losing 100 of 800 men gains 12, losing half costs 3 and losing all of
    // them costs 12.
    const int great = levyAfter(700, 62), close = levyAfter(400, 47), none = levyAfter(0, 38);
    EXPECT_GT(great, usual);
    EXPECT_GT(great - close, usual / 15) << "worth some care";
    EXPECT_GT(great - close, close - none) << "a defeat is hardly worse than a victory that wastes an army";
    EXPECT_EQ(city::getLoyaltyFor(100, 800, 160), 0) << "the greatest one";
    zhao.state["tax"]["lo"] = 0; // even then he can go on
    zhao.settle();
    // With a loyalty of 0 he must still get more than a third of what he gets at 50, or a beaten
    // lord could never pay for new soldiers.
    EXPECT_GT(zhao.state["tax"]["sn"].asInt(), usual / 3);
}

// A new lord needs little luck for the first battle and the third. In the one between them it matters who
// stands in front.
TEST(PracticeCampaign, BeginsWithARiddleForTwoHeroes) {
    constexpr int kLiaoHua = 2, kFront = 1, kWing = 3;
    World world({.seed = 4});
    Player zhao = lord(world, 1001, "Zhao", {kLiaoHua});
    zhao.state["general"]["agl"][0]["glv"] = 1;
    // This is a reference into the lord's own state, so the checks further down see where takeIn
    // has put the new hero without asking again.
    Json::Value& places = zhao.state["formation"]["fl"][0];
    // The helper has put his only hero at place 0; the swap moves him to the front, place 1, and
    // leaves place 0 as empty as the front was.
    std::swap(places[0], places[kFront]);
    const auto countVictories = [&](Json::ArrayIndex place) {
        const Json::Value& row = world.table("wm_0")["armyDatas"][place];
        const Army band = armyOnTheWay(world, row);
        EXPECT_GE(band.troops.size(), 3u) << "there is something to see";
        int won = 0;
        // A hundred fights, each with another fate, make the number of victories a percentage too.
        // Silver and troops are filled up before each one, so that no fight begins with the losses
        // of the last.
        for (uint32_t fate = 1; fate <= 100; ++fate) {
            zhao.info[kSoldiers] = 2000;
            fillTroops(zhao);
            won += fight(world, armyOf(zhao), band, false, fate).grade > 0;
        }
        return won;
    };
    EXPECT_GT(countVictories(0), 95);
    // The first battle has to be counted before this call, since it is fought by one hero alone
    // and the later ones by two.
    takeIn(zhao, campaign::kFirstComrade);
    EXPECT_EQ(places[kFront], kLiaoHua);
    EXPECT_EQ(places[kWing], campaign::kFirstComrade);
    EXPECT_LT(countVictories(1), 40) << "as they stand by themselves";
    // Nothing but the two places changes between these counts against the second army. The comrade
    // goes to the front and the first hero to the wing, and that alone has to lift fewer than 40
    // victories to more than 85.
    std::swap(places[kFront], places[kWing]);
    EXPECT_GT(countVictories(1), 85);
    EXPECT_GT(countVictories(2), 95);
}

// Of two lords with the same heroes the one wins who has built what they fear; what he has built besides
// doesn't matter there.
TEST(PracticeCampaign, DependsOnTheBuildingThatAnArmyFears) {
    constexpr int kFights = 60, kPoor = 8;
    World world({.seed = 4});
    Player zhao = lord(world, 1001, "Zhao", {2, 14, 26});
    std::set<int> known;
    for (const Json::Value& row : world.table("wm_2")["armyDatas"]) {
        const int feared = row["fears"].asInt();
        // One army is enough for each feared building. insert tells whether the number is new, so
        // later armies with the same fear are skipped, as are those that fear nothing.
        if (!feared || !known.insert(feared).second) continue;
        SCOPED_TRACE(row["nam"].asString());
        // Builds the castle anew for each count: the good building gets the army's own level, the
        // other two level 8. With 0 for good none of them matches and all three stay poor.
        const auto countVictories = [&](const Army& foe, int good) { // all others are poor
            zhao.state["castle"]["bl"] = Json::arrayValue;
            for (const int building : {buildings::Barracks, buildings::Armoury, buildings::Academy}) {
                Json::Value& own = zhao.state["castle"]["bl"].append({});
                own["rid"] = building;
                own["lv"] = building == good ? row["lev"].asInt() : kPoor;
            }
            int won = 0;
            for (uint32_t fate = 1; fate <= kFights; ++fate)
                won += fight(world, armyAgainst(zhao, armyOf(zhao), row), foe, false, fate).grade > 0;
            return won;
        };
        Army foe = armyOnTheWay(world, row);
        // A foe that a poor lord can hardly ever beat would hide the difference, so he is thinned
        // until the poor lord wins at least 12 of 60 fights. Each turn takes a twentieth, as from
        // 400 to 380 to 361. The division rounds down, so even a single man goes and the numbers
        // can't get stuck.
        while (countVictories(foe, 0) < kFights / 5) {
            for (Troop& troop : foe.troops) troop.mostSoldiers = troop.soldiers = troop.soldiers * 19 / 20;
        }
        // Every count uses the same fates from 1 to 60. A building that has no say must therefore
        // give exactly this number again, while the feared one must give more than 12 victories on
        // top of it.
        const int poor = countVictories(foe, 0);
        for (const int building : {buildings::Barracks, buildings::Armoury, buildings::Academy}) {
            const int won = countVictories(foe, building);
            if (building == feared)
                EXPECT_GT(won, poor + kFights / 5) << building;
            else
                EXPECT_EQ(won, poor) << building;
        }
    }
    // All three buildings have to be feared by somebody on this map, or the loop above would have
    // left one untried.
    EXPECT_EQ(known.size(), 3u);
}

// Nobody fights against the heroes whom he leads himself, but for the great ones who are named.
TEST(PracticeCampaign, IsHeldByCaptainsOfItsOwn) {
    World world({.seed = 4});
    // Goes through the maps from 0 until a table is missing, so maps need numbers without a gap to
    // be looked at.
    for (int map = 0; !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& row : world.table("wm_" + std::to_string(map))["armyDatas"]) {
            SCOPED_TRACE(row["nam"].asString());
            std::set<int> faces;
            int heroes = 0;
            const Army army = armyOnTheWay(world, row);
            if (row["type"] != kLegion) {
                // Writes the count as the scout's words do: 800 stays as it is and 12345 becomes
                // "12,345". One comma is enough for anything below a million.
                std::string men = std::to_string(countSoldiers(army));
                if (men.size() > 3) men.insert(men.size() - 3, ",");
                EXPECT_NE(row["words"].asString().find(men + " "), std::string::npos)
                    << "as the scout has counted";
            }
            for (const Troop& troop : army.troops) {
                const Json::Value& captain = world.table("gen_" + std::to_string(troop.hero));
                ASSERT_FALSE(captain.isNull()) << troop.hero;
                // A captain whose face has his own number is one of the great heroes; the others
                // wear the face of somebody else.
                heroes += captain["headId"] == troop.hero;
                faces.insert(captain["headId"].asInt());
            }
            // A set keeps each face once, so two captains with the same face would make it smaller
            // than the army.
            EXPECT_EQ(faces.size(), army.troops.size()) << "nobody is there twice";
            // The comparison on the right counts as 1 or 0: exactly one great hero in a
            // commander's army, and none in any other.
            EXPECT_EQ(heroes, row["type"] == kCommander) << "a host's may serve him already";
            EXPECT_TRUE(faces.contains(army.portrait)) << "the one that is shown over the battle";
        }
    }
}

// Old reports are fought again, with all that made their armies strong.
TEST(PracticeBattles, AnArmyComesBackFromItsReportAsItWas) {
    World world({.seed = 4});
    Player zhao = lord(world, 1001, "Zhao", {2, 14, 26});
    Army army = armyAgainst(zhao, armyOf(zhao), json::parse(R"({"fears": 2, "lev": 12})"));
    // These values are set so that each has something to lose on the way. The army is written to
    // JSON, read back and written again, and both texts must agree.
    army.kingdom = 2;
    army.cloth = Cloth::White;
    army.healed = 0.3;
    army.boosts = 4;
    army.encouraged = {3, 1};
    army.mostWins = 5;
    const Json::Value report = army;
    EXPECT_EQ(Json::Value(Army(report)), report);
    EXPECT_EQ(report["trd"].size(), 3u);
}

TEST(PracticeBattles, CostBothLordsTheirSoldiers) {
    World world({.seed = 4});
    Player attacker = lord(world, 1001, "Ma Chao", {24, 11, 20}),
           defender = lord(world, 1002, "Xu Chu", {27, 10, 7});
    // Soldiers and levy are noted before the duel because it changes both lords. It is given only
    // the attacker's number, yet the losses are read from the Player made earlier, so that one has
    // to see what changes in the document.
    const int64_t before[] = {soldiersOf(attacker), soldiersOf(defender)};
    const int levy = attacker.levy();
    const Outcome outcome = duel(world, 1001, armyOf(defender));

    // Only the attacker is told, and only once; the push carries the name under which the report
    // can be found.
    ASSERT_EQ(world.pushes.size(), 1u);
    EXPECT_EQ(world.pushes[0].player, 1001);
    EXPECT_EQ(world.pushes[0].msg[1], outcome.report);
    const Json::Value report = json::parse(world.findReport(outcome.report));
    EXPECT_EQ(soldiersOf(attacker), before[0] - report["al"].asInt());
    EXPECT_GT(report["dl"].asInt(), 100);
    EXPECT_EQ(report["lo"], attacker.state["tax"]["lo"]) << "he reads how his people take it";
    EXPECT_LT(report["lec"], 0) << "and what it costs him";
    EXPECT_EQ(report["lec"], attacker.levy() - levy);
    EXPECT_EQ(report["les"], attacker.levy());
    // With 200 fallen defenders he must miss about 20 afterwards. The check for more than 100
    // above keeps that tenth well over the margin of 3, which leaves room for rounding in his
    // three troops.
    EXPECT_NEAR(double(soldiersOf(defender)), double(before[1]) - 0.1 * report["dl"].asInt(), 3)
        << "one in ten is gone for good, since he fights at home in his village";
}

TEST(PracticeBattles, OfManyEndWhenOneSideIsUsedUp) {
    constexpr int kRounds = 12; // with other luck
    World world({.seed = 6});
    // Besides even and uneven fights there are more lines than armies, as in 3 against 1 on 9, and
    // sides with nobody at all.
    const struct {
        int attackers, defenders, lines;
    } cases[] = {{6, 4, 3}, {4, 6, 3}, {5, 5, 5}, {1, 3, 1}, {2, 2, 1}, {3, 1, 9}, {0, 2, 2}, {2, 0, 2}};
    // Twelve rounds in a row take the same case: 0 to 11 the first, 12 to 23 the second. The world
    // is kept throughout, so its luck goes on from round to round.
    for (int round = 0; round < kRounds * int(std::size(cases)); ++round) {
        const auto& c = cases[round / kRounds];
        SCOPED_TRACE(std::to_string(c.attackers) + " against " + std::to_string(c.defenders));
        Team teams[2] = {{.name = "Wolves", .armies = {}, .mostWins = 2}, {.name = "Herons", .armies = {}}};
        for (int i = 0; i < c.attackers + c.defenders; ++i) {
            const std::string name = "Lord " + std::to_string(i);
            // The comparison gives 0 or 1 and so picks the team: with 6 against 4, lords 0 to 5
            // are Wolves and 6 to 9 Herons. No name occurs twice, which the map of survivors below
            // depends on.
            teams[i >= c.attackers].armies.push_back(armyOf(world, name, 5 + i % 3, {1 + i, 14, 4}));
        }
        const auto [report, hasWon] = teamFight(world, teams[0], teams[1], c.lines, 1);

        // Each duel's armies stand as the one before has left them, but for whom their physicians have
        // healed.
        std::map<std::string, int64_t> left;
        for (const Json::Value& duel : report["ri"]) {
            EXPECT_LT(duel["ln"].asInt(), report["lc"].asInt());
            const Json::Value one = json::parse(world.findReport(duel["dd"].asString()));
            for (const auto& [side, lost] : {std::pair("aad", "al"), std::pair("dad", "dl")}) {
                const std::string name = one[side]["nam"].asString();
                const int64_t soldiers = countSoldiers(Army(one[side]));
                // At his first duel a lord is entered with the soldiers he brings, so the check
                // compares them with themselves. If he has 1200 and loses 300, 900 are noted, and
                // he must begin the next duel with at least 900.
                EXPECT_GE(soldiers, left.try_emplace(name, soldiers).first->second) << name;
                left[name] = soldiers - one[lost].asInt();
            }
        }
        // A lord who never fought isn't in the map and so isn't beaten. A team without armies
        // counts as beaten, since all_of holds for an empty list.
        const auto isBeaten = [&](const Team& team) {
            return std::ranges::all_of(team.armies, [&](const Army& army) {
                const auto known = left.find(army.name);
                return known != left.end() && known->second == 0;
            });
        };
        // It can happen that neither side is used up, because Wolves leave after two victories;
        // then this says nothing and the reckoning below decides.
        if (isBeaten(teams[0]) || isBeaten(teams[1])) { // whoever beats the last foe stays
            EXPECT_EQ(hasWon, !isBeaten(teams[0]));
        }

        // As clients reckon it: each attacker has been beaten or has won his due.
        size_t gone = 0;
        // Each victory of a defender removes one attacker, and so does an attacker's last
        // permitted one. One Wolf against three Herons who beats two of them has his two victories
        // and is gone; that makes 1 of 1, and the attack has failed.
        for (const Json::Value& entry : report["ai"][1]) gone += entry["wn"].asUInt();
        for (const Json::Value& entry : report["ai"][0]) gone += entry["wn"] == entry["mw"];
        const bool isWon = c.attackers && (!c.defenders || gone != size_t(c.attackers));
        EXPECT_EQ(hasWon, isWon);
    }
}

// Neither side can hurt the other.
TEST(PracticeBattles, DrawsAreForetoldAsTheyCount) {
    World world({.seed = 6});
    Army army = armyOf(world, "", 20, {1});
    // Both sides get this same army, whose damage is so low that neither can wear the other down.
    army.damage = -0.99;
    for (const int kind : {FightDuel::None, FightDuel::Campaign, FightDuel::Lords}) {
        Json::Value report;
        report["aad"] = report["dad"] = army;
        report["rs"].append(0);
        report["tp"] = kind;
        FightDuel duel;
        ASSERT_TRUE(duel.init(report, world.fightTables));
        FightTrials trials(world.fightTables, duel, 0);
        while (trials.fight()) {
        }
        // Without a kind the draw goes to the attacker, with a chance of 1 and no word of a draw.
        // In the campaign and between lords it counts as a draw and his chance is 0.
        EXPECT_EQ(trials.getRecord(0).getChance(), kind == FightDuel::None) << kind;
        EXPECT_EQ(trials.getRecord(0).isDraw(), kind != FightDuel::None) << kind;
    }
    EXPECT_EQ(chancesOf(world, {"", {army}}, {"", {army}}, 1).victories, 10);
}

// After a lost raid the game fights it again by itself, and tells how often others would have won.
TEST(PracticeBattles, OfManyEndAsOftenAsTheGameForetells) {
    constexpr int kFights = 50, kLines = 3, kHosts = 7;
    World world({.seed = 6});
    // The attackers always stand at 100 percent. Without physicians they meet defenders of 93 to
    // 99 percent, and with 0.3 healed those of 105 to 111, so that neither side is sure to win.
    for (const auto& [healed, weakest] : {std::pair{0.0, 93}, {0.3, 105}}) {
        double told = 0, won = 0;
        for (int percent = weakest; percent < weakest + kHosts; ++percent) {
            std::array<Team, 2> teams;
            std::array<TeamTrials::Team, 2> tried;
            for (const size_t side : {0, 1}) {
                Army army = armyOf(world, "", 20, {1}, side ? percent : 100);
                army.healed = side ? 0 : healed;
                // The same army goes into the server's battle and into the game's forecast, three
                // times on each side, and both use the same limit of victories. Only then can the
                // two results be compared.
                FightArmy same;
                same.init(army, world.fightTables);
                for (int i = 0; i < 3; ++i) {
                    teams[side].armies.push_back(army);
                    tried[side].add(same, teams[side].mostWins);
                }
            }
            // The trials are built around the defenders; the attackers are added as the first
            // candidate, which is why their chance is asked for under 0.
            TeamTrials trials(world.fightTables, tried[1], kLines);
            trials.add(tried[0]);
            while (trials.fight()) {
            }
            // Each of the seven strengths adds a seventh of its chance, and each battle won adds
            // one part in 350, so both sums are averages over the same hosts.
            told += trials.getChance(0) / kHosts;
            for (int i = 0; i < kFights; ++i)
                won += double(teamFight(world, teams[0], teams[1], kLines, 3).isWon) / kFights / kHosts;
        }
        // A margin of 0.06 is 21 of the 350 battles, which leaves room for luck.
        EXPECT_NEAR(told, won, 0.06) << healed;
    }
}
