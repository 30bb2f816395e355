/*
 * Breaks a better order down into single moves and has each fought by itself, so that the hint can
 * name the one that helps most. The constructor compares both armies, seek() fights the trials,
 * and getWhom() and getWhere() read the best of them. Where the answer is another formation or
 * somebody at home there are no moves, and both return the words fixed at the start.
 */
#include "Classes/advice/OrderHint.h"

#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/battle/FightRanks.h"

#include <algorithm>

OrderHint::OrderHint(const FightDuel& duel, const FightArmy& better, int formation)
    : trials_(fightTables(), duel, 0) {
    const FightArmy& now = duel.armies[0];
    if (formation >= 0) {
        const int science = ModelFormation::REFERENCE_SCIENCE_ID[formation];
        whom_.words =
            text("FightHint_Shape", gameWorld()->getModelScience()->getScienceRaw(science).getName());
        where_.words = text("FightHint_ShapeAtOnce");
        return;
    }
    for (int to = 0; to < int(better.troops.size()); ++to) {
        const FightTroop& troop = better.troops[size_t(to)];
        if (!fightideas::isThere(troop)) continue;
        const auto stands = std::ranges::find_if(now.troops, [&](const FightTroop& one) {
            return fightideas::isThere(one) && one.gid == troop.gid;
        });
        if (stands == now.troops.end()) {
            whom_.words = text("FightHint_SomebodyAtHome");
            where_ = {troop.gid, text("FightHint_Home", fightideas::nameOf(troop.gid))};
            // The getters take the fixed words only while moves_ is empty, so moves found before
            // this hero must go.
            moves_.clear();
            return;
        }
        const int from = int(stands - now.troops.begin());
        if (from == to) continue;
        // Entry i of moves_ belongs to army i + 1 of the trials, behind the present order, so both
        // lists must grow together. Two heroes who swap places 0 and 4 make two entries, 4 to 0
        // and 0 to 4.
        moves_.push_back({troop.gid, from, to});
        trials_.add(fightideas::afterMove(now, from, to));
    }
}

Reason OrderHint::getWhom() const {
    if (moves_.empty()) return whom_;
    const int hero = getBest().hero;
    return {hero, text("FightHint_Whom", fightideas::nameOf(hero))};
}

Reason OrderHint::getWhere() const {
    if (moves_.empty()) return where_;
    const auto& [hero, from, to] = getBest();
    // Negative leads to the front: from column 2 to column 0 makes -2. Zero is left for a change
    // of row alone.
    const int steps = ranks::columnOf(to) - ranks::columnOf(from);
    const std::string& name = fightideas::nameOf(hero);
    const int others = int(moves_.size()) - 1;
    const std::string room = others == 1  ? " " + text("FightHint_OneMakesRoom")
                             : others > 1 ? " " + text("FightHint_OthersMakeRoom", others)
                                          : "";
    if (ranks::rowOf(to) == ranks::rowOf(from))
        return {hero, text(steps < 0 ? "FightHint_Front" : "FightHint_Back", name) + room};
    constexpr const char* kRows[] = {"FightHint_Row0", "FightHint_Row1", "FightHint_Row2"};
    return {hero, text(steps < 0   ? "FightHint_FrontElsewhere"
                       : steps > 0 ? "FightHint_BackElsewhere"
                                   : "FightHint_Row",
                       name, text(kRows[ranks::rowOf(to)])) +
                      room};
}
