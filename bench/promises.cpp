// Do maps promise what the windows behind them tell, and do battles bring it? Grown lords look at the
// castles, farms and mines in their reach, open each window, and fight there; then again with ranks that a
// lost battle has thinned:
//
//     promises 5 12 20 30
//
// Of ten battles: how far the map was from the window, how often its colour was another one, and how far the
// window was from real battles.
#include "practice/battles.h"
#include "practice/grown.h"
#include "rules/Messages.h"
#include "rules/ResourceUtil.h"
#include "rules/battle/FightTrials.h"
#include "tests/players/practice_client.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <map>

using namespace practice;

namespace {

// Runs one game server per level given, asks it as a client for map numbers and battle windows,
// and gathers the differences by place and state of the ranks. A round walks farms, mines and
// castles and hands each number with its window's battle to one comparison, which fights that
// battle out in two ways. Rounds come in pairs, full ranks before thinned ones, and a day passes
// after each pair. The sums live as long as the level's onlooker and are printed once, after the
// last day.
constexpr int kReal = 200, kDays = 3;

struct Sums {
    int seen = 0, same = 0, colours = 0, worst = 0;
    double off = 0, wide = 0; // of the real battles; by more than one of ten
};

// Neighbouring numbers can differ in colour: 6 gives 1 and 7 gives 2, while 3 to 6 all share one.
int colourOf(int won) { // as Classes/ui/Scout.h has it
    return won >= 7 ? 2 : won >= 3;
}

class Onlooker {
public:
    // The level goes into the setup before the client plays, as the lord must not join earlier.
    Onlooker(World& world, int level) : world_(world), level_(level) {
        server_.setup([=](Json::Value& setup) { setup["newcomersLevel"] = level; });
        client_.patience = 60'000;
        client_.play("Zhao");
    }

    void look() {
        for (int day = 0; day < kDays; ++day) {
            lookRound("full ranks");
            thin(0.7);
            lookRound("thin ranks");
            thin(1);
            server_.jump(24 * 3600);
        }
        for (const auto& [where, sums] : sums_)
            std::printf("Level %2d %-20s %4d windows: map the same %3.0f%%, another colour %4.1f%%, at worst "
                        "%d off; real battles %.2f off, more than one %4.1f%%\n",
                        level_, where.c_str(), sums.seen, 100.0 * sums.same / sums.seen,
                        100.0 * sums.colours / sums.seen, sums.worst, sums.off / sums.seen,
                        100 * sums.wide / sums.seen);
    }

private:
    // Below 1 this empties "sn" and cuts each hero's "scn", rounding down: 101 at 0.7 leaves 70.
    // With 1 the ranks stay as they are and only "sn" is filled.
    void thin(double left) { // nobody waits in the barracks
        server_.edit([=](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            player["playerInfo"]["sn"] = left < 1 ? 0 : 1'000'000;
            for (Json::Value& hero : player["general"]["agl"]) hero["scn"] = int(left * hero["scn"].asInt());
        });
        client_.ask(messages.hour);
    }

    void lookRound(const std::string& state) {
        const Json::Value farms = client_.ask(messages.farms)[0]["fvi"];
        for (int grid = 0; grid < int(farms.size()); ++grid)
            compare("farms, " + state, farms[grid].asInt(),
                    client_.ask(messages.farms, "[" + std::to_string(grid) + "]")[0]["battle"]);
        // The bracket stays open here, so that the same start serves the page, "[0]", and one mine
        // on it, "[0,3]".
        for (int page = 0; page < 2; ++page) {
            const std::string at = "[" + std::to_string(page);
            const Json::Value mines = client_.ask(messages.mines, at + "]")[0]["svi"];
            for (int grid = 0; grid < int(mines.size()); ++grid)
                compare("mines, " + state, mines[grid].asInt(),
                        client_.ask(messages.mines, at + "," + std::to_string(grid) + "]")[0]["battle"]);
        }
        for (const int kingdom : {2, 3}) {
            int city = 100 * kingdom + 1;
            while (limitOf(city) < level_ && limitOf(city + 1)) ++city;
            const std::string at = "[" + std::to_string(city) + ",0";
            const Json::Value castles = client_.ask(messages.castlesOfCity, at + "]")[2]["lpl"];
            for (const Json::Value& castle : castles) {
                if (!castle.isMember("vi")) continue;
                compare("castles, " + state, castle["vi"].asInt(),
                        client_.ask(messages.castlesOfCity,
                                    at + "," + castle["pi"].asString() + "]")[2]["battle"]);
            }
        }
    }

    int limitOf(int city) { return world_.table("ct_" + std::to_string(city))["levelLimit"].asInt(); }

    void compare(const std::string& where, int promised, const Json::Value& battle) {
        // Leaving before sums_ is touched keeps uncounted places out of the table, so look() never
        // divides by a "seen" of 0.
        if (promised < 0 || battle.isNull()) return;
        FightDuel duel;
        duel.init(battle, world_.fightTables);
        FightTrials trials(world_.fightTables, duel, 0);
        while (trials.fight()) {
        }
        const double chance = trials.getRecord(0).getChance();
        const int told = inTen(chance);
        int won = 0;
        for (int i = 0; i < kReal; ++i)
            won += fight(world_, Army(battle["aad"]), Army(battle["dad"])).grade > 0;
        // In tenths, like the number told: 130 wins of 200 are 6.5, which is 0.5 off a told 7 and
        // 1.5 off a told 5; only the latter counts as wide. At even odds chance alone scatters
        // this by about 0.35.
        const double real = 10.0 * won / kReal, off = std::abs(real - told);
        Sums& sums = sums_[where];
        ++sums.seen;
        sums.same += promised == told;
        sums.colours += colourOf(promised) != colourOf(told);
        sums.worst = std::max(sums.worst, std::abs(promised - told));
        sums.off += off;
        sums.wide += off > 1;
    }

    World& world_;
    const int level_;
    // Must stand after level_, which it reads, and before client_, which is built on it.
    Server server_{{.days = worldAgeFor(level_), .clock = [] { return int64_t(1'800'000'000); }, .seed = 3}};
    PracticeClient client_{server_};
    std::map<std::string, Sums> sums_;
};

} // namespace

int main(int count, char** words) {
    World world({.project = SOURCE_FOLDER});
    for (int i = 1; i < count; ++i) Onlooker(world, std::atoi(words[i])).look();
}
