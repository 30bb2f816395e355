// Chances are told before a battle of any kind, and are true only when the game reckons with the very numbers
// by which the server decides it.
#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/Trials.h"
#include "engine/base/json.h"
#include "practice/arena.h"
#include "practice/ladder.h"
#include "practice/messages.h"
#include "practice/raids.h"
#include "rules/Calendar.h"
#include "rules/Messages.h"
#include "rules/RealmRules.h"
#include "rules/battle/FightTrials.h"
#include "tests/players/loser.h"

#include <gtest/gtest.h>

namespace {

// In the afternoon of the contest for the throne, at a server that answers at once.
class Warlord : public Loser {
public:
    Warlord() : Loser(grownTo(60), {.hour = 15, .season = 0, .seed = 7}) {
        get().state["castle"]["bl"][0]["lv"] = 60;
        get().info["gl"] = 1000;
        get().info["legionId"] = 3;
        get().state["legion"]["si"]["lo"] = 0;
        get().state["tax"]["lo"] = 0; // his people have had enough of him
        for (Json::Value& item : get().state["equip"]["el"])
            item["rf"] = json::parse("[[7, 21], [9, 58]]"); // of 10000
        practice::joinLadder(get());
    }
    practice::World& world() { return get().world; }

    // Calls the server's handler straight from its table. The request must be one the table knows,
    // as the result of find is used at once, and arguments must be the text of a JSON array. Only
    // msg comes back; compare looks for the report of a battle in world().pushes instead.
    Json::Value ask(RequestId request, const std::string& arguments = "[]") {
        practice::Client client{.world = world(), .player = get().id};
        return (*server_.find(int(request)))(client, json::parse(arguments)).msg;
    }

    // A few more wait in the barracks.
    void leadMen(int each) {
        // Sets and does not add, so it can be called before each battle: whatever the last one
        // cost, the next begins with the same column for each hero.
        for (Json::Value& hero : get().state["general"]["agl"]) hero["scn"] = each;
        get().info["sn"] = 5000;
        get().info["jl"] = 10;
        get().state["cd"]["cl"] = Json::arrayValue;
    }

    // What he reads before the battle, against the report of it: of many, his first duel. And whom he would
    // meet next, against what he hears then.
    void compare(const char* kind, const std::function<Json::Value()>& show,
                 const std::function<void()>& fight) {
        // Reckoned before fight runs, since the battle changes the world that show tells of.
        const KnownBattles::Numbers foretold = KnownBattles::numbersOf(foresee(findBattle(show())));
        // Cleared so that the report of an earlier battle cannot be taken for this one.
        world().pushes.clear();
        fight();
        std::string report;
        for (const auto& [player, message, msg] : world().pushes) {
            if (player == get().id && message == messages.battleReport) report = msg[1].asString();
        }
        Json::Value fought = json::parse(world().findReport(report));
        // A copy, because fought is overwritten in the loop below while its duels are still being
        // read. The loop opens them in turn until he himself is the attacker; a report that
        // already names him there, or has no duels, is left as it is.
        const Json::Value duels = fought["ri"];
        for (Json::ArrayIndex i = 0; i < duels.size() && fought["aad"]["idm"] != get().id; ++i)
            fought = json::parse(world().findReport(duels[i]["dd"].asString()));
        FightDuel duel, next;
        ASSERT_TRUE(duel.init(fought, fightTables())) << kind;
        const KnownBattles::Numbers numbers = KnownBattles::numbersOf(duel);
        ASSERT_EQ(numbers.size(), foretold.size());
        for (size_t i = 0; i < numbers.size(); ++i) EXPECT_EQ(numbers[i], foretold[i]) << kind << " " << i;

        // show is asked a second time, after the battle. Where it no longer offers one that can be
        // read, there is no next enemy to compare.
        if (duel.type == FightDuel::None || !next.init(findBattle(show()), fightTables())) return;
        const double men = double(next.armies[1].initialSoldiers); // some have come since
        // The allowance is a five-hundredth: of 5000 men, 10 more or fewer still pass.
        EXPECT_NEAR(double(getNextTry(duel).armies[1].initialSoldiers), men, 0.002 * men) << kind;
    }

private:
    // Takes the first part that holds a battle and gives null if none does. isObject is asked
    // first because isMember must not be asked of a number or a list.
    static Json::Value findBattle(const Json::Value& told) {
        for (const Json::Value& part : told) {
            if (part.isObject() && part.isMember("battle")) return part["battle"];
        }
        return {};
    }

    practice::Messages server_;
};

} // namespace

TEST(BattleNumbers, AreThoseOfTheServer) {
    Warlord lord;
    practice::World& world = lord.world();
    const Json::Value throne = lord.ask(messages.throne, "[0]")[0],
                      rival = lord.ask(messages.arena)[1]["es"][1];
    const practice::Roll<practice::Lord> lords = world.realm.lords();
    const practice::Lord foe = *std::ranges::find_if(lords, [&](const practice::Lord& other) {
        return other.kingdom > 0 && other.level < lord->level() &&
               realm::isWorthy(other.level, lord->level());
    });
    const std::vector<int> castles = world.realm.castles(foe.city);
    // Whole division turns his place in the city's list into a page: places 0 to kCastlesAPage - 1
    // are page 0, the next as many are page 1.
    const int page =
        int(std::ranges::find(castles, foe.id) - castles.begin()) / practice::Realm::kCastlesAPage;
    const auto list = [](auto... numbers) {
        return json::make(std::vector<int>{numbers...}).toStyledString();
    };
    // Each row tells what to ask to see a battle, then what to ask to fight it. The texts are made
    // once, before the first battle, so the ladder place in the arena's order is the one he held
    // then.
    const struct {
        const char* kind;
        RequestId show;
        std::string about;
        RequestId attack;
        std::string order;
    } kKinds[] = {
        {"campaign", messages.campaignMap, "[5, 6003]", messages.attackArmy, "[5, 6003, false, false]"},
        {"farm", messages.farms, "[3]", messages.takeFarm, "[3, false]"},
        {"mine", messages.mines, "[0, 3]", messages.takeMine, "[0, 3, false]"},
        {"castle", messages.castlesOfCity, list(foe.city, page, foe.id), messages.attackCastle,
         "[" + std::to_string(foe.id) + ", false]"},
        {"arena", messages.arena, list(rival["pid"].asInt()), messages.fightInArena,
         list(rival["pid"].asInt(), rival["er"].asInt(), practice::Ladder(world).placeOf(lord->id))},
        {"throne", messages.throne, list(0, throne["p1"]["id"].asInt()), messages.challengePrince, "[1]"}};
    for (const auto& [kind, show, about, attack, order] : kKinds) {
        lord.leadMen(300);
        lord.compare(
            kind, [&] { return lord.ask(show, about); }, [&] { lord.ask(attack, order); });
    }
}

// His legion's arts count where it marches, and what he has done for his men.
TEST(BattleNumbers, OfManyAreThoseOfTheServer) {
    Warlord lord;
    practice::World& world = lord.world();
    lord.leadMen(100'000);
    ASSERT_EQ(lord.ask(messages.foundTeam, "[3, 4020, 0, 2, true]")[0], 0);
    // Twenty steps of 20 bring the clock 400 further, with the raids passed after each step. One
    // raid must be left afterwards, as its id is read from raids[0].
    for (int i = 0; i < 20; ++i) {
        world.clock.jump(20);
        practice::passRaids(world);
    }
    ASSERT_EQ(world.raids.size(), 1u);
    lord.compare(
        "raid", [&] { return lord.ask(messages.raidTeams, "[3, 4020, 4020]"); },
        [&] { lord.ask(messages.attackAsTeam, "[" + std::to_string(world.raids[0].id) + "]"); });

    const int64_t evening = world.timeOf(world.hour().day, calendar::siege::kGatherings[0].begin);
    world.clock.jump(double(evening + 2 - world.now()));
    lord.ask(messages.siege, "[0]");
    Json::Value& siege = world.document["realm"]["sieges"]["0"];
    // Legion 3 is his own, by the legionId given him in the constructor.
    siege["tonight"]["by"] = json::parse("[3]");
    siege["ol"] = 0;
    ASSERT_EQ(lord.ask(messages.joinSiege, "[0]")[0], 0);
    for (int i = 0; i < 20; ++i) lord.ask(messages.boostSiege, "[0, true]");
    lord.compare(
        "siege", [&] { return lord.ask(messages.siegeTeams, "[0]"); },
        [&] {
            // No request begins this battle. The clock passes 900 and the siege is asked about
            // again, and by then the report must be among the pushes.
            world.clock.jump(900);
            lord.ask(messages.siege, "[0]");
        });
}
