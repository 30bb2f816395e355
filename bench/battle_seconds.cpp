// How long one watches a battle, from the closing curtain to its result: the first ones of a newcomer against
// the armies of the first two maps, and those of a grown lord's evening. Levels may be given: battle_seconds
// 45
#include "practice/battles.h"
#include "tests/battlefield.h"
#include "tests/players/beginner.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <vector>

namespace {

// A constant clock and a fixed seed stand behind each evening. The road is returned as a copy,
// since the server and the player end with this function. A level of 1 or less leaves the setup as
// it is.
std::vector<Beginner::Meeting> spendEvening(int level) {
    constexpr int kMinutes = 75;
    practice::Server server(
        {.start = practice::kNoon, .hour = 18, .clock = [] { return int64_t(1'800'000'000); }, .seed = 3});
    if (level > 1) server.setup([level](Json::Value& setup) { setup["newcomersLevel"] = level; });
    Beginner player(server, "Zhao");
    player.play(kMinutes);
    return player.road();
}

// Counts the stage's own time in steps of a tenth, not the time that the run takes. A battle
// without a result is given up at about 300 seconds, and that figure enters the statistics like
// any other.
float watch(Battlefield& field, const Json::Value& report) {
    constexpr int kResult = 130;
    constexpr float kStep = 0.1f, kTooLong = 300;
    float seconds = 0;
    field.open(report);
    // There is no battle yet while the curtain closes, so this must be asked before its children.
    const auto isOver = [&] { return field.battle() && field.battle()->getChildByTag(kResult); };
    for (; !isOver() && seconds < kTooLong; seconds += kStep) field.stage.step(kStep);
    field.battle()->leave();
    field.stage.step(1);
    return seconds;
}

} // namespace

int main(int count, char** words) {
    Stage::prepare();
    std::vector<int> levels = {1, 45};
    if (count > 1) levels.clear();
    for (int i = 1; i < count; ++i) levels.push_back(std::atoi(words[i]));
    practice::World world({.seed = 7});
    std::map<int, std::vector<float>> maps;
    for (const int level : levels) {
        Battlefield field;
        for (const Beginner::Meeting& meeting : spendEvening(level)) {
            for (const Json::Value& row : world.table("wm_" + std::to_string(meeting.map))["armyDatas"]) {
                if (row["id"].asInt() != meeting.army) continue;
                // Fought anew from the army that he led, in a world with its own seed: it need not
                // end as it did in his evening.
                Json::Value report =
                    practice::fight(world, practice::Army(meeting.own), practice::armyOnTheWay(world, row))
                        .report;
                report["tp"] = 0;
                maps[meeting.map].push_back(watch(field, report));
            }
        }
    }
    for (auto& [map, seconds] : maps) {
        // The line below takes the first, the middle and the last, so they must be in order. Of
        // four battles the usual one is the third, at index 4 / 2.
        std::ranges::sort(seconds);
        std::printf("Map %2d  battles %2d  seconds: shortest %2.0f, usual %2.0f, longest %2.0f\n", map + 1,
                    int(seconds.size()), double(seconds.front()), double(seconds[seconds.size() / 2]),
                    double(seconds.back()));
    }
}
