// His heroes: who marches with him, where, with how many men and what gear, and how they learn.
#include "practice/gear.h"
#include "rules/ModelEquipmentDefine.h"
#include "rules/ModelScienceDefine.h"
#include "rules/TrainingRules.h"
#include "rules/battle/GearWorth.h"
#include "rules/battle/Stratagems.h"
#include "tests/players/beginner.h"

#include <algorithm>

using namespace practice;

using Gear = ModelEquipmentDefine;
using Formation = ModelFormationDefine;

// The ids come from the formation now in use, which df picks out of fl, in the order of their
// places. A negative id marks an empty place and is left out, so the list can be shorter than the
// formation or empty.
std::vector<int> Beginner::formed() const {
    std::vector<int> heroes;
    const Json::Value& formation = part("formation");
    for (const Json::Value& id : formation["fl"][formation["df"].asUInt()]) {
        if (id.asInt() >= 0) heroes.push_back(id.asInt());
    }
    return heroes;
}

practice::Attributes Beginner::valuesOf(const Json::Value& hero) {
    return practice::valuesOf(book_, part("science")["scl"], part("equip")["el"], hero);
}

// An attribute counts only for a hero to whom isUseful grants it, so that a sword on a scholar
// adds nothing.
int64_t Beginner::strength() {
    int64_t sum = 0;
    for (const int id : formed()) {
        const practice::Attributes values = valuesOf(hero(id));
        // The loop stops short of the soldiers' attribute because mostSoldiers already holds it;
        // otherwise the men from gear and sciences would count twice.
        for (int attribute = 0; attribute < Gear::REFINE_ATT_SOLDIER_NUM; ++attribute)
            sum += isUseful(attribute, id) ? values[size_t(attribute)] : 0;
        sum += mostSoldiers(hero(id));
    }
    return sum;
}

// Growth counts from the second level on: with 100 men at first, a growth of 10 and level 5 he
// leads 100 + 10 * 4 = 140, and what gear and sciences give comes on top.
int Beginner::mostSoldiers(const Json::Value& hero) {
    const Json::Value& born = row("gen", hero["rid"].asInt());
    return born["initalSoliderNum"].asInt() + born["growth"].asInt() * (hero["glv"].asInt() - 1) +
           int(valuesOf(hero)[Gear::REFINE_ATT_SOLDIER_NUM]);
}

// The piece's own level plays no part: the caller names one, so that two pieces can be compared as
// if equally strengthened.
int Beginner::valueAt(const Json::Value& item, int level) {
    const Json::Value& row = this->row("eq", item["rid"].asInt());
    return Gear::getMainAttributeValue(row["color"].asInt(), row["type"].asInt(),
                                       row["initialAttributeValue"].asInt(), level);
}

bool Beginner::isUseful(int attribute, int hero) {
    return gear::isOfUse(attribute, stratagems::isScholar(book_.fightTables.hero(hero).soldier));
}

// Many soldiers and a good leader; what he wears can be given to another.
std::vector<int> Beginner::best(size_t count) {
    // The three gifts of birth and the three values in aa are added, then multiplied by his men
    // without gear. A talent of 200 with 140 men makes 28000.
    const auto worth = [this](const Json::Value& hero) {
        const Json::Value& born = row("gen", hero["rid"].asInt());
        int64_t talent = 0;
        for (const char* gift : {"leadership", "courage", "intelligence"}) talent += born[gift].asInt();
        for (Json::ArrayIndex i = 0; i < 3; ++i) talent += hero["aa"][i].asInt();
        return talent *
               (born["initalSoliderNum"].asInt() + born["growth"].asInt() * (hero["glv"].asInt() - 1));
    };
    std::vector<std::pair<int64_t, int>> heroes;
    // The worth is negated so that the ascending sort puts the best first; among equals the lower
    // id wins, which keeps the choice the same from call to call.
    for (const Json::Value& hero : part("general")["agl"])
        heroes.emplace_back(-worth(hero), hero["rid"].asInt());
    std::sort(heroes.begin(), heroes.end());
    std::vector<int> ids;
    for (size_t i = 0; i < std::min(count, heroes.size()); ++i) ids.push_back(heroes[i].second);
    return ids;
}

// What one learned, another need not learn again.
int Beginner::passOn() {
    if (!isOpen(messages.inherit)) return 0;
    const std::vector<int> army = formed();
    // The first pair that fits is taken, in the order of the formation. The giver must stand
    // outside it, so nobody who fights loses his levels, and the flags ihi of the giver and ihia
    // of the heir each rule a pair out.
    for (const int heir : army) {
        for (const Json::Value& giver : part("general")["agl"]) {
            const int id = giver["rid"].asInt();
            if (std::count(army.begin(), army.end(), id) || giver["ihi"].asBool() ||
                hero(heir)["ihia"].asBool())
                continue;
            // Eight tenths of the giver's level, rounded down, must lie at least five above the
            // heir's. A giver of level 50 counts as 40 and so suits heirs up to level 35.
            if (giver["glv"].asInt() * 8 / 10 < hero(heir)["glv"].asInt() + 5) continue;
            if (!does(messages.inherit, list(id, heir, 0, false))) return 0;
            note("a hero passes on what he knows");
            return 30;
        }
    }
    return rebear();
}

// At the end of what he can learn a hero begins again, and rises higher than before. The others hold the line
// meanwhile, so that only some do it at a time.
int Beginner::rebear() {
    constexpr int kRoom = 8, kAtATime = 2; // levels that he must gain by it, at least
    const std::vector<int> army = formed();
    // With an rnl of 60 he counts as growing below level 50; an rnl of zero means that he doesn't
    // count at all. Two such heroes in the formation hold up every further rebirth.
    const auto isGrowing = [this](int id) { // back to where he was
        const int next = hero(id)["rnl"].asInt();
        return next && hero(id)["glv"].asInt() < next - 10;
    };
    if (std::ranges::count_if(army, isGrowing) >= kAtATime) return 0;
    for (const int id : army) {
        const int next = training::getRebornLvCorrect(hero(id)["rnl"].asInt());
        // The lord must be more than kRoom levels above the threshold: at 60 the hero needs level
        // 60 and the lord 69. The order stands last in the condition, so it is given only when
        // both levels suffice, and a refusal moves on to the next hero.
        if (hero(id)["glv"].asInt() < next || level() <= next + kRoom || !does(messages.rebirth, list(id)))
            continue;
        note(row("gen", id)["name"].asString() + " is reborn");
        return 20;
    }
    return 0;
}

// Whether the barracks can fill the gaps in his army.
bool Beginner::isFull() {
    // What each hero lacks to his full number is summed up and held against the soldiers in the
    // barracks.
    int missing = 0;
    for (const int id : formed()) missing += mostSoldiers(hero(id)) - hero(id)["scn"].asInt();
    return missing <= own("sn");
}

// Free soldiers are welcome until the barracks hold more than two full armies; food is spent only
// while they hold less than one.
int Beginner::callSoldiers() {
    int wanted = 0;
    for (const int id : formed()) wanted += mostSoldiers(hero(id));
    const int room = own("snm") - own("sn");
    if (own("sn") > 2 * wanted || room < 1) return 0;
    if (part("conscription")["ft"].asInt() > 0 && !isResting(cooldowns::Conscription) &&
        does(messages.conscriptFreely))
        return 5;
    // A thousand men are reckoned at three food for each level of the lord, less one man for
    // rounding. At level 20 with 600 food that is 600000 / 60 - 1 = 9999. Without food it comes to
    // -1, which the check for fed > 0 catches.
    const int fed = std::min({room, wanted, 1000 * own("fd") / (3 * level()) - 1});
    if (own("sn") < wanted && fed > 0 && does(messages.conscript, list(fed))) return 10;
    own("sn") < wanted ? void(lacks_.insert(kFood)) : void(lacks_.erase(kFood));
    return 0;
}

// Everybody in the formation wears the best that he may, of what is of use to him.
int Beginner::dress() {
    const Json::Value& items = part("equip")["el"];
    const std::vector<int> army = formed();
    // Pieces are compared at the armoury's level, not at their own, so a better piece that is
    // still unstrengthened can win over a worn one.
    const int strengthened = std::max(1, building(buildings::Armoury)); // as the smiths can make any piece
    std::map<int, int> wearers;
    // All heroes are listed here, not only the formation, since a piece on somebody outside it may
    // be claimed.
    for (const Json::Value& hero : part("general")["agl"]) {
        for (const Json::Value& item : hero["ee"]) wearers[item.asInt()] = hero["rid"].asInt();
    }
    for (const int id : army) {
        const Json::Value& hero = this->hero(id);
        for (int slot = 0; slot < Gear::TYPE_COUNT; ++slot) {
            if (!isUseful(Gear::getMainAttribute(slot), id)) continue;
            // An empty slot gives a null entry and the id 0, and then the first piece that fits
            // becomes the best so far.
            const Json::Value* best = &entryOf(items, "id", hero["ee"][slot].asInt());
            const int worn = (*best)["id"].asInt();
            for (const Json::Value& item : items) {
                const Json::Value& row = this->row("eq", item["rid"].asInt());
                const auto wearer = wearers.find(item["id"].asInt());
                if (row["type"] != slot || row["requireLevel"].asInt() > hero["glv"].asInt()) continue;
                // A piece with a ddl other than zero is passed over, and so is one worn within the
                // formation; otherwise two comrades could take it from each other in turn.
                if (item["ddl"].asInt64() ||
                    (wearer != wearers.end() && std::ranges::count(army, wearer->second)))
                    continue;
                // Only a strictly greater value wins, so that equal pieces don't change places for
                // ever.
                if (best->isNull() || valueAt(item, strengthened) > valueAt(*best, strengthened))
                    best = &item;
            }
            const int found = (*best)["id"].asInt();
            if (found == worn) continue;
            // What nobody wears any more gives no silver back, unless the better piece takes it over.
            const Json::Value& old = entryOf(items, "id", worn);
            auto before = pieceOf(row("eq", old["rid"].asInt()), old["lv"].asInt()),
                 next = pieceOf(row("eq", (*best)["rid"].asInt()), (*best)["lv"].asInt());
            // The exchange is tried on copies. If the levels can't pass over, the old piece is
            // weakened first, unless the silver store is full; then this slot is left as it is.
            if (old["lv"].asInt() > 1 && !Gear::exchangeLevels(before, next)) {
                if (own("sl") >= own("slm")) continue;
                return does(messages.weaken, list(worn)) ? 2 : 0;
            }
            if (wearers.contains(found)) return does(messages.takeOff, list(wearers[found], found)) ? 5 : 0;
            return does(messages.putOn, list(id, found)) ? 5 : 0;
        }
    }
    // Only what even the lowest hero of the formation could wear is sold. If he is at level 30, a
    // piece that requires 35 stays.
    int youngest = level();
    for (const int id : army) youngest = std::min(youngest, hero(id)["glv"].asInt());
    for (const Json::Value& item : items) {
        const Json::Value& row = this->row("eq", item["rid"].asInt());
        const int id = item["id"].asInt();
        if (wearers.contains(id) || row["type"].asInt() >= Gear::TYPE_COUNT || own("sl") >= own("slm"))
            continue;
        if (row["requireLevel"].asInt() > youngest) continue; // he keeps it for later
        // The ids are a list within the list of arguments: piece 5 is sent as [[5]].
        return does(messages.sellGear, "[" + list(id) + "]") ? 2 : 0;
    }
    return 0;
}

// The strong in front, scholars behind them.
int Beginner::formUp() {
    std::vector<int> open;
    const int science = part("science")["scl"][Formation::REFERENCE_SCIENCE_ID[0]].asInt();
    for (int place = 0; place < Formation::PLACES; ++place) {
        if (Formation::isOpen(0, place, science)) open.push_back(place);
    }
    std::vector<int> army = best(open.size());
    // The partition is stable, so within each of the two groups the better heroes keep the earlier
    // places.
    std::stable_partition(army.begin(), army.end(), [this](int id) {
        const std::string type = row("gen", id)["HeroType"].asString();
        return type == "Might" || type == "Skill";
    });
    Json::Value places = Json::arrayValue;
    for (int place = 0; place < Formation::PLACES; ++place) places.append(-1);
    // Only open places are filled, from the first on; with fewer heroes than places the rest stay
    // at -1.
    for (size_t i = 0; i < army.size(); ++i) places[open[i]] = army[i];
    // Where somebody has advised him to put them, they stay until there is another one or another place.
    const Json::ArrayIndex used = part("formation")["df"].asUInt();
    const Json::Value& now = part("formation")["fl"][used];
    const auto inOrder = [](const Json::Value& line) {
        std::vector<int> ids;
        for (const Json::Value& id : line) ids.push_back(id.asInt());
        std::ranges::sort(ids);
        return ids;
    };
    // Both lines are sorted before they are compared, so only who stands there matters, and how
    // many places are empty: 5, -1, 7 equals 7, 5, -1.
    if (inOrder(places) == inOrder(now)) return 0;
    if (!does(messages.lineUp, list(0, places))) return 0;
    // Formation 0 is filled before he changes over to it from another one.
    if (used) does(messages.chooseFormation, list(0));
    return 20;
}

int Beginner::train() {
    if (!building(buildings::Academy)) return 0;
    const Json::Value& tasks = part("train")["tl"];
    if (int(tasks.size()) >= part("train")["pn"].asInt()) return 0;
    std::vector<int> army = formed();
    // The lowest levels learn first, so that the formation rises evenly.
    std::sort(army.begin(), army.end(),
              [this](int a, int b) { return hero(a)["glv"].asInt() < hero(b)["glv"].asInt(); });
    for (const int id : army) {
        // Whoever is learning already, or has reached the lord's own level, is passed over.
        if (!entryOf(tasks, "gi", id).isNull() || hero(id)["glv"].asInt() >= level()) continue;
        // At level 20 this makes 8 * 400 / 40 = 80 merit. With that much he sends 1 as the second
        // argument, with less 0.
        const int merit = 8 * level() * level() / 40; // for eight hours; one is free
        if (does(messages.train, list(id, int(own(kMerit) >= merit)))) return 10;
    }
    return 0;
}
