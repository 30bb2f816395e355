/*
 * Turns the counts of many trial battles into short sentences on why an army does well or badly.
 * heroesOf works out, for each living troop, what becomes of it in an average battle: when it
 * falls, who costs it men, who shields it and whose first blows reach it. findWound picks the
 * worst fate among these, and findCause adds how the strikers get at him. findChange runs heroesOf
 * for two line-ups and words the biggest difference that goes the same way as the score. The
 * remaining functions read one place straight from the record, where the counts are still sums
 * over all battles.
 */
#include "Classes/advice/FightReasons.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/Names.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/battle/FightRanks.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <map>

namespace {

using Record = FightTrials::Record;
using TroopFate = FightTrials::Fate;
using reasons::Course;

const ModelHeroRaw& rowOf(const FightTroop& troop) {
    return gameWorld()->getModelGeneral()->getHeroRaw(troop.gid);
}

std::string armsOf(const FightTroop& troop) { // within a sentence
    std::string arms = rowOf(troop).getarms();
    // tolower is undefined for a negative char, hence the cast. The lowered name is also the key
    // of Strikers and Blows, so whatever is looked up or compared there has to come through here.
    for (char& letter : arms) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return arms;
}

// Who strikes a troop: men lost to each kind of their soldiers, in a battle.
using Strikers = std::map<std::string, double>;
// Turns the sums over all battles into men per battle and adds up foes with the same arms: 300 and
// 100 men lost to two archer troops in 20 battles make one entry of 20. Callers must see to it
// that fights isn't 0.
Strikers strikersOf(const TroopFate& fate, int fights, const FightArmy& foe) {
    Strikers strikers;
    for (size_t place = 0; place < foe.troops.size(); ++place) {
        if (fate.lostTo[place] > 0) strikers[armsOf(foe.troops[place])] += fate.lostTo[place] / fights;
    }
    return strikers;
}

// Empty when it is a bit of everybody.
std::string findWorst(const Strikers& strikers) {
    // One kind is named only if it does at least half of the damage. With 50, 30 and 20 the first
    // is named; with 40, 35 and 25 nobody is. On an even split the name first in the alphabet
    // wins, as the map is sorted.
    constexpr double kMost = 0.5;
    double all = 0;
    for (const auto& [arms, men] : strikers) all += men;
    const auto worst = std::ranges::max_element(strikers, {}, [](const auto& one) { return one.second; });
    return worst != strikers.end() && worst->second >= kMost * all ? worst->first : "";
}

std::string by(const Strikers& strikers) { // after somebody's fall
    const std::string arms = findWorst(strikers);
    return arms.empty() ? "" : text("FightReason_By", arms);
}

// Whose first blow, or skill, hits a hero: by their arms, with all who are hit at once.
using Blows = std::map<std::string, std::vector<std::string>>;

struct Hero { // and what becomes of him, in a usual battle
    int id;
    size_t place;
    std::string name;
    // A mixture after heroesOf: left, harm and healed are per battle, while fell, first, rounds
    // and lostTo are still sums, so these must be held against the number of fights.
    TroopFate fate;
    // 0 when he doesn't fall in more than half of the battles, so it can't be compared as a plain
    // number: 0 is later than any round.
    int round;
    double men; // that stand at the end
    Strikers strikers;
    std::string shield; // who stands before him in his row
    Blows blows;
    int hits; // foes, by his own
    bool isHitBy(const std::string& arms) const { return blows.contains(arms); }
};

// The places there that one of them hits first, by whatever he does.
std::vector<size_t> getHit(const FightTroop& striker, size_t from, const FightArmy& army) {
    const auto isThere = [&](int place) { return army.troops[size_t(place)].isAlive(); };
    const FightHero& hero = striker.hero();
    std::vector<size_t> most;
    for (const int range : {hero.soldier.actionEffectRangeType, hero.skill.effectRangeType}) {
        std::vector<size_t> hit;
        for (int place = 0; place < ranks::kAll; ++place)
            if (ranks::strikes(range, ranks::rowOf(int(from)), place, isThere)) hit.push_back(size_t(place));
        // The wider of the two counts, the soldiers' blow or the hero's skill. On a tie the
        // soldiers' blow stays, since it is tried first.
        if (hit.size() > most.size()) most = hit;
        // Without a skill the second range means nothing, so only the soldiers' blow is measured.
        if (hero.skillId < 0) break;
    }
    return most;
}

Blows blowsAt(const FightArmy& army, size_t place, const FightArmy& foe) {
    Blows blows;
    for (size_t from = 0; from < foe.troops.size(); ++from) {
        if (!foe.troops[from].isAlive()) continue;
        const std::vector<size_t> hit = getHit(foe.troops[from], from, army);
        if (!std::ranges::count(hit, place)) continue;
        std::vector<std::string>& names = blows[armsOf(foe.troops[from])];
        // Of several foes with the same arms the one who hits most at once is kept: if one reaches
        // two troops and another three, the three names stay. As hit contains this place, a new
        // entry is never left empty.
        if (names.size() >= hit.size()) continue;
        names.clear();
        for (const size_t one : hit) names.push_back(rowOf(army.troops[one]).getName());
    }
    return blows;
}

std::string shieldOf(const FightArmy& army, size_t place) {
    constexpr size_t kStep = ranks::kSide;
    // Goes forward one rank at a time and stops at the nearest living troop. The places are
    // unsigned, so the check before the subtraction keeps it from wrapping round in the front
    // rank.
    for (size_t front = place; front >= kStep;) {
        front -= kStep;
        if (army.troops[front].isAlive()) return rowOf(army.troops[front]).getName();
    }
    return "";
}

std::vector<Hero> heroesOf(const Course& course, const FightArmy& foe) {
    std::vector<Hero> heroes;
    const int fights = course.record.fights;
    // Without any fights the loop doesn't run, which also guards the divisions below. Fallen
    // troops are skipped, so an index into the result is not a place; use Hero::place for that.
    for (size_t place = 0; fights && place < course.army.troops.size(); ++place) {
        const FightTroop& troop = course.army.troops[place];
        if (!troop.isAlive()) continue;
        TroopFate fate = course.record.fates[0][place];
        const int round = reasons::getRound(fate, fights);
        for (double* const sum : {&fate.left, &fate.harm, &fate.healed}) *sum /= fights;
        // left is by now the average share of his men who survive: 0.25 of 200 soldiers gives 50
        // men.
        heroes.push_back({troop.gid, place, rowOf(troop).getName(), fate, round, fate.left * troop.soldiers,
                          strikersOf(fate, fights, foe), shieldOf(course.army, place),
                          blowsAt(course.army, place, foe), int(getHit(troop, place, foe).size())});
    }
    return heroes;
}

// --- what has changed for one of them. Whoever falls sooner does less, too: that he falls is the cause. What
// was so before the change explains nothing, and isn't told.

// Whose blows no longer reach him; or who takes them for him now.
std::string since(const Hero& before, const Hero& now) {
    // How many men fewer each kind costs him now. Archers 30 and riders 20 before, archers 5 and
    // riders 20 now, leaves 25 and 0, so the archers are the ones to name. A kind that no longer
    // harms him counts in full.
    Strikers fewer = before.strikers;
    for (auto& [arms, men] : fewer) {
        const auto known = now.strikers.find(arms);
        if (known != now.strikers.end()) men = std::max(0.0, men - known->second);
    }
    const std::string arms = findWorst(fewer);
    // Fewer losses alone don't prove that he is out of reach: their first blow must have hit him
    // before and miss him now, and they mustn't still be his main trouble.
    const bool isSafe = before.isHitBy(arms) && !now.isHitBy(arms) && findWorst(now.strikers) != arms;
    if (isSafe) return text("FightReason_Since", arms);
    return now.shield.empty() || now.shield == before.shield ? "" : text("FightReason_Behind", now.shield);
}

std::string tellOfGain(const Hero& before, const Hero& now, bool isHisLife, bool heals) {
    // Round 0 means that he stands to the end, so going from round 3 to 0 is longer, and from 0 to
    // 3 is not.
    const bool standsLonger = before.round && (!now.round || now.round > before.round);
    if (!standsLonger && !isHisLife)
        return heals                    ? text("FightReason_HealsMore", now.name)
               : now.hits > before.hits ? text("FightReason_HitsMore", now.name, now.hits)
                                        : text("FightReason_FellsMore", now.name);
    const std::string words = !standsLonger ? text("FightReason_Keeps", now.name)
                                            : text(now.round              ? "FightReason_Later"
                                                   : now.fate.healed >= 1 ? "FightReason_StandsAndHeals"
                                                                          : "FightReason_Stands",
                                                   now.name);
    return words + since(before, now);
}

std::string tellOfLoss(const Hero& before, const Hero& now, bool isHisLife, bool heals) {
    const bool fallsSooner = now.round && (!before.round || now.round < before.round);
    // Only when his own fall isn't the matter is it told what he does less of.
    if (!isHisLife && !fallsSooner)
        return heals                                    ? text("FightReason_HealsLess", now.name)
               : now.hits > 1 && now.hits < before.hits ? text("FightReason_HitsFewer", now.name, now.hits)
                                                        : text("FightReason_FellsLess", now.name);
    // The mirror of since: what each kind costs him beyond what it did before, with new kinds in
    // full.
    Strikers more = now.strikers; // than before
    for (auto& [arms, men] : more) {
        const auto known = before.strikers.find(arms);
        if (known != before.strikers.end()) men = std::max(0.0, men - known->second);
    }
    std::string arms = findWorst(more);
    if (arms != findWorst(now.strikers)) arms.clear(); // the arrows come from others
    if (now.isHitBy(arms) && !before.isHitBy(arms)) {
        const std::vector<std::string>& together = now.blows.at(arms);
        return together.size() > 1 ? text("FightReason_Together", arms, names::inALine(together))
                                   : text("FightReason_Found", arms, now.name);
    }
    if (fallsSooner) return text(before.round ? "FightReason_Sooner" : "FightReason_Falls", now.name);
    return arms.empty() ? text("FightReason_Loses", now.name) : text("FightReason_LosesTo", now.name, arms);
}

// How those of one kind strike, if that is why he is struck: others may have stood in their way first, or it
// is their captain's skill that reaches him. Below 0 then.
int findRange(const std::string& arms, const FightArmy& foe, const FightArmy& own, size_t place) {
    const auto isThere = [&](int one) { return own.troops[size_t(one)].isAlive(); };
    for (size_t from = 0; from < foe.troops.size(); ++from) {
        const FightTroop& striker = foe.troops[from];
        if (!striker.isAlive() || armsOf(striker) != arms) continue;
        const int range = striker.hero().soldier.actionEffectRangeType;
        // The first living troop of that kind whose soldiers reach him decides, even if others of
        // the kind strike differently.
        if (ranks::strikes(range, ranks::rowOf(int(from)), int(place), isThere)) return range;
    }
    return -1;
}

// Whether other foes hit him now.
bool isElsewhere(const Hero& before, const Hero& now) {
    // Compares only the kinds of arms, not who is hit along with him. Both maps are sorted by key,
    // so going through them side by side is enough.
    return !std::ranges::equal(before.blows, now.blows, {}, &Blows::value_type::first,
                               &Blows::value_type::first);
}

} // namespace

int reasons::getRound(const TroopFate& fate, int fights) {
    // The average is taken over the battles in which he fell, not over all. With 10 fights, 6
    // falls and 21 rounds in sum, 12 > 10 holds and 3.5 rounds to 4; with 5 falls it is 0. No
    // falls fail the test as well, so nothing is divided by 0.
    return 2 * fate.fell > fights ? int(std::lround(double(fate.rounds) / fate.fell)) : 0;
}

Reason reasons::findWound(const Course& now, const FightArmy& foe) {
    constexpr double kSeldom = 0.2, kScratch = 0.05; // of all battles, of his men
    const std::vector<Hero> heroes = heroesOf(now, foe);
    if (heroes.empty()) return {};
    const int fights = now.record.fights;
    const auto first = std::ranges::max_element(heroes, {}, [](const Hero& hero) { return hero.fate.first; });
    const auto weakest =
        std::ranges::max_element(heroes, {}, [](const Hero& hero) { return hero.fate.fell; });
    const auto isSooner = [&](const Hero& hero) { return hero.round && hero.round < first->round; };
    // Falling first in most battles isn't enough: if his round is 3 and another's is 2, the reader
    // would see a contradiction, so the one who falls most often is told of instead.
    const bool isFirst = first->round && 2 * first->fate.first > fights && // also by the rounds that he reads
                         std::ranges::none_of(heroes, isSooner);
    const Hero* hero = isFirst ? &*first : &*weakest;
    if (hero->round)
        return {hero->id, text(isFirst ? "FightReason_FallsFirst" : "FightReason_Falls", hero->name) +
                              by(hero->strikers) + "."};
    // Here he falls in at most half of the battles, but in a fifth or more: 20 to 50 of 100.
    if (hero->fate.fell >= kSeldom * fights)
        return {hero->id, text("FightReason_Sometimes", hero->name) + by(hero->strikers) + "."};
    // By the share of his men, not their number, so a small troop that is nearly wiped out comes
    // before a large one with more dead.
    hero = &*std::ranges::min_element(heroes, {}, [](const Hero& one) { return one.fate.left; });
    if (hero->fate.left > 1 - kScratch) return {hero->id, text("FightReason_Scratch")};
    const std::string arms = findWorst(hero->strikers);
    return {hero->id, arms.empty() ? text("FightReason_Suffers", hero->name)
                                   : text("FightReason_SuffersFrom", hero->name, arms)};
}

Reason reasons::findCause(const Course& now, const FightArmy& foe) {
    Reason cause = findWound(now, foe);
    const std::vector<Hero> heroes = heroesOf(now, foe);
    const auto hero = std::ranges::find(heroes, cause.hero, &Hero::id);
    if (hero == heroes.end()) return cause;
    const std::string arms = findWorst(hero->strikers);
    if (arms.empty()) {
        // With no single kind to blame, the only thing left to explain it is that nobody living
        // stands before him.
        if (hero->shield.empty()) cause.words += " " + text("FightCause_InFront");
        return cause;
    }
    const int range = findRange(arms, foe, now.army, hero->place);
    // The number of the range is part of the key, so each range that findRange can return needs a
    // text of its own.
    if (range >= 0) cause.words += " " + text(formatString("FightCause_%d", range));
    return cause;
}

// Only what goes the way of the whole: a sentence that praises an order which has cost him battles would be
// true and no help.
Reason reasons::findChange(const Course& before, const Course& after, const FightArmy& foe) {
    constexpr double kLittle = 0.03; // of the score
    constexpr double kFew = 0.01;    // of all his men
    if (!before.record.fights || !after.record.fights) return {};
    const double gain = after.record.getScore() - before.record.getScore();
    if (std::abs(gain) < kLittle) return {};
    // Multiplying by it makes every change that agrees with the score positive: when the score has
    // dropped, 40 men fewer count as +40 and a hero who does better is passed over.
    const double way = gain > 0 ? 1 : -1;
    const std::vector<Hero> then = heroesOf(before, foe), now = heroesOf(after, foe);
    const auto gone = std::ranges::find_if(
        then, [&](const Hero& hero) { return !std::ranges::count(now, hero.id, &Hero::id); });
    const bool isAnyGone = gone != then.end();
    const bool heals = std::ranges::any_of(now, [](const Hero& hero) { return hero.fate.healed >= 1; });
    Reason best;
    // Starts as the least that is worth a word, 20 men for an army of 2000, and then holds the
    // weight of the best reason so far.
    double most = kFew * double(after.army.getAliveSoilderNum());
    for (const Hero& hero : now) {
        const auto known = std::ranges::find(then, hero.id, &Hero::id);
        const bool isNew = known == then.end();
        // A newcomer is compared with himself, so his men, his round and his blows show no change.
        // Only harm and healing, set against the fate of the one who left, can speak for him.
        Hero was = isNew ? hero : *known;
        if (isNew) was.fate = isAnyGone ? gone->fate : TroopFate(); // measured by whose place he has taken
        const double changes[] = {hero.men - was.men, hero.fate.harm - was.fate.harm,
                                  hero.fate.healed - was.fate.healed};
        for (size_t kind = 0; kind < std::size(changes); ++kind) {
            const bool isHisLife = kind == 0, isTurn = (hero.round > 0) != (was.round > 0);
            const bool isPlain = isTurn || isElsewhere(was, hero); // it is seen at once
            // A change in his survival counts twice if he now falls or no longer does, or if other
            // kinds hit him: 30 men then outweigh 50 of harm.
            const double men = way * changes[kind] * (isHisLife && isPlain ? 2 : 1);
            if (men <= most) continue;
            most = men;
            best = {hero.id, (gain > 0 ? tellOfGain : tellOfLoss)(was, hero, isHisLife, kind == 2)};
            if (!isNew) continue;
            const bool isNoHealer = kind == 2 && hero.fate.healed < 1; // in the place of one
            // Replaces the words just made, since for a newcomer it matters whose place he has.
            // The last case still needs them, as it builds its comparison around them.
            best.words =
                !isAnyGone ? text("FightReason_Joins", hero.name)
                : isNoHealer
                    ? (heals ? text("FightReason_Missed", gone->name) : text("FightReason_NobodyHeals"))
                : kind == 2 && was.fate.healed < 1 ? text("FightReason_HealsInstead", hero.name, gone->name)
                                                   : text("FightReason_Than", best.words, gone->name);
        }
    }
    if (gain > 0 || !isAnyGone || now.size() >= then.size()) return best;
    // Reached only when the score has dropped and fewer heroes fight than before. What the absent
    // one did in a battle is weighed against the best reason found among those who are left.
    const double missed = gone->fate.harm + gone->fate.healed; // nobody stands there in his stead
    return missed > most ? Reason{gone->id, text("FightReason_Missed", gone->name)} : best;
}

std::string reasons::tellOfHero(const Course& now, const FightArmy& foe, size_t place) {
    const TroopFate& fate = now.record.fates[0][place];
    const int fights = now.record.fights;
    // Has to come before strikersOf, which divides by fights.
    if (!fights || !now.army.troops[place].isAlive()) return "";
    const Strikers strikers = strikersOf(fate, fights, foe);
    if (const int round = getRound(fate, fights)) return text("FightStory_Falls", round) + by(strikers) + ".";
    const std::string arms = findWorst(strikers);
    return arms.empty() ? text("FightStory_Stands") + "." : text("FightStory_StandsAgainst", arms);
}

std::string reasons::tellOfFoe(const Course& now, size_t place) {
    const TroopFate& fate = now.record.fates[1][place];
    if (!now.record.fights) return "";
    const int round = getRound(fate, now.record.fights);
    std::string words = (round ? text("FightStory_Falls", round) : text("FightStory_Stands")) + ".";
    if (const int victim = findVictim(now, place); victim >= 0)
        words += " " + text("FightStory_Strikes", rowOf(now.army.troops[size_t(victim)]).getName());
    return words;
}

std::vector<int> reasons::findStrikers(const Course& now, const FightArmy& foe, size_t place) {
    constexpr double kPart = 0.5; // of what the worst of them does
    const TroopFate& fate = now.record.fates[0][place];
    // At least 1, as this is reached without a check for fights. Dividing doesn't change which
    // kind is the worst.
    const std::string arms = findWorst(strikersOf(fate, std::max(1, now.record.fights), foe));
    std::vector<int> strikers;
    double most = 0;
    for (size_t from = 0; from < foe.troops.size(); ++from) {
        if (fate.lostTo[from] <= 0 || armsOf(foe.troops[from]) != arms) continue;
        strikers.push_back(int(from));
        most = std::max(most, double(fate.lostTo[from]));
    }
    // A second pass, because the most is known only after all have been seen. Of 40, 25 and 10 men
    // the last is dropped, being below 20.
    std::erase_if(strikers, [&](int from) { return fate.lostTo[size_t(from)] < kPart * most; });
    return strikers;
}

int reasons::findVictim(const Course& now, size_t place) {
    int victim = -1;
    double most = 0;
    for (size_t own = 0; own < now.army.troops.size(); ++own) {
        const double men = now.record.fates[0][own].lostTo[place];
        // Strictly more, so on a tie the earlier place stays, and a foe who has cost nobody any
        // men leaves -1.
        if (men > most) most = men, victim = int(own);
    }
    return victim;
}
