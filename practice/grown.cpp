#include "practice/grown.h"

#include "practice/battles.h"
#include "practice/gear.h"
#include "practice/heroes.h"
#include "practice/messages.h"
#include "rules/CampaignRules.h"
#include "rules/LearningRules.h"
#include "rules/Messages.h"
#include "rules/ModelScienceDefine.h"
#include "rules/OpeningRules.h"

#include <ranges>

namespace practice {

namespace {

void build(Player& p, int level) {
    (*p.findBuilding(kHall))["lv"] = level;
    openGrounds(p);
    p.settle(); // the academy comes with the campaign
    for (Json::Value& building : p.state["castle"]["bl"]) building["lv"] = level;
}

// All armies that lords of his level have behind them, and those for which his main hall has waited.
void march(Player& p, int level) {
    using namespace campaign;
    for (int map = 0; !p.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& army : p.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (army["type"] == kLegion) continue;
            const bool isAwaited = std::ranges::any_of(opening::kHallWaits, [&](const auto& wait) {
                return wait.level < level && 1000 * (map + 1) <= wait.gameStep;
            });
            const int usual = army["lev"].asInt() * 21 / 20; // as bench/late_days tells
            if (std::min(kHighestLevel, usual) > level && !isAwaited) return;
            conquer(p, map, army, 3);
        }
    }
}

void rise(Player& p) {
    for (const Json::Value& office : p.table("office")) {
        if (p.level() < opening::kOffices || office["level"].asInt() > p.level() / 3) break;
        p.info["olv"] = office["level"];
        p.info[kPrestige] = std::max(p[kPrestige], office["requireWeiWang"].asInt());
        p.state["general"]["gm"] = office["canRecruitGeneralNum"];
        if (const Json::Value& heroes = office["addCanRecruitGeneralRawId"]; !heroes.empty())
            offer(p, heroes[p["kid"]].asInt());
    }
}

void study(Player& p) {
    // There are always some for which he still lacks merit.
    const int academy = p.building(kAcademy) * 17 / 20;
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

// Castles grow faster than heroes, the more so after their first rebirth.
int levelOfHeroes(int level) {
    constexpr int kRebirth = 66;
    return level < kRebirth ? std::max(1, level * 7 / 10) : kRebirth * 7 / 10 + (level - kRebirth) * 2 / 5;
}

// The best who would come and whom his treasury could pay, each as good as he can have become.
void recruit(Player& p) {
    constexpr int kReborn = 10;   // levels by which a rebirth lets him rise
    constexpr int kEducated = 15; // the level at which there is merit to spare for it
    const int level = levelOfHeroes(p.level());
    std::vector<int> willing;
    for (const Json::Value& id : p.state["general"]["crl"]) willing.push_back(id.asInt());
    std::ranges::stable_sort(willing, std::greater(),
                             [&](int id) { return p.table("gen_" + std::to_string(id))["Lever"].asInt(); });
    for (const int id : willing) {
        if (int(p.state["general"]["agl"].size()) >= p.state["general"]["gm"].asInt()) break;
        if (p.findHero(id) || p.table("gen_" + std::to_string(id))["recruitCost"].asInt() > p["slm"])
            continue;
        p.state["general"]["agl"].append(newHero(p.world, id));
        p.state["general"]["rgl"].append(id);
    }
    for (Json::Value& hero : p.state["general"]["agl"]) {
        hero["glv"] = level;
        while (nextRebirth(hero) < level) hero["rnl"] = nextRebirth(hero) + kReborn;
        for (Json::ArrayIndex i = 0; p.level() >= kEducated && i < 3; ++i)
            hero["aa"][i] = training::getMostEducation(level, training::kEducations[0]) * 4 / 5;
    }
}

void dress(Player& p) {
    constexpr int kFound = 85; // percent of their levels: for better things he is still looking
    for (Json::Value& hero : p.state["general"]["agl"]) {
        std::map<int, const Json::Value*> best; // that one can wear, by the slots
        for (int id = 1; !p.table("eq_" + std::to_string(id)).isNull(); ++id) {
            const Json::Value& row = p.table("eq_" + std::to_string(id));
            if (row["requireLevel"].asInt() <= hero["glv"].asInt() * kFound / 100)
                best[row["type"].asInt()] = &row;
        }
        for (const auto& [slot, row] : best) {
            const int item = addItem(p, (*row)["id"].asInt());
            if (item < 0) continue;
            (*findItem(p, item))["lv"] = std::max(1, p.level() * 9 / 10 - 2);
            hero["ee"][slot] = item;
        }
    }
}

void place(Player& p) { // the greatest
    std::vector<int> heroes;
    for (const Json::Value& hero : p.state["general"]["agl"]) heroes.push_back(hero["rid"].asInt());
    std::ranges::stable_sort(heroes, std::greater(),
                             [&](int id) { return p.table("gen_" + std::to_string(id))["Lever"].asInt(); });
    Json::Value& grid = p.state["formation"]["fl"][0];
    size_t next = 0;
    for (int place = 0; place < ModelFormationDefine::PLACES; ++place)
        grid[place] = isOpen(p, 0, place) && next < heroes.size() ? heroes[next++] : -1;
}

// Where lords of his level live, as soon as the world is open to him.
void moveHome(Player& p) {
    if (p["gs"] < opening::kWorld) return;
    for (int city = 100 * p["kid"] + 101; !p.table("ct_" + std::to_string(city)).isNull(); ++city) {
        p.info["cid"] = city;
        if (p.table("ct_" + std::to_string(city))["levelLimit"].asInt() >= p.level()) return;
    }
}

} // namespace

int daysUntil(int level) {
    level = std::clamp(level, 1, kHighestLevel);
    return level * level / 480 + 3 * std::max(0, level - 100) / 5; // as bench/beginner_days tells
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
    moveHome(p);
    climbInArena(p);
    p.settle();
    skipQuests(p);
    p.info[kSoldiers] = p["snm"];
    fillTroops(p);
    p.info[kSilver] = p["slm"] / 2;
    p.info[kFood] = p["fdm"] / 2;
    p.info[kMerit] = 100 * p.level();
    p.info[kGold] = 1000;
}

} // namespace practice
