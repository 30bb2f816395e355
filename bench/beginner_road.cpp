// Two beginners on the road from the first army to the first ones of the third map: one does all that pays,
// the other half of it.
//
//     beginner_road 3          for each army the minute in which he came to it, his chance then, the battles
//                              and soldiers that it took, and what he was advised; 3 is their luck. At the
//                              peaks also his chance in better places, and after the advised steps
//                              In the end: how long there was no use for what he had, and where his silver
//                              came from and went
//     beginner_road 3 minutes  also what they could have done in each of the first ninety
//     beginner_road all        the chances of both, and how often they fought, on average over six evenings:
//                              at first sight, with the men whom a victory costs then; in better places;
//                              after the advised steps
//     beginner_road men        against how many men each of them would have won there as often as he should:
//                              for the second map's armies in tools/tables/campaign_armies.py. Who does half
//                              of it also has the advice, so a peak may have some more than that. Their way
//                              changes with these figures: change them by steps, and look again
//     beginner_road places     who should stand where against the first map's armies, for who does half of
//                              it, and how he fares there as the army before wanted it
#include "bench/retinues.h"
#include "practice/battles.h"
#include "rules/battle/FightTrials.h"
#include "tests/players/beginner.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <future>
#include <map>
#include <string>
#include <utility>

namespace {

constexpr int kMostMinutes = 180, kFirstEvening = 90, kThirdMap = 2;
constexpr int kBehindIt = 8; // armies on the third map: the road must not become a wall there

practice::Options evening(uint32_t luck) {
    return {
        .start = practice::kNoon, .hour = 18, .clock = [] { return int64_t(1'800'000'000); }, .seed = luck};
}

// The longest times without a use for his silver, his merit or his orders, and for any of them.
class Idleness {
public:
    void look(int minute, const Beginner::Uses& uses) {
        if (minute < kLessons || minute >= kFirstEvening) return;
        const bool isOfUse[] = {uses.silver, uses.merit, uses.battle,
                                uses.silver || uses.merit || uses.battle};
        for (size_t i = 0; i < std::size(isOfUse); ++i) {
            if (isOfUse[i]) since_[i] = minute;
            longest_[i] = std::max(longest_[i], minute - since_[i]);
        }
    }
    void tell() const {
        std::printf(
            "He had no use for silver for %d minutes, for merit for %d, no battle for %d, and nothing "
            "at all for %d\n",
            longest_[0], longest_[1], longest_[2], longest_[3]);
    }

private:
    static constexpr int kLessons = 10;
    std::array<int, 4> since_{kLessons, kLessons, kLessons, kLessons}, longest_{};
};

// Returns after how many minutes the world was open to him.
int play(practice::Server& server, Beginner& player, bool isByMinutes = false, Idleness* idleness = nullptr) {
    player.measureRoad();
    const int64_t start = server.now();
    int minutes = 0;
    for (int minute = 0; minute < kMostMinutes; minute = int(server.now() - start) / 60) {
        player.play(1);
        const Beginner::Hour& page = player.diary().back();
        if (isByMinutes && minute < kFirstEvening)
            std::printf(
                "%3d  level %2d  silver %6d merit %5d gold %3d food %5d soldiers %5d orders %2d  %s\n",
                minute, page.level, page.goods.at("sl"), page.goods.at("jg"), page.goods.at("gl"),
                page.goods.at("fd"), page.goods.at("sn"), page.goods.at("jl"), player.choices().c_str());
        if (idleness) idleness->look(minute, player.uses());
        if (page.map < kThirdMap)
            minutes = int(server.now() - start) / 60;
        else if (page.armies >= kBehindIt)
            break;
    }
    return minutes + 1;
}

void tell(Beginner::Manner manner, uint32_t luck, bool isByMinutes) {
    practice::Server server(evening(luck));
    Beginner player(server, "Zhao", manner);
    Idleness idleness;
    const int minutes = play(server, player, isByMinutes, &idleness);
    int place = 0, map = 0;
    int64_t lost = 0;
    for (const Beginner::Meeting& meeting : player.road()) {
        place = std::exchange(map, meeting.map) == meeting.map ? place + 1 : 1;
        std::string advice;
        for (const std::string& one : meeting.advice) advice += "; " + one;
        std::printf("%d-%02d %-24s minute %3d  level %2d  chance %3.0f%%", meeting.map + 1, place,
                    meeting.name.c_str(), meeting.minute, meeting.level, 100 * meeting.chance);
        if (meeting.isPeak)
            std::printf(", arranged %3.0f%%, advised %3.0f%%", 100 * meeting.arranged, 100 * meeting.advised);
        std::printf("  fights %2d  lost %5d  beaten after %3d%s%s\n", meeting.fights, int(meeting.lost),
                    meeting.minutes, meeting.isBeaten ? "" : " not yet", advice.c_str());
        lost += meeting.map < kThirdMap ? meeting.lost : 0;
    }
    std::map<std::string, int64_t> earned; // silver, by the orders
    std::map<std::string, std::map<std::string, int64_t>> paid;
    for (const Beginner::Hour& page : player.diary()) {
        for (const auto& [order, amount] : page.silver) earned[order] += amount;
        for (const auto& [good, bill] : page.bills) {
            for (const auto& [order, amount] : bill) paid[good][order] += amount;
        }
    }
    std::printf("The road took %d minutes, %d soldiers and %d food for new ones\n", minutes, int(lost),
                int(paid[practice::kFood]["conscript"]));
    const auto tellSilver = [](const char* way, const std::map<std::string, int64_t>& amounts) {
        std::printf("Silver %s", way);
        for (const auto& [order, amount] : amounts) std::printf(" %s %d", order.c_str(), int(amount));
        std::printf("\n");
    };
    tellSilver("came from", earned);
    tellSilver("went for", paid[practice::kSilver]);
    idleness.tell();
}

// --- on average

struct Evening {
    std::vector<Beginner::Meeting> road;
    int minutes;
};

Evening playEvening(Beginner::Manner manner, uint32_t luck) {
    practice::Server server(evening(luck));
    Beginner player(server, "Zhao", manner);
    const int minutes = play(server, player);
    return {player.road(), minutes};
}

void tellUsual() {
    constexpr uint32_t kFirstLuck = 3, kLastLuck = 8;
    constexpr std::array kManners = {Beginner::Manner::Diligent, Beginner::Manner::HalfDiligent};
    struct Sum {
        std::string name;
        int evenings = 0, fights = 0;
        double chance = 0, cost = 0, arranged = 0, advised = 0;
    };
    std::map<int, std::array<Sum, kManners.size()>> armies;
    std::array<std::vector<std::future<Evening>>, kManners.size()> evenings;
    for (uint32_t luck = kFirstLuck; luck <= kLastLuck; ++luck) {
        for (size_t i = 0; i < kManners.size(); ++i)
            evenings[i].push_back(std::async(std::launch::async, playEvening, kManners[i], luck));
    }
    std::printf("The world opened after");
    for (size_t i = 0; i < kManners.size(); ++i) {
        for (std::future<Evening>& one : evenings[i]) {
            const Evening evening = one.get();
            std::printf(" %d", evening.minutes);
            for (const Beginner::Meeting& meeting : evening.road) {
                Sum& sum = armies[meeting.army][i];
                sum.name = meeting.name;
                ++sum.evenings;
                sum.fights += meeting.fights;
                sum.chance += 100 * meeting.chance;
                sum.cost += 10 * meeting.cost;
                sum.arranged += 100 * meeting.arranged;
                sum.advised += 100 * meeting.advised;
            }
        }
        std::printf(i ? " minutes\n" : " minutes for who does all that pays,");
    }
    for (const auto& [army, both] : armies) {
        std::printf("%d %-24s", army, both[both[0].evenings == 0].name.c_str());
        for (const Sum& sum : both) {
            const double count = std::max(1, sum.evenings);
            std::printf("  |%4.0f, %.1f of ten fall %3.0f %3.0f  fights %3.1f", sum.chance / count,
                        sum.cost / count, sum.arranged / count, sum.advised / count, sum.fights / count);
        }
        std::printf("\n");
    }
}

// --- how many men

constexpr uint32_t kLucks = 8;
constexpr int kFirst = 2001; // the armies before it are for a lord with one hero or two

// How often they shall win there at the first try: each army is harder than the last one, up to the next
// peak.
constexpr double kMaster = 0.5, kPeak = 0.65, kBefore = 0.9, kAfter = 0.97;

double chanceFor(const Json::Value& road, Json::ArrayIndex place) {
    const auto isPeak = [&](Json::ArrayIndex at) { return road[at]["type"] != practice::kOrdinary; };
    if (place + 2 == road.size()) return kMaster;
    return isPeak(place) ? kPeak : isPeak(place + 1) ? kBefore : kAfter;
}

double chanceAgainst(practice::World& world, const Json::Value& own, const Json::Value& row) {
    constexpr int kFights = 60;
    const practice::Army challenger(own), foe = practice::armyOnTheWay(world, row);
    int won = 0;
    for (uint32_t fate = 1; fate <= kFights; ++fate)
        won += practice::fight(world, challenger, foe, false, fate).grade > 0;
    return double(won) / kFights;
}

double menFor(practice::World& world, const Json::Value& own, Json::Value row, double chance) {
    double low = 50, high = 20000;
    for (int i = 0; i < 10; ++i) {
        const double middle = std::sqrt(low * high);
        row["men"] = int(std::lround(middle));
        (chanceAgainst(world, own, row) > chance ? low : high) = middle;
    }
    return std::sqrt(low * high);
}

using Men = std::map<int, std::vector<double>>; // by army, with each luck

// Against whom he led when he first came there.
Men menAgainst(Beginner::Manner manner, uint32_t luck) {
    practice::Server server(evening(luck));
    Beginner player(server, "Zhao", manner);
    for (int minute = 0; minute < kMostMinutes && player.road().size() < 31; ++minute) player.play(1);
    practice::World world({});
    Men men;
    for (const Beginner::Meeting& meeting : player.road()) {
        if (meeting.army < kFirst || meeting.map >= kThirdMap || meeting.own.isNull()) continue;
        const Json::Value& road = world.table("wm_" + std::to_string(meeting.map))["armyDatas"];
        for (Json::ArrayIndex place = 0; place < road.size(); ++place) {
            if (road[place]["id"] != meeting.army) continue;
            men[meeting.army].push_back(menFor(world, meeting.own, road[place], chanceFor(road, place)));
        }
    }
    return men;
}

void countMen() {
    std::vector<std::future<Men>> evenings;
    for (const Beginner::Manner manner : {Beginner::Manner::HalfDiligent, Beginner::Manner::Diligent}) {
        for (uint32_t luck = 1; luck <= kLucks; ++luck)
            evenings.push_back(std::async(std::launch::async, menAgainst, manner, luck));
    }
    std::array<Men, 2> found;
    for (size_t i = 0; i < evenings.size(); ++i) {
        for (const auto& [army, men] : evenings[i].get())
            found[i / kLucks][army].insert(found[i / kLucks][army].end(), men.begin(), men.end());
    }
    const auto usual = [](std::vector<double> men) {
        std::ranges::sort(men);
        return men.empty() ? 0.0 : men[men.size() / 2];
    };
    practice::World world({});
    for (const Json::Value& row : world.table("wm_" + std::to_string(kThirdMap - 1))["armyDatas"]) {
        const int id = row["id"].asInt();
        if (row["type"] != practice::kLegion)
            std::printf("%d %-24s %4d men; %4.0f for who does half of it, %4.0f for who does all\n", id,
                        row["nam"].asCString(), row["men"].asInt(), usual(found[0][id]), usual(found[1][id]));
    }
}

// --- who should stand where

using Order = std::map<int, int>; // heroes by their places

FightArmy inOrder(const FightArmy& army, const Order& order) {
    FightArmy other = army;
    for (FightTroop& troop : other.troops) troop = {};
    for (const auto& [place, hero] : order) {
        FightTroop& troop = other.troops[size_t(place)];
        troop = *std::ranges::find(army.troops, hero, &FightTroop::gid);
        troop.fid = place;
    }
    return other;
}

std::vector<Order> ordersOf(const FightArmy& army) {
    std::vector<int> heroes;
    for (const FightTroop& troop : army.troops) {
        if (troop.fid >= 0) heroes.push_back(troop.gid);
    }
    heroes.resize(std::max<size_t>(heroes.size(), 3)); // so many places are open from the beginning
    std::ranges::sort(heroes);
    std::vector<Order> orders;
    do {
        Order order;
        for (size_t i = 0; i < heroes.size(); ++i) {
            if (heroes[i]) order[kCross[i]] = heroes[i];
        }
        orders.push_back(order);
    } while (std::ranges::next_permutation(heroes).found);
    return orders;
}

void tellPlaces() {
    practice::Server server(evening(3));
    Beginner player(server, "Zhao", Beginner::Manner::HalfDiligent);
    while (player.road().empty() || !player.road().back().map) player.play(1);
    practice::World world({});
    Order before;
    for (const Beginner::Meeting& meeting : player.road()) {
        const Json::Value& road = world.table("wm_" + std::to_string(meeting.map))["armyDatas"];
        const auto row =
            std::ranges::find(road, Json::Value(meeting.army), [](const auto& army) { return army["id"]; });
        FightDuel duel = duelOf(world, meeting.own, practice::armyOnTheWay(world, *row));
        const std::vector<Order> orders = ordersOf(duel.armies[0]);
        const auto fight = [&](const Order& order) {
            FightDuel other = duel;
            other.armies[0] = inOrder(duel.armies[0], order);
            FightTrials trials(world.fightTables, other, 0);
            while (trials.fight()) {
            }
            return trials.getRecord(0);
        };
        const auto worth = [&](const Order& order) {
            const FightTrials::Record record = fight(order);
            return record.getChance() + record.getLeft();
        };
        const Order best = *std::ranges::max_element(orders, {}, worth);
        std::printf("%-24s", meeting.name.c_str());
        for (const auto& [place, hero] : best)
            std::printf(" %s %s,", world.table("gen_" + std::to_string(hero))["name"].asCString(),
                        place == 1   ? "in front"
                        : place == 3 ? "on the wing"
                        : place == 4 ? "behind"
                                     : "at the back");
        const auto tell = [&](const char* when, const Order& order) {
            const FightTrials::Record record = fight(order);
            std::printf(" %s %3.0f%%, %2.0f%% of his men come home", when, 100 * record.getChance(),
                        100 * record.getLeft());
        };
        tell("", best);
        if (before.size() == best.size()) tell("; as before", before);
        std::printf("\n");
        before = best;
    }
}

} // namespace

int main(int count, char** words) {
    if (count > 1 && std::string(words[1]) == "men") return countMen(), 0;
    if (count > 1 && std::string(words[1]) == "all") return tellUsual(), 0;
    if (count > 1 && std::string(words[1]) == "places") return tellPlaces(), 0;
    const bool isByMinutes = count > 2;
    const uint32_t luck = count > 1 ? uint32_t(std::atoi(words[1])) : 3;
    std::printf("Who does all that pays\n");
    tell(Beginner::Manner::Diligent, luck, isByMinutes);
    std::printf("\nWho does half of it\n");
    tell(Beginner::Manner::HalfDiligent, luck, isByMinutes);
}
