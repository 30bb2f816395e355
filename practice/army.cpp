/*
 * Turns an army into the short names of a report and back, and changes the strength of all its
 * troops together. Tables pair each short name with a struct member; the constructor and the
 * conversion to Json walk the same tables, so that what one writes the other reads. Values that a
 * report may lack are handled one by one in both. The functions after them change the army in
 * place and keep no trace of its former numbers, except for what encourage notes.
 */
#include "practice/army.h"

#include "engine/base/json.h"
#include "rules/EncouragementRules.h"

namespace practice {

namespace {

template <class Of, class T>
struct Field {
    const char* name; // in reports
    T Of::*value;
};

// A further number of a troop needs only a row here to go both ways.
constexpr Field<Troop, int> kTroop[] = {
    {"gid", &Troop::hero},          {"fid", &Troop::place},           {"glv", &Troop::level},
    {"slv", &Troop::soldiersLevel}, {"gcl", &Troop::leadership},      {"gcc", &Troop::courage},
    {"gci", &Troop::intelligence},  {"scn", &Troop::soldiers},        {"smn", &Troop::mostSoldiers},
    {"adm", &Troop::attack},        {"sdm", &Troop::skillAttack},     {"phd", &Troop::defence},
    {"skd", &Troop::skillDefence},  {"std", &Troop::stratagemDefence}};
constexpr Field<Army, int> kNumbers[] = {
    {"idm", &Army::lord}, {"lev", &Army::level}, {"hid", &Army::portrait}};
constexpr Field<Army, double> kRatios[] = {{"dir", &Army::damage},
                                           {"drr", &Army::protection},
                                           {"pir", &Army::physicalDamage},
                                           {"kir", &Army::skillDamage},
                                           {"sir", &Army::stratagemDamage}};

// The member decides to which type the value is converted, so one loop serves the tables of int
// and of double.
void read(const Json::Value& from, auto& to, const auto& fields) {
    for (const auto& [name, value] : fields)
        to.*value = json::as<std::remove_reference_t<decltype(to.*value)>>(json::member(from, name));
}

void write(const auto& from, Json::Value& to, const auto& fields) {
    for (const auto& [name, value] : fields) to[name] = from.*value;
}

} // namespace

Army::Army(const Json::Value& side)
    : name(json::text(side, "nam")), healed(json::real(side, "healed")), boosts(json::integer(side, "bn")) {
    read(side, *this, kNumbers);
    read(side, *this, kRatios);
    for (size_t i = 0; i < encouraged.size(); ++i) encouraged[i] = json::integer(json::member(side, "en"), i);
    // Members tested like this keep the struct's default when the report lacks them: without "kid"
    // an army stays at kingdom -1, not 0.
    if (side.isMember("kid")) kingdom = json::integer(side, "kid");
    if (side.isMember("clo")) cloth = Cloth(json::integer(side, "clo"));
    if (side.isMember("way")) manner = Manner(json::integer(side, "way"));
    if (side.isMember("mw")) mostWins = json::integer(side, "mw");
    if (const Json::Value& feared = json::member(side, "fea"); !feared.isNull())
        fear = {json::integer(feared, 0u), json::integer(feared, 1u), json::integer(feared, 2u)};
    for (const Json::Value& one : json::member(side, "trd")) {
        Troop& troop = troops.emplace_back();
        read(one, troop, kTroop);
        troop.rates = json::list<int>(json::member(one, "rar"));
    }
}

Army::operator Json::Value() const {
    Json::Value side;
    side["nam"] = name;
    write(*this, side, kNumbers);
    write(*this, side, kRatios);
    // Kingdom 0 is a kingdom and is written; only -1, for none, is left out.
    if (kingdom >= 0) side["kid"] = kingdom;
    if (cloth != Cloth::None) side["clo"] = int(cloth);
    if (manner != Manner::None) side["way"] = int(manner);
    if (healed > 0) side["healed"] = healed;
    if (boosts) side["bn"] = boosts;
    if (encouraged[0] || encouraged[1]) side["en"] = json::make(std::vector{encouraged[0], encouraged[1]});
    // This asks whether a limit is set at all, so even a limit of 0 would be written.
    if (mostWins) side["mw"] = *mostWins;
    if (fear.building >= 0) side["fea"] = json::make(std::vector{fear.building, fear.level, fear.foes});
    // Set before the loop, so that an army without troops still has a list, if an empty one.
    side["trd"] = Json::arrayValue;
    for (const Troop& troop : troops) {
        Json::Value& one = side["trd"].append({});
        write(troop, one, kTroop);
        if (!troop.rates.empty()) one["rar"] = json::make(troop.rates);
    }
    return side;
}

int64_t countSoldiers(const Army& army) {
    int64_t soldiers = 0;
    for (const Troop& troop : army.troops) soldiers += troop.soldiers;
    return soldiers;
}

void fillRanks(Army& army) {
    for (Troop& troop : army.troops) troop.soldiers = troop.mostSoldiers;
}

// The number of men and the rates stay as they are. A percentage below 0 weakens, which trainTo
// relies on.
void strengthen(Army& army, double attack, double defence) {
    for (Troop& troop : army.troops) {
        for (int* const power :
             {&troop.attack, &troop.skillAttack, &troop.leadership, &troop.courage, &troop.intelligence})
            *power = encouragement::strengthen(*power, attack);
        for (int* const guard : {&troop.defence, &troop.skillDefence, &troop.stratagemDefence})
            *guard = encouragement::strengthen(*guard, defence);
    }
}

void encourage(Army& army, int attack, int defence) {
    strengthen(army, attack, defence);
    army.encouraged = {attack, defence};
}

// With 80 percent, a troop of at most 500 becomes a full one of 400, and its values are
// strengthened by -20. Fractions of a man are dropped, and earlier gaps in the ranks are closed.
void trainTo(Army& army, double percent) {
    for (Troop& troop : army.troops)
        troop.soldiers = troop.mostSoldiers = int(troop.mostSoldiers * percent / 100);
    strengthen(army, percent - 100, percent - 100);
}

} // namespace practice
