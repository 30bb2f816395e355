#include "practice/grown.h"

#include "practice/arena.h"
#include "practice/battles.h"
#include "practice/beginnings.h"
#include "practice/campaign.h"
#include "practice/gear.h"
#include "practice/heroes.h"
#include "practice/messages.h"
#include "rules/ActivityRules.h"
#include "rules/CampaignRules.h"
#include "rules/CityRules.h"
#include "rules/LearningRules.h"
#include "rules/Messages.h"
#include "rules/ModelScienceDefine.h"
#include "rules/OpeningRules.h"
#include "rules/battle/GearWorth.h"
#include "rules/battle/Stratagems.h"

#include <ranges>

namespace practice {

namespace {

// The main hall is always ahead of what else he pays for.
void build(Player& p, int level) {
    p.build(buildings::Hall, level);
    openGrounds(p);
    p.settle(); // the academy comes with the campaign
    for (Json::Value& building : p.state["castle"]["bl"]) {
        constexpr int kPaid[] = {buildings::Barracks, buildings::Academy, buildings::Armoury}, kLate = 100;
        if (!std::ranges::count(kPaid, building["rid"].asInt()))
            building["lv"] = level;
        else
            building["lv"] = std::min(level, level * 17 / 20 + std::max(0, level - kLate) / 2);
    }
}

// All armies that every lord of his level has behind him, and those for which his main hall has waited.
void march(Player& p, int level) {
    using namespace campaign;
    for (int map = 0; !p.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& army : p.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (army["type"] == kLegion) continue;
            const bool isAwaited = std::ranges::any_of(opening::kHallWaits, [&](const auto& wait) {
                return wait.level < level && campaign::getStepBefore(map) <= wait.gameStep;
            });
            const int usual = army["lev"].asInt() * 11 / 10; // as bench/usual_road tells
            if (usual > level && !isAwaited) return;
            conquer(p, map, army, 3);
        }
    }
}

void rise(Player& p) {
    for (const Json::Value& office : p.table("office")) {
        if (p.level() < opening::kOffices || office["level"].asInt() > p.level() * 3 / 10 - 1) break;
        p.info.office = office["level"].asInt();
        p.info[kPrestige] = std::max(p[kPrestige], office["requireWeiWang"].asInt());
        p.state["general"]["gm"] = office["canRecruitGeneralNum"];
        if (const Json::Value& heroes = office["addCanRecruitGeneralRawId"]; !heroes.empty())
            offer(p, heroes[p.info.kingdom].asInt());
    }
}

void study(Player& p) {
    const int academy = p.building(buildings::Academy) * 13 / 20; // for most he still lacks merit
    for (int id = 0; !p.table("sc_" + std::to_string(id)).isNull(); ++id) {
        const Json::Value& row = p.table("sc_" + std::to_string(id));
        if (row["comeOutLevel"].asInt() > p.level()) continue;
        Json::Value& level = p.state["science"]["scl"][id];
        const int kind = row["requireLevelMultiplicand"].asInt(), most = row["maxLevel"].asInt();
        while (level.asInt() < most &&
               ModelScienceDefine::getUpgradeNeedJjcLevel(kind, level.asInt()) <= academy)
            level = level.asInt() + 1;
    }
}

// Castles grow faster than heroes, the more so when these are near their first rebirth. In the end each level
// of a castle takes a day, and they catch up.
int levelOfHeroes(int level) {
    constexpr int kSlower = 60, kLate = 115;
    return std::max(1, std::min(level, kSlower) * 3 / 4 - 4) + std::max(0, level - kSlower) * 2 / 5 +
           std::max(0, level - kLate) / 2;
}

// The best who would come and whom half of his treasury could pay, each as good as he can have become. Who
// saves all of it for one of the great goes without much else.
void recruit(Player& p) {
    constexpr int kReborn = 10;   // levels by which a rebirth lets him rise
    constexpr int kEducated = 25; // the level at which there is merit to spare for it
    const int level = levelOfHeroes(p.level());
    std::vector<int> willing;
    for (const Json::Value& id : p.state["general"]["crl"]) willing.push_back(id.asInt());
    std::ranges::stable_sort(willing, std::greater(),
                             [&](int id) { return p.table("gen_" + std::to_string(id))["Lever"].asInt(); });
    const auto take = [&](int id) {
        const bool isFull = int(p.state["general"]["agl"].size()) >= p.state["general"]["gm"].asInt();
        if (isFull || p.findHero(id)) return;
        p.state["general"]["agl"].append(newHero(p.world, id));
        p.state["general"]["rgl"].append(id);
    };
    take(campaign::kFirstComrade); // for nothing
    for (const int id : willing) {
        if (p.table("gen_" + std::to_string(id))["recruitCost"].asInt() <= p.info.mostSilver / 2) take(id);
    }
    for (Hero hero : p.heroes()) {
        hero.level = level;
        while (nextRebirth(hero) < level) hero.rebornLevel = nextRebirth(hero) + kReborn;
        for (Json::ArrayIndex i = 0; p.level() >= kEducated && i < 3; ++i)
            hero.learned()[i] = training::getMostEducation(level, training::kEducations[0]) * 4 / 5;
    }
}

int levelOfGear(const Player& p) { // silver is scarce at first
    return 2 + p.level() * p.level() / 200;
}

// The best piece, once it is strengthened, of those that a hero could wear at these levels: ordinary ones,
// and the treasures of the campaign. 0: none.
int findGear(const Player& p, int slot, int ordinary, int treasures) {
    int best = 0, most = 0;
    for (const auto& [first, level] : {std::pair{1, ordinary}, std::pair{1007, treasures}}) {
        for (int id = first; !p.table("eq_" + std::to_string(id)).isNull(); ++id) {
            const Json::Value& row = p.table("eq_" + std::to_string(id));
            if (row["type"] != slot || row["requireLevel"].asInt() > level) continue;
            const int value = ModelEquipmentDefine::getMainAttributeValue(
                row["color"].asInt(), slot, row["initialAttributeValue"].asInt(), levelOfGear(p));
            if (value <= most) continue;
            best = id;
            most = value;
        }
    }
    return best;
}

constexpr int kFound = 65; // percent of his level at which a hero has found the treasures that he could wear

// It has come together piece by piece: of each kind there are a few treasures, worn by heroes who have a use
// for them, and who came late wears what was left.
void dress(Player& p) {
    constexpr int kSeldom = 30;           // levels of a lord in which one more of them is found
    constexpr int kBest = 95, kLeft = 70; // as above, for ordinary pieces
    const std::vector<Hero<>> heroes = p.heroes();
    for (int slot = 0; slot < ModelEquipmentDefine::TYPE_COUNT; ++slot) {
        std::vector<Json::ArrayIndex> users;
        for (Json::ArrayIndex i = 0; i < heroes.size(); ++i) {
            const FightHero& hero = p.world.fightTables.hero(heroes[i].id);
            if (gear::isOfUse(ModelEquipmentDefine::getMainAttribute(slot),
                              stratagems::isScholar(hero.soldier)))
                users.push_back(i);
        }
        if (!users.empty()) std::ranges::rotate(users, users.begin() + slot % int(users.size()));
        users.resize(std::min(users.size(), size_t(1 + p.level() / kSeldom)));
        for (Json::ArrayIndex i = 0; i < heroes.size(); ++i) {
            const int level = heroes[i].level, part = i < heroes.size() / 2 ? kBest : kLeft;
            const int treasures = std::ranges::count(users, i) ? level * kFound / 100 : 0;
            const int item = addItem(p, findGear(p, slot, std::max(1, level * part / 100), treasures));
            if (item < 0) continue;
            findItem(p, item)->level = levelOfGear(p);
            heroes[i].worn()[slot] = item;
        }
    }
}

// What the last battles have brought still waits for somebody to wear it.
void findTreasures(Player& p) {
    using Define = ModelEquipmentDefine;
    const int level = p.heroes().front().level * kFound / 100;
    for (const int slot :
         {Define::WEAPOND_TYPE, Define::HORSE_TYPE, Define::MANTEAU_TYPE, Define::BOOK_TYPE}) {
        if (const int row = findGear(p, slot, 0, level)) addItem(p, row);
    }
}

void place(Player& p) { // the greatest, and in front who can fight there
    using Formations = ModelFormationDefine;
    const auto rowOf = [&](int id) -> const Json::Value& { return p.table("gen_" + std::to_string(id)); };
    std::vector<int> all;
    for (const Hero<>& hero : p.heroes()) all.push_back(hero.id);
    std::ranges::stable_sort(all, std::greater(), [&](int id) { return rowOf(id)["Lever"].asInt(); });
    for (int formation = 0; formation < Formations::COUNT; ++formation) {
        std::vector<int> open;
        for (int place = 0; place < Formations::PLACES; ++place) {
            if (isOpen(p, formation, place)) open.push_back(place);
        }
        std::vector<int> heroes = all;
        heroes.resize(std::min(all.size(), open.size()));
        std::ranges::stable_partition(heroes, [&](int id) {
            const Json::Value& type = rowOf(id)["HeroType"];
            return type == "Might" || type == "Skill";
        });
        Json::Value& grid = p.state["formation"]["fl"][formation];
        for (Json::Value& place : grid) place = -1;
        for (size_t i = 0; i < heroes.size(); ++i) grid[open[i]] = heroes[i];
    }
}

// The next peak of the road.
const Json::Value* findPeak(Player& p) {
    for (int map = p.info.step / 1000; !p.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& army : p.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (army["type"] == kLegion || p.hasBeaten(army["id"].asInt())) continue;
            if (army["type"] != kOrdinary) return &army;
            conquer(p, map, army, 3);
        }
    }
    return nullptr;
}

// He stands before one that is a match for him: he wins there about every second time. His smiths have done a
// little less for it than they do for others of his level, or as much more as it asks for.
void findMatch(Player& p) {
    constexpr int kFights = 40, kLess = 4, kMore = 15, kSlots = ModelEquipmentDefine::TYPE_COUNT; // levels
    constexpr int kAhead = 2;                                                                     // levels
    constexpr double kMatch = 0.45, kEasy = 0.55;
    std::vector<int> usual; // levels of his pieces
    for (const Item<>& item : itemsOf(p)) usual.push_back(item.level);
    const auto chanceAgainst = [&](const Json::Value& peak, int steps) { // one slot after the other
        std::vector<Item<>> items = itemsOf(p);
        for (size_t i = 0; i < usual.size(); ++i) {
            const int slot = rowOf(p, items[i])["type"].asInt();
            const int level = usual[i] + (steps + slot) / kSlots - kLess;
            items[i].level = std::clamp(level, 1, p.building(buildings::Armoury) + 1);
        }
        const Army own = armyAgainst(p, fullArmyOf(p), peak), foe = armyOnTheWay(p.world, peak);
        int won = 0;
        for (uint32_t fate = 1; fate <= kFights; ++fate)
            won += fight(p.world, own, foe, false, fate).grade > 0;
        return double(won) / kFights;
    };
    while (const Json::Value* const peak = findPeak(p)) {
        const bool isNear =
            (*peak)["lev"].asInt() <= p.level() + kAhead; // no lucky line-up leads him further
        if (isNear && chanceAgainst(*peak, 0) > kEasy) {
            conquer(p, p.info.step / 1000, *peak, 3);
            continue;
        }
        int low = 0, high = (kLess + kMore) * kSlots;
        while (low < high) {
            const int middle = (low + high) / 2;
            chanceAgainst(*peak, middle) < kMatch ? low = middle + 1 : high = middle;
        }
        chanceAgainst(*peak, low);
        return;
    }
}

// He has taken the gifts of his first days but today's.
void logIn(Player& p, int level) {
    const int days = std::clamp(daysUntil(level), 1, activity::kLoginDays);
    p.state["login"]["days"] = days;
    p.state["login"]["claimed"] = (1 << (days - 1)) - 1;
}

// Where lords of his level live, as soon as the world is open to him.
void moveHome(Player& p) {
    if (p.info.step < opening::kWorld) return;
    for (int city = 100 * p.info.kingdom + 101; !p.table("ct_" + std::to_string(city)).isNull(); ++city) {
        p.info.city = city;
        if (p.table("ct_" + std::to_string(city))["levelLimit"].asInt() >= p.level()) return;
    }
}

} // namespace

int daysUntil(int level) {
    level = std::clamp(level, 1, kHighestLevel);
    return level * level / 480 + 3 * std::max(0, level - 100) / 5; // as bench/beginner_days tells
}

int worldAgeFor(int level) {
    return level < events::kThrone.level ? daysUntil(level)
                                         : std::max(daysUntil(level), events::kThrone.days);
}

void grow(Player& p, int level) {
    level = std::min(level, kHighestLevel);
    march(p, level);
    build(p, level);
    rise(p);
    study(p);
    p.settle(); // his treasury
    recruit(p);
    dress(p);
    place(p);
    p.settle();
    p.info[kSoldiers] = p.info.mostSoldiers;
    findMatch(p);
    moveHome(p);
    findTreasures(p);
    climbInArena(p);
    p.settle();
    skipQuests(p);
    logIn(p, level);
    fillTroops(p);
    // At home wait as many men again, and food for an evening of careful battles.
    constexpr int kArmies = 8;
    const int men = int(countSoldiers(armyOf(p)));
    p.info[kSoldiers] = std::min(p[kSoldiers], men);
    p.info[kFood] = int(city::getFoodFor(kArmies * men, p.level(), science(p, kDryRations)));
    p.info[kSilver] = p.info.mostSilver / 8; // about one step of his main hall: he has to choose
    p.info[kMerit] = 100 * p.level();
    p.info[kGold] = 100; // as much as a thrifty one has put aside
}

} // namespace practice
