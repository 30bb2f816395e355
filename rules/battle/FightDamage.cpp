// Every battle in every report was reckoned in just this order, with just these single and double precisions.
#include "rules/battle/FightDamage.h"

#include "rules/battle/FightEdge.h"

#include <algorithm>
#include <climits>
#include <cmath>

namespace {

// Both formulas give 50 when the two are equal, so there is no jump between them. 100 against 60
// gives 50 - 30 + 50 = 70; 60 against 100 gives 80 * 50 / 100 = 40. The quotient keeps a weak
// attack above zero where the difference might not.
float attackAgainstDefence(int attack, int defence) {
    const float a = float(attack), d = float(defence);
    return attack >= defence ? a * 0.5f - d * 0.5f + 50 : (a * 0.5f + 50) * 50 / (d * 0.5f + 50);
}

// Some arms are strong against others, or hold out well against them.
float getDefMutualRestriction(const FightSoldier& x, const FightSoldier& y) {
    // x strikes, y is struck: the share that y's arm takes off the blow.
    constexpr int kCavalry = 2;
    if (y.damageIncreaseType == 1 && x.soldierClass == kCavalry) return 0.15f;
    if (y.damageIncreaseType == 2 && x.soldierClass == kCavalry) return 0.3f;
    if (y.damageIncreaseType == 3 && x.soldierClass == 1) return 0.05f;
    if (y.damageIncreaseType == 4 && x.soldierClass == kCavalry) return 0.1f;
    return 0;
}
// May fall below zero: a striker of type 2 and class 2 against type 1 gets 0.05 - 0.15 = -0.1.
float getMutualRestriction(const FightSoldier& x, const FightSoldier& y) {
    float more = 0;
    if (x.damageIncreaseType == 1 && y.soldierClass == 1) more = 0.1f;
    if (x.damageIncreaseType == 2) more = 0.05f;
    if (x.damageIncreaseType == 3) more = 0.1f;
    return more - getDefMutualRestriction(x, y);
}

// What all blows have in common.
struct Blow {
    double power;    // of the troops and their heroes
    double strength; // half of it goes with the soldiers
    float armies, bout;
};

// trained and inborn are differences, striker less struck. With 500 of 1000 soldiers strength is
// 0.75, so even the last few strike with about half; in bout 10 the factor is 1.3.
Blow blow(FightSide x, FightSide y, int bout, float attack, double trained, double inborn, float index) {
    double heroes = 1 + trained * 0.0045 + inborn * 0.0025 +
                    (double(x.troop.starLevel) - y.troop.starLevel) * kStrengthOfALevel;
    // A far weaker hero could bring this to zero or below, and std::pow of a negative base with a
    // broken exponent is no number.
    if (heroes < 0.1) heroes = 0.1;
    return {.power = std::pow(heroes * attack, double(index)),
            .strength = x.troop.soldiers * 0.5 / std::max(x.troop.maxSoldiers, 1) + 0.5,
            .armies = float(x.army.damageRatio - y.army.reductionRatio) + 1 +
                      getMutualRestriction(x.troop.hero().soldier, y.troop.hero().soldier),
            .bout = float(bout) * 0.03f + 1};
}

} // namespace

// What the men gain when they strike, less what the others gain when they strike back.
double getEdge(const FightSoldier& men, int soldierClass) {
    FightSoldier others;
    others.soldierClass = soldierClass;
    return double(getMutualRestriction(men, others)) - double(getMutualRestriction(others, men));
}

// The limit comes before the cast, because a double too large for an int has no defined result
// there.
int toSoldiers(double number) {
    return number > 0 ? int(std::min<double>(number, INT_MAX)) : 0; // 0 also for what is no number
}

// Power and strength are cut to float before they are multiplied, unlike in the other two; a
// change of precision can shift the result by a soldier.
int calculateNormalDamage(FightSide x, FightSide y, int bout) {
    const Blow b = blow(x, y, bout, attackAgainstDefence(x.troop.attack, y.troop.physicalDefence),
                        double(x.troop.leadership) - y.troop.leadership,
                        double(x.troop.hero().leadership) - y.troop.hero().leadership,
                        x.troop.getActDamageIndicial() - y.troop.getPhysicalDamageIndicial());
    return toSoldiers(float(b.power) * float(b.strength) * b.armies * b.bout *
                      float(x.army.physicalRatio + 1));
}

// Morale of 100 counts as 1, 150 as 1.2, 50 as 0.8. The exponent takes the physical index of the
// struck troop here too.
int calculateSkillDamage(FightSide x, FightSide y, int bout) {
    const Blow b = blow(x, y, bout, attackAgainstDefence(x.troop.skillAttack, y.troop.skillDefence),
                        double(x.troop.courage) - y.troop.courage,
                        double(x.troop.hero().courage) - y.troop.hero().courage,
                        x.troop.getActDamageIndicial() - y.troop.getPhysicalDamageIndicial());
    return toSoldiers(b.power * b.strength * b.armies * b.bout * (1 + (x.troop.morale - 100) * 0.004) *
                      x.troop.getSkillDamageCoefficient() * (x.army.skillRatio + 1));
}

// Starts from the plain attack, not the skill's, and leaves morale out.
int calculateStratagemDamage(FightSide x, FightSide y, int bout) {
    const Blow b = blow(x, y, bout, attackAgainstDefence(x.troop.attack, y.troop.stratagemDefence),
                        double(x.troop.intelligence) - y.troop.intelligence,
                        double(x.troop.hero().intelligence) - y.troop.hero().intelligence,
                        x.troop.getActDamageIndicial() - y.troop.getStratagemDamageIndicial());
    return toSoldiers(b.power * b.strength * b.armies * b.bout * (x.army.stratagemRatio + 1));
}
