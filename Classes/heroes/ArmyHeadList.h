// The portraits of the player's heroes, two in a row, at the left edge of the formation screen. One of them
// is the chosen one.
#pragma once

#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelHero.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/SFRoll.h"

class ArmyHeadList : public engine::Layer {
public:
    // The function is called whenever a tap has chosen somebody.
    static ArmyHeadList* create(const engine::Callback& chosen) { return engine::make<ArmyHeadList>(chosen); }
    bool init(const engine::Callback& chosen);

    // From the roster. Until somebody is tapped it is the first; when the chosen one has left, his neighbour.
    void updateHeadList();
    int getCrtHeroId() const { return hero_; } // below 0 for nobody
    void setCrtHeroId(int heroId);
    // Each with the men whom he would lead there; to a duel for honour all come with full ranks.
    void showWhoStands(const ModelFormation::Places& places, bool isForHonour);

    engine::Node* getHead(int heroId) const { return roll_->getNode(heroId); }
    int getHeroUnder(const engine::Touch* touch) const; // below 0 for nobody
    bool isLong() const;                                // more heroes than it can show at once

private:
    void updateHeroInfo(int heroId);

    int hero_ = -1;
    std::vector<int> heroes_;
    engine::Ref<SFRoll> roll_;
    engine::Ref<engine::Sprite> marker_;
    engine::Callback chosen_;
};
