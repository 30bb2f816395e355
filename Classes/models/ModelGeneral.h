// The heroes whom the player has, and the tables of heroes, troops and skills.
#pragma once

#include "Classes/models/ModelHero.h"
#include "Classes/models/ModelList.h"
#include "Classes/models/RawCache.h"

class ModelGeneral : public Model<ModelGeneral> {
public:
    FIELD(Count, MaxNum, "gm");
    LIST(ModelHero, ActiveList, "agl");    // they lead armies
    VALUES(Id, RecruitedRawList, "rgl");   // the ids of all whom the player ever recruited
    LIST(ModelHero, RecruitedList, "rdl"); // in reserve
    VALUES(Id, CanRecruiteRawList, "crl");

    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;

    static const std::initializer_list<ReplyId> kNews; // of those who lead armies

    bool isActiveHeroExist(int rid) const { return getActiveList().has(rid); }
    bool isRecruiteHeroExist(int rid) const { return getRecruitedList().has(rid); }
    const ModelHero& getActiveHero(int rid) const { return getActiveList().get(rid); }
    const ModelHero& getRecruiteHero(int rid) const { return getRecruitedList().get(rid); }
    const ModelHero* findHero(int rid) const { // of either list, or nothing
        const ModelHero* const active = getActiveList().find(rid);
        return active ? active : getRecruitedList().find(rid);
    }
    int getHighestLevel() const; // of those who lead armies: what asks for more, nobody can wear yet

    const ModelHeroRaw& getHeroRaw(int id) { return heroes_.get(id); }
    const ModelSoldierRaw& getSoldierRaw(int id) { return soldiers_.get(id); }
    const ModelSkillRaw& getSkillRaw(int id) { return skills_.get(id); }
    const ModelSkillModel& getSkillModel(int id) { return skillModels_.get(id); }
    int getNeededExp(int level) { return experience_.at(size_t(level)); } // for the next one

private:
    RawCache<ModelHeroRaw> heroes_{"gen_%d.json"};
    RawCache<ModelSoldierRaw> soldiers_{"soldier_%d.json"};
    RawCache<ModelSkillRaw> skills_{"sk_%d.json"};
    RawCache<ModelSkillModel> skillModels_{"sk_model_%d.json"};
    RawTable<int> experience_{"experience.json"};
};
