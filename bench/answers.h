// Lords whom usual_road has written down, as they first stood before the armies of the campaign, and what
// they could change there at once.
#pragma once

#include "bench/retinues.h"
#include "practice/battles.h"
#include "practice/heroes.h"
#include "rules/ModelScienceDefine.h"
#include "rules/battle/OrderSearch.h"
#include "rules/battle/Stratagems.h"

#include <deque>
#include <fstream>
#include <map>
#include <string>
#include <vector>

struct Comer {
    Json::Value own, state; // the army that met them; he himself, with all his heroes
};

inline void readComers(const char* path, std::map<int, std::vector<Comer>>& lords) { // by the army
    std::ifstream file(path);
    std::vector<int> met; // since he was last written down
    for (std::string line; std::getline(file, line);) {
        const Json::Value entry = json::parse(line);
        if (entry.isMember("lord")) {
            for (const int army : met) lords[army].back().state = entry["lord"];
            met.clear();
        } else if (!entry["own"].isNull()) {
            lords[entry["army"].asInt()].push_back({entry["own"], {}});
            met.push_back(entry["army"].asInt());
        }
    }
    for (const int army : met) lords[army].pop_back();
}

// The same heroes in other places; any formation that his academy can teach him; or others of his heroes,
// once they have caught up.
enum class Change { Places, Formation, Heroes };

class Choices {
public:
    Choices(practice::World& world, const Comer& lord) : world_(world) {
        world.document["players"]["1"] = lord.state;
        practice::Player self(world, 1);
        std::vector<int> standing;
        OrderSearch::Places places{};
        for (const Json::Value& troop : lord.own["trd"]) {
            standing.push_back(troop["gid"].asInt());
            places[troop["fid"].asUInt()] = true;
        }
        formations_ = {places};
        for (int formation = 0; formation < ModelFormationDefine::COUNT; ++formation) learn(self, formation);
        practice::Army reserve;
        for (const practice::Hero<>& hero : self.heroes()) {
            if (std::ranges::count(standing, int(hero.id))) continue;
            practice::Troop& troop =
                reserve.troops.emplace_back(troopOf(self, trained(self, hero, standing)));
            troop.soldiers = troop.mostSoldiers;
        }
        const Json::Value troops = Json::Value(reserve)["trd"];
        for (const Json::Value& troop : troops) waiting_.emplace_back().init(troop, world.fightTables);
    }

    // The best that comes of it.
    double getChance(const FightDuel& duel, Change change) const {
        const bool isSame = change != Change::Formation;
        OrderSearch search(world_.fightTables, duel,
                           change == Change::Heroes ? waiting_ : std::vector<FightTroop>(),
                           isSame ? std::vector{formations_[0]} : formations_);
        while (search.fight()) {
        }
        return search.getChance();
    }

private:
    // Who waits has learned little and wears nothing. He is tried as if he had had the care and the gear of
    // one who fights in his way.
    practice::Hero<> trained(practice::Player& self, const practice::Hero<>& hero,
                             const std::vector<int>& standing) {
        const auto isScholar = [&](int id) {
            return stratagems::isScholar(world_.fightTables.hero(id).soldier);
        };
        const auto other = std::ranges::find(standing, isScholar(hero.id), isScholar);
        const auto like = self.findHero(other == standing.end() ? standing.front() : *other);
        if (!like) return hero;
        Json::Value& caught = caught_.emplace_back(like->json);
        caught["rid"] = int(hero.id);
        return practice::Hero<>(caught);
    }

    void learn(practice::Player& self, int formation) {
        const int id = ModelFormationDefine::REFERENCE_SCIENCE_ID[formation];
        const Json::Value& row = world_.table("sc_" + std::to_string(id));
        if (self.level() < row["comeOutLevel"].asInt()) return;
        int level = practice::science(self, id);
        while (level < row["maxLevel"].asInt() &&
               ModelScienceDefine::getUpgradeNeedJjcLevel(row["requireLevelMultiplicand"].asInt(), level) <=
                   self.building(buildings::Academy))
            ++level;
        OrderSearch::Places& places = formations_.emplace_back();
        for (int place = 0; place < ModelFormationDefine::PLACES; ++place)
            places[size_t(place)] = ModelFormationDefine::isOpen(formation, place, level);
    }

    practice::World& world_;
    std::vector<OrderSearch::Places> formations_; // his own first
    std::vector<FightTroop> waiting_;
    std::deque<Json::Value> caught_;
};
