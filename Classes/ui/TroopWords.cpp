/*
 * Puts a troop into sentences, from the hero's record and the numbers the fight itself uses.
 * tell() names leader, count and arms and then adds tellOfDeeds(), which joins the written
 * description to what the soldier's values say of strength and weakness. tellOfBlow() stands
 * apart: it asks the battle's own rules whom a place strikes. Nothing is kept between calls.
 */
#include "Classes/ui/TroopWords.h"

#include "Classes/advice/Trials.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/Names.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/battle/FightEdge.h"
#include "rules/battle/FightRanks.h"

#include <algorithm>

namespace {

using Words = std::vector<std::string>;

const ModelHeroRaw& rowOf(int hero) {
    return gameWorld()->getModelGeneral()->getHeroRaw(hero);
}

Words findPrey(const FightSoldier& men) {
    constexpr double kMuch = 0.1; // of a blow
    constexpr const char* kKinds[] = {"TroopWords_Foot", "TroopWords_Horse", "TroopWords_Archers",
                                      "TroopWords_Engines"};
    Words prey;
    for (int kind = 0; kind < int(std::size(kKinds)); ++kind) {
        // getEdge() numbers the kinds from 1, the array from 0.
        if (getEdge(men, kind + 1) >= kMuch) prey.push_back(text(kKinds[kind]));
    }
    // An edge over all four kinds becomes a single word instead of a list.
    return prey.size() == std::size(kKinds) ? Words{text("TroopWords_All")} : prey;
}

// With 0.06 against blows and 0.01 against stratagems, blows land in tough and stratagems in weak;
// 0.03 would be in neither. Each sentence brings its own blank in front, so the result can be
// appended as it is, even when empty.
std::string tellOfStrength(const FightSoldier& men) {
    constexpr double kTough = 0.05, kWeak = 0.01; // usual men lie between them
    Words tough, weak;
    for (const auto& [toughness, what] : {std::pair(men.physicalDamageIndicial, "TroopWords_Blows"),
                                          {men.stratagemDamageIndicial, "TroopWords_Stratagems"}}) {
        if (toughness >= kTough) tough.push_back(text(what));
        if (toughness <= kWeak) weak.push_back(text(what));
    }
    std::string all;
    // The first pair gives the list its type, which lets the others be plain braces.
    for (const auto& [words, sentence] : {std::pair(findPrey(men), "TroopWords_Strong"),
                                          {tough, "TroopWords_Tough"},
                                          {weak, "TroopWords_Weak"}}) {
        if (!words.empty()) all += " " + text(sentence, names::inALine(words));
    }
    return all;
}

} // namespace

std::string troops::tell(int hero, int64_t men) {
    return text("TroopWords_Leads", rowOf(hero).getName(), men, rowOf(hero).getarms()) + " " +
           tellOfDeeds(hero);
}

std::string troops::tellOfDeeds(int hero) {
    return rowOf(hero).getSoldierRaw().getDescription() + tellOfStrength(fightTables().hero(hero).soldier);
}

std::string troops::tellOfBlow(int hero, int place, const std::vector<int>& opposite, bool areFoes) {
    const auto isThere = [&](int other) {
        // A negative number turns into a huge size_t, so it fails the first test, as does a place
        // beyond a short list.
        return size_t(other) < opposite.size() && opposite[size_t(other)] >= 0;
    };
    const int range = fightTables().hero(hero).soldier.actionEffectRangeType;
    Words struck; // once each
    for (int other = 0; other < ranks::kAll; ++other) {
        if (!ranks::strikes(range, ranks::rowOf(place), other, isThere)) continue;
        const ModelHeroRaw& row = rowOf(opposite[size_t(other)]);
        const std::string& name = areFoes ? row.getarms() : row.getName();
        // Two troops of the same arms are named once, at the first one's position.
        if (!std::ranges::count(struck, name)) struck.push_back(name);
    }
    if (struck.empty()) return "";
    return text(areFoes ? "TroopWords_StrikesFoes" : "TroopWords_Strikes", names::inALine(struck));
}
