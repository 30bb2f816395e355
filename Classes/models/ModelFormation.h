// The battle formations: which hero stands in which of their nine places.
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "rules/ModelScienceDefine.h"

class ModelFormation : public Model<ModelFormation>, public ModelFormationDefine {
public:
    FIELD(Id, DefaultId, "df"); // the one that the army fights in

    using Places = std::vector<int>; // heroes by place, below 0 for nobody
    FIELD(std::vector<Places>, FormationList, "fl");
    const Places& getDefaultFormation() const; // empty without one

    bool init() override;
    void processActionEvent(SFActionEvent* event) override;
    std::string keyDefaultId() const { return keyAll() + ".df"; }

    // Of the default formation.
    int getHeroNum() const;
    bool isFree(int place) const; // open, and nobody stands there
    bool haveNakeHero() const;    // somebody wears nothing
    bool haveLv1Hero() const;
};
