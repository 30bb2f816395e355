// Do lords of different manners fare alike, and does each have somebody who beats him? Lords of a level meet
// one another, and after them usual lords of the campaign with just as many men. In percent of their battles:
// who attacks stands at the left. practice/manners.cpp says who they are.
//
//     manners 15 30 60
#include "practice/manners.h"
#include "bench/often.h"
#include "bench/retinues.h"
#include "practice/battles.h"
#include "practice/realm.h"

#include <array>
#include <cstdio>
#include <cstdlib>

using namespace practice;

namespace {

constexpr int kManners = int(Manner::Count), kLords = 6, kFights = 20;
constexpr const char* kNames[] = {"Riders", "Shields", "Bows", "Schemers", "Champion", "Reapers", "usual"};

double getChance(World& world, const Army& own, const Army& foe) {
    return luck::getChance(fightOften(world.fightTables, duelOf(world, own, foe), kFights));
}

void measure(World& world, int level) {
    std::array<std::vector<Army>, kManners + 1> armies;
    for (const int lord : lordsByZeal()) {
        std::vector<Army>& alike = armies[size_t(mannerOf(lord))];
        if (alike.size() == kLords) continue;
        world.realm.deeds(lord).level = level;
        alike.push_back(world.realm.armyOf(lord));
    }
    const std::vector<Retinue> retinues = retinuesAt(world, level);
    for (size_t i = 0; i < kLords; ++i) {
        Retinue led = retinues[i * retinues.size() / kLords];
        led.resize(std::min(led.size(), countHeroes(level)));
        armies.back().push_back(armyOf(world, "", level, led));
    }
    std::printf("Level %-4d", level);
    for (const char* const name : kNames) std::printf("%10s", name);
    std::printf("%10s\n", "all");
    for (size_t own = 0; own < armies.size(); ++own) {
        std::printf("%-10s", kNames[own]);
        double all = 0;
        for (size_t foe = 0; foe < armies.size(); ++foe) {
            double chance = 0;
            for (const Army& attacker : armies[own]) {
                for (const Army& defender : armies[foe])
                    chance += 100 * getChance(world, attacker, defender) / (kLords * kLords);
            }
            all += chance / double(armies.size());
            std::printf("%10.0f", chance);
        }
        std::printf("%10.0f\n", all);
    }
}

} // namespace

int main(int count, char** words) {
    World world({.project = SOURCE_FOLDER});
    for (int i = 1; i < count; ++i) measure(world, std::atoi(words[i]));
}
