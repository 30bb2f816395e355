// The battle formations: which hero stands in which of their nine places.
#pragma once

#include "Classes/models/ModelDataBase.h"

class ModelFormation : public Model<ModelFormation> {
public:
    FIELD(Id, DefaultId, "df"); // the one that the army fights in

    using Places = std::vector<int>; // heroes by place, below 0 for nobody
    FIELD(std::vector<Places>, FormationList, "fl");
    const Places& getDefaultFormation() const; // empty without one

    // The science of each formation, and its level from which a place is open. -1 never is.
    static constexpr int COUNT = 8, PLACES = 9;
    static constexpr int REFERENCE_SCIENCE_ID[COUNT] = {1, 3, 5, 8, 10, 12, 14, 15};
    static constexpr int GRID_OPEN_LEVEL[COUNT][PLACES] = {
        {-1, 1, -1, 1, 2, 10, -1, 5, -1}, {1, -1, -1, 5, 1, -1, -1, 10, 2}, {5, 1, 10, -1, 1, -1, -1, 2, -1},
        {-1, 1, 5, 1, -1, 2, 10, -1, -1}, {-1, 1, -1, 2, -1, 1, 5, -1, 10}, {1, -1, -1, 2, 5, 10, -1, -1, 1},
        {1, -1, 2, -1, 5, -1, 10, -1, 1}, {1, -1, 2, 5, -1, 10, -1, 1, -1},
    };

    bool init() override;
    void processActionEvent(SFActionEvent* event) override;
    std::string keyDefaultId() const { return keyAll() + ".df"; }

    // Of the default formation.
    int getHeroNum() const;
    bool haveNakeHero() const; // somebody wears nothing
    bool haveLv1Hero() const;
};
