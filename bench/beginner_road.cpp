// Two beginners on the road from the first army to the third map: one does all that pays, the other half of
// it.
//
//     beginner_road 3          for each army the minute in which he came to it, his chance then, the battles
//     and
//                              soldiers that it took, and what he was advised; 3 is their luck
//     beginner_road 3 minutes  also what they could have done in each of the first ninety
//     beginner_road men        counts the men of these armies for tools/tables/make_campaign.py, so that who
//                              does half beats each when he should. His way changes with them: then
//                              tools/tables/make, and once more, until the figures stay
#include "practice/battles.h"
#include "tests/beginner.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <string>
#include <utility>

using Manner = Beginner::Manner;

namespace {

constexpr int kMostMinutes = 180, kFirstEvening = 90, kThirdMap = 2;

practice::Options evening(uint32_t luck) {
    return {
        .start = practice::kNoon, .hour = 18, .clock = [] { return int64_t(1'800'000'000); }, .seed = luck};
}

void tell(Manner manner, uint32_t luck, bool isByMinutes) {
    practice::Server server(evening(luck));
    Beginner player(server, "Zhao", manner);
    player.measureRoad();
    const int64_t start = server.now();
    for (int minute = 0; minute < kMostMinutes; minute = int(server.now() - start) / 60) {
        player.play(1);
        const Beginner::Hour& page = player.diary().back();
        if (isByMinutes && minute < kFirstEvening)
            std::printf(
                "%3d  level %2d  silver %6d merit %5d gold %3d food %5d soldiers %5d orders %2d  %s\n",
                minute, page.level, page.goods.at("sl"), page.goods.at("jg"), page.goods.at("gl"),
                page.goods.at("fd"), page.goods.at("sn"), page.goods.at("jl"), player.choices().c_str());
        if (page.map >= kThirdMap) break;
    }
    int place = 0, map = 0;
    for (const Beginner::Meeting& meeting : player.road()) {
        place = std::exchange(map, meeting.map) == meeting.map ? place + 1 : 1;
        std::string advice;
        for (const std::string& one : meeting.advice) advice += "; " + one;
        std::printf("%d-%02d %-24s minute %3d  level %2d  chance %3.0f%%  fights %2d  lost %5d  beaten after "
                    "%3d%s%s\n",
                    meeting.map + 1, place, meeting.name.c_str(), meeting.minute, meeting.level,
                    100 * meeting.chance, meeting.fights, int(meeting.lost), meeting.minutes,
                    meeting.isBeaten ? "" : " not yet", advice.c_str());
    }
}

// --- how many men

constexpr uint32_t kLucks = 5;

// When an army shall be met. Its men are counted against whom he leads then: whoever comes earlier finds it
// hard, and grows first.
struct Leg {
    int first, last; // armies
    int minutes[2];
};
constexpr Leg kPlan[] = {{1019, 1020, {15, 17}}, {2001, 2010, {16, 38}}, {2011, 2029, {43, 73}}};

// How often he shall win there at the first try who does half, and who does all that pays.
double wantedChance(const Json::Value& row, Manner manner) {
    constexpr int kLuBu = 2029; // the last one before the open world
    const bool isDiligent = manner == Manner::Diligent;
    if (row["id"] == kLuBu) return isDiligent ? 0.6 : 0.3;
    switch (row["type"].asInt()) {
    case practice::kCommander: return isDiligent ? 0.75 : 0.5;
    case practice::kElite: return isDiligent ? 0.8 : 0.6;
    default: return isDiligent ? 0.95 : 0.8;
    }
}

double chanceAgainst(practice::World& world, const Json::Value& own, const Json::Value& row) {
    constexpr int kFights = 60;
    const Json::Value foe = practice::armyOnTheWay(world, row);
    int won = 0;
    for (uint32_t fate = 1; fate <= kFights; ++fate)
        won += practice::fight(world, own, foe, false, fate).grade > 0;
    return double(won) / kFights;
}

double menFor(practice::World& world, const Json::Value& own, Json::Value row, double chance) {
    double low = 50, high = 10000;
    for (int i = 0; i < 9; ++i) {
        const double middle = std::sqrt(low * high);
        row["men"] = int(std::lround(middle));
        (chanceAgainst(world, own, row) > chance ? low : high) = middle;
    }
    return std::sqrt(low * high);
}

using Evening = std::vector<std::vector<Json::Value>>; // his army in each minute, with each luck

Evening armiesOf(Manner manner) {
    Evening armies(kFirstEvening);
    for (uint32_t luck = 1; luck <= kLucks; ++luck) {
        practice::Server server(evening(luck));
        Beginner player(server, "Zhao", manner);
        const int64_t start = server.now();
        for (size_t minute = 0; minute < armies.size(); ++minute) {
            if (server.now() < start + 60 * int64_t(minute + 1))
                player.play(1); // his last deed may take longer
            armies[minute].push_back(player.army());
        }
    }
    return armies;
}

void countMen() {
    const Evening half = armiesOf(Manner::HalfDiligent), all = armiesOf(Manner::Diligent);
    practice::World world({});
    std::string counted;
    for (const Leg& leg : kPlan) {
        std::vector<Json::Value> road;
        for (const Json::Value& row :
             world.table("wm_" + std::to_string(leg.first / 1000 - 1))["armyDatas"]) {
            if (row["id"].asInt() >= leg.first && row["id"].asInt() <= leg.last) road.push_back(row);
        }
        for (size_t i = 0; i < road.size(); ++i) {
            const size_t minute = size_t(leg.minutes[0]) + i * size_t(leg.minutes[1] - leg.minutes[0]) /
                                                               std::max<size_t>(1, road.size() - 1);
            const auto usual = [&](const Evening& armies, Manner manner) {
                std::vector<double> men;
                for (const Json::Value& own : armies[minute])
                    men.push_back(menFor(world, own, road[i], wantedChance(road[i], manner)));
                std::ranges::sort(men);
                return men[men.size() / 4]; // luck is no excuse
            };
            const double forHalf = usual(half, Manner::HalfDiligent), forAll = usual(all, Manner::Diligent);
            // The peaks of the road are for both, the rest more for him who does half.
            const double weight = road[i]["type"].asInt() == practice::kOrdinary ? 0.6 : 0.35;
            const double wanted = std::pow(forHalf, weight) * std::pow(forAll, 1 - weight);
            // Halfway from where they were, so that they settle.
            const long men = std::lround(std::sqrt(wanted * road[i]["men"].asInt()));
            counted += road[i]["id"].asString() + " | " + std::to_string(men) + "\n";
            std::printf("%d %-24s minute %2d: %4.0f and %4.0f men, so %4ld; before %4d\n",
                        road[i]["id"].asInt(), road[i]["nam"].asCString(), int(minute), forHalf, forAll, men,
                        road[i]["men"].asInt());
        }
    }
    std::ofstream(SOURCE_FOLDER "/tools/tables/beginner_men.txt")
        << "# Written by bench/beginner_road: an army | its men\n"
        << counted;
}

} // namespace

int main(int count, char** words) {
    if (count > 1 && std::string(words[1]) == "men") return countMen(), 0;
    const bool isByMinutes = count > 2;
    const uint32_t luck = count > 1 ? uint32_t(std::atoi(words[1])) : 3;
    std::printf("Who does all that pays\n");
    tell(Manner::Diligent, luck, isByMinutes);
    std::printf("\nWho does half of it\n");
    tell(Manner::HalfDiligent, luck, isByMinutes);
}
