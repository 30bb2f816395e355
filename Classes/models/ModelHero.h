// A hero of the player: what the server keeps of him, and the attributes for battle that follow from his row
// of the table, his equipment and the player's sciences.
#pragma once

#include "Classes/models/ModelSoldierRaw.h"
#include "rules/TrainingRules.h"

#include <array>

class ModelEquipmentData;

class ModelHeroRaw : public Row<ModelHeroRaw> {
public:
    FIELD(int, Id, "id");
    FIELD(std::string, Name, "name");
    FIELD(std::string, Description, "description");
    FIELD(int, HeadId, "headId");
    FIELD(int, SoldierId, "soldierId");
    FIELD(int, Growth, "growth"); // soldiers more for each level
    FIELD(int, RecruitCost, "recruitCost");
    FIELD(int, InitalSoliderNum, "initalSoliderNum"); // soldiers at level 1
    FIELD(int, Leadership, "leadership");
    FIELD(int, Courage, "courage");
    FIELD(int, Intelligence, "intelligence");
    FIELD(int, SkillId, "skillId");
    FIELD(std::string, HeroType, "HeroType");
    FIELD(int, Lever, "Lever"); // his stars
    FIELD(int, soldierAnimId, "soldierAnimId");
    FIELD(std::string, arms, "arms");
    FIELD(int, Taller, "taller"); // than others, per cent: there are giants

    const ModelSkillRaw& getSkillRaw() const;
    const ModelSoldierRaw& getSoldierRaw() const;
    static std::string getLevelName(int level); // fifteen ranks of ten levels
};

class ModelHero : public Model<ModelHero> {
public:
    ID(Rid, "rid"); // his row
    FIELD(Level, SoldierLv, "slv");
    FIELD(Count, SoldierNum, "scn");
    FIELD(Level, RebornLv, "rnl");
    FIELD(Level, HeroLv, "glv");
    FIELD(Count, Exp, "exp");
    VALUES(Balance, AddAttribute, "aa"); // by education: three that hold, three newly washed
    VALUES(Id, Equip, "ee");             // the item in each slot, below 0 for none
    FIELD(bool, is_hero_inherited, "ihi");
    FIELD(bool, is_hero_inherit_accepted, "ihia");

    // Also reckons the attributes: what changes in his equipment or the sciences counts from the next load.
    void load(const Json::Value& source) override;

    int getNormalDamage() const { return attributes_[0]; }
    int getNormalDefence() const { return attributes_[1]; }
    int getSkillDamage() const { return attributes_[2]; }
    int getSkillDefence() const { return attributes_[3]; }
    int getStratageAttack() const { return attributes_[4]; }
    int getStratageDefence() const { return attributes_[5]; }
    int getSoldierNumMaxByCaclulateAtts() const { return attributes_[6]; }
    double getCriticalRate() const { return attributes_[7] / 10000.0; }
    double getDodgeRate() const { return attributes_[8] / 10000.0; }
    double getBlockRate() const { return attributes_[9] / 10000.0; }
    double getCounterattackRate() const { return attributes_[10] / 10000.0; }

    const ModelEquipmentData* getWorn(int slot) const; // nothing where he wears none
    std::vector<const ModelEquipmentData*> getAllWorn() const;
    bool wears(int piece) const { return std::ranges::count(getEquip(), piece) > 0; }
    bool isDressed() const { // he wears anything
        return std::ranges::any_of(getEquip(), [](int piece) { return piece >= 0; });
    }

    const ModelHeroRaw& getHeroRaw() const;
    int getRebornLvCorrect() const { return training::getRebornLvCorrect(getRebornLv()); } // of the next one
    int getUpgradeNeedExp() const;

private:
    void calculateAttributes();

    std::array<int, 11> attributes_ = {}; // by ModelEquipmentDefine's numbers
};
