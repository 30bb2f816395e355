/*
 * Reads a battle report from JSON into two armies of nine places each, and tells from its numbers
 * how the battle ended. FightDuel::init() checks the parts a replay can't do without, then fills
 * the armies, which fill their troops; the tables give the heroes and whatever damage indices the
 * report leaves out. A troop stands at the place of its fid, and nextTroop() walks these places in
 * order through a bout. Result and grade come from the soldiers at the start and the reported
 * losses, not from the troops still standing.
 */
#include "rules/battle/FightDuel.h"

#include "engine/base/json.h"

#include <algorithm>

namespace {

template <class Add>
int64_t sum(const std::array<FightTroop, 9>& troops, Add add) {
    // 64 bits, since nine int counts together may not fit into an int.
    int64_t total = 0;
    for (const FightTroop& troop : troops) total += add(troop);
    return total;
}

// Damage indices: what a report doesn't say, the table does.
float index(const Json::Value& troop, const char* key) {
    // -1 marks what the report leaves out. either() then takes the table's value; a reported 0 is
    // kept.
    const Json::Value& value = json::member(troop, key);
    return value.isNull() ? -1 : float(json::real(value));
}
float either(float own, double table) {
    return own >= 0 ? own : float(table);
}

} // namespace

void FightTroop::init(const Json::Value& troop, FightTables& tables) {
    *this = {};
    fid = json::integer(troop, "fid");
    gid = json::integer(troop, "gid");
    level = json::integer(troop, "glv");
    leadership = json::integer(troop, "gcl");
    courage = json::integer(troop, "gcc");
    intelligence = json::integer(troop, "gci");
    starLevel = json::integer(troop, "slv");
    soldiers = std::max(json::integer(troop, "scn"), 0);
    // Never below soldiers, so a troop read from a report starts with at most its full strength in
    // a blow.
    maxSoldiers = std::max(json::integer(troop, "smn"), soldiers); // so it is 0 only for nobody
    const Json::Value& next = json::member(troop, "next");
    // Without this entry all soldiers count; a negative one counts as 0.
    nextTime = next.isNull() ? soldiers : std::max(json::integer(next), 0);
    attack = json::integer(troop, "adm");
    skillAttack = json::integer(troop, "sdm");
    physicalDefence = json::integer(troop, "phd");
    skillDefence = json::integer(troop, "skd");
    stratagemDefence = json::integer(troop, "std");
    for (size_t i = 0; i < rates.size(); ++i) rates[i] = json::integer(json::member(troop, "rar"), i);

    hero_ = tables.hero(gid);
    actDamage_ = index(troop, "adi");
    physicalDamage_ = index(troop, "pdi");
    stratagemDamage_ = index(troop, "sdi");
    skillDamage_ = index(troop, "sdc");
}

// Kept from 0 to 300: 280 and 50 more give 300, 10 and 30 less give 0.
void FightTroop::addMorale(int more) {
    morale = std::clamp(morale + more, 0, 300);
}

float FightTroop::getActDamageIndicial() const {
    return either(actDamage_, hero_.soldier.actDamageIndicial);
}
float FightTroop::getPhysicalDamageIndicial() const {
    return either(physicalDamage_, hero_.soldier.physicalDamageIndicial);
}
float FightTroop::getStratagemDamageIndicial() const {
    return either(stratagemDamage_, hero_.soldier.stratagemDamageIndicial);
}
float FightTroop::getSkillDamageCoefficient() const {
    return either(skillDamage_, hero_.skill.damageCoefficient);
}

void FightArmy::init(const Json::Value& army, FightTables& tables) {
    *this = {};
    id = json::integer(army, "idm");
    name = json::text(army, "nam");
    level = json::integer(army, "lev");
    headId = json::integer(army, "hid");
    for (const char* const key : {"kid", "clo"}) { // lords wear their kingdom's
        // A valid "clo" comes second and so wins over "kid". A missing key gives -1, which leaves
        // the cloth as it was.
        const int worn = army.isMember(key) ? json::integer(army, key) : -1;
        if (worn >= 0 && worn < int(Cloth::Count)) cloth = Cloth(worn);
    }
    const int garbed = json::integer(army, "gar");
    if (garbed >= 0 && garbed < int(Garb::Count)) garb = Garb(garbed);
    const int way = army.isMember("way") ? json::integer(army, "way") : -1;
    if (way >= 0 && way < int(Manner::Count)) manner = Manner(way);
    damageRatio = json::real(army, "dir");
    reductionRatio = json::real(army, "drr");
    physicalRatio = json::real(army, "pir");
    skillRatio = json::real(army, "kir");
    stratagemRatio = json::real(army, "sir");
    dodgeRate = json::real(army, "dor");
    blockRate = json::real(army, "blr");
    counterRate = json::real(army, "car");
    critRate = json::real(army, "crr");
    recovery = json::real(army, "healed");
    for (size_t i = 0; i < encouraged.size(); ++i) encouraged[i] = json::integer(json::member(army, "en"), i);

    if (const Json::Value& feared = json::member(army, "fea"); !feared.isNull())
        fear = {json::integer(feared, 0u), json::integer(feared, 1u), json::integer(feared, 2u)};

    const Json::Value& list = json::member(army, "trd");
    for (Json::ArrayIndex i = 0; list.isArray() && i < list.size(); ++i) {
        FightTroop troop;
        troop.init(list[i], tables);
        // Counted before the place is checked: a troop with a fid outside 0 to 8 adds to the sum
        // but gets no place.
        initialSoldiers += troop.soldiers;
        if (troop.fid >= 0 && troop.fid < int(troops.size())) troops[size_t(troop.fid)] = troop;
    }
}

// Adds only the difference between the two levels, because the ratios already hold the old level's
// gain. If that gain in damage was 0.03 and is now 0.05, damageRatio rises by 0.02. Another
// building than the feared one changes nothing.
void FightArmy::raise(int building, int level) {
    if (fear.building != building) return;
    const Fear::Gain before = fear.getGain();
    fear.level = level;
    const Fear::Gain now = fear.getGain();
    damageRatio += now.damage - before.damage;
    reductionRatio += now.reduction - before.reduction;
    skillRatio += now.skill - before.skill;
}

bool FightArmy::isDieAll() const {
    return std::none_of(troops.begin(), troops.end(), [](const FightTroop& t) { return t.isAlive(); });
}

// Moves on by at least one place. With the living at grids 0 and 4, turn goes from -1 to 0, 4 and
// then 9, where it returns null. Further calls let it grow past 9, so whoever asks for the end
// must compare with >=.
FightTroop* FightArmy::nextTroop() {
    const int end = int(troops.size());
    do ++turn;
    while (turn < end && !troops[size_t(turn)].isAlive());
    return turn < end ? &troops[size_t(turn)] : nullptr;
}

int64_t FightArmy::getAliveSoilderNum() const {
    return sum(troops, [](const FightTroop& troop) { return troop.isAlive() ? troop.soldiers : 0; });
}

int64_t FightArmy::maxArmySoldierNum() const {
    // The fallen count too; a negative fid marks an empty place.
    return sum(troops, [](const FightTroop& troop) { return troop.fid >= 0 ? troop.maxSoldiers : 0; });
}

// From 0, nobody, to 1, all: 250 left of 1000 give 0.75. An army that began without soldiers
// counts as wholly fallen, and the 1 keeps the division from zero.
double FightArmy::getFallen() const {
    return 1 - double(getAliveSoilderNum()) / double(std::max<int64_t>(initialSoldiers, 1));
}

bool FightDuel::init(const Json::Value& report, FightTables& tables) {
    *this = {};
    const Json::Value& attacker = json::member(report, "aad");
    const Json::Value& defender = json::member(report, "dad");
    const Json::Value& numbers = json::member(report, "rs");
    // The duel has been cleared by now, so a refused report leaves it blank. Without random
    // numbers each draw would be 0.
    if (!attacker.isObject() || !defender.isObject() || !numbers.isArray() || numbers.empty()) return false;

    armies[0].init(attacker, tables);
    armies[1].init(defender, tables);
    lost = {json::integer(report, "al"), json::integer(report, "dl")};
    background = json::integer(report, "bid");
    if (report.isMember("sky")) sky = json::integer(report, "sky");
    nr = json::boolean(report, "nr");
    dropItem = json::integer(report, "di");
    merit = json::integer(report, "jg");
    meritForStars = json::integer(report, "jgs");
    prestige = json::integer(report, "ww");
    silver = json::integer(report, "sl");
    ls = json::integer(report, "ls");
    if (report.isMember("bi")) building = json::integer(report, "bi");
    loyalty = json::integer(report, "lo");
    levy = json::integer(report, "les");
    levyChange = json::integer(report, "lec");
    recruits = json::list<int>(json::member(report, "rec"));
    fieldYield = json::integer(report, "fy");
    rank = json::integer(report, "rk");
    type = json::integer(report, "tp");
    veil = json::integer(report, "vd");
    if (const Json::Value& said = json::member(report, "deaths"); !said.isNull()) {
        for (size_t side = 0; side < 2; ++side) deaths[side] = std::clamp(json::real(said, side), 0.0, 1.0);
        isFull = json::boolean(report, "full");
    } else { // an older report: of a march it says what his people think of it
        // The comparison becomes 0 or 1, none or all. It needs type, which is read above.
        deaths[0] = type == Lords ? report.isMember("lo") : type != None;
        isFull = isForHonour();
    }
    randoms = json::list<int>(numbers);
    return true;
}

// 0.5 is above 0.2 and 0.4 but not above 0.6, so it gives 3. Nothing left still gives 1.
int getStars(double left) { // each fifth is a step
    int stars = 1;
    while (stars < 5 && stars * 0.2 < left) ++stars;
    return stars;
}

// A valid sky in the report goes first. Otherwise only a battle of type Lords varies, by its first
// random number, so each showing has the same sky. Unsigned, as a negative number would give a
// negative remainder; no draw is used up.
Sky FightDuel::getSky() const {
    if (sky >= 0 && sky < int(Sky::Count)) return Sky(sky);
    if (type != Lords || randoms.empty()) return Sky::Day;
    return Sky(unsigned(randoms.front()) % unsigned(Sky::Count));
}

// The attacker is looked at first: if both have lost all, he has lost.
int FightDuel::getResult() const {
    if (armies[0].initialSoldiers - lost[0] < 1) return -1;
    return armies[1].initialSoldiers - lost[1] <= 0 ? 1 : 0;
}

int FightDuel::getGrade() const {
    const auto grade = [this](size_t winner) {
        // The way through float counts at the steps: with 800 of 1000 lost, the double lies just
        // under 0.2 and would give 1, but as a float it lies just above and gives 2.
        return getStars(double(float(1 - double(lost[winner]) / double(armies[winner].initialSoldiers))));
    };
    // Same order as in getResult(). If the defender has lost all and the attacker 300 of 1000, 0.7
    // is left and the grade is 4; the other way round it is -4.
    if (lost[0] >= armies[0].initialSoldiers) return -grade(1);
    return lost[1] < armies[1].initialSoldiers ? 0 : grade(0);
}
