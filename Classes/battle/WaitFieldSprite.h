// One side's armies that wait for their battle, in rows at the side's corner of the field.
#pragma once

#include "Classes/battle/FightSoldierSprite.h"
#include "Classes/battle/MultiFightData.h"
#include "engine/scene/node.h"

class ModelSeigeTeamInfo;

class WaitFieldSprite : public engine::Node {
public:
    static constexpr int kTeam = 9, kSiege = 50; // who fit in

    static WaitFieldSprite* waitFieldSprite(int side, bool isSmall) { // 0 attackers, 1 defenders
        return engine::make<WaitFieldSprite>(side, isSmall ? kTeam : kSiege);
    }
    bool init(int side, int places);

    void setData(const Roster& armies, Cloth cloth); // the last ones stand in front
    void removeWaitArmy(const std::string& name);

    // Before a team battle's duels each captain stands there in person, once it is known who he is.
    std::vector<std::string> getUnknown() const; // whose army lacks him
    void showCaptain(const std::string& name, int hero);
    void cheer(); // all of them
    void hideNames();

    // A siege's team while it gathers. Who has been encouraged since the last time shows it.
    void setSeigeData(const ModelSeigeTeamInfo& team);
    void updateAndCheckBoost(const std::string& name, int boosts);

private:
    struct Fighter {
        std::string name;
        int boosts, level = 0;     // 0: not told
        std::string portrait = {}; // "" for none
        int men = 0;               // 0: not told
    };
    struct Army {
        std::string name;
        int boosts;
        engine::Weak<engine::Node> figure, words;
        engine::Weak<FightSoldierSprite> captain = {};
    };
    static std::vector<Fighter> garrisonOf(int map);
    void show(const std::vector<Fighter>& armies);
    void add(const Fighter& fighter);
    void addFace(engine::Node* figure, const Fighter& fighter) const;
    void cheer(const Army& army);
    void choose(int army);
    void placeName(const Army& army) const;
    void showNames(); // of those who fight next, of the player and of whom he has touched

    int side_ = 0;
    size_t places_ = 0;
    Cloth cloth_ = Cloth::None;
    std::vector<Army> armies_;
    std::string chosen_;
};
