// The player's sciences, which raise the attributes of his heroes, and their table.
#pragma once

#include "Classes/models/RawCache.h"

#include <array>

class ModelScienceRaw : public Row<ModelScienceRaw> {
public:
    FIELD(int, Id, "id");
    FIELD(std::string, Name, "name");
    FIELD(std::string, Description, "description");
    FIELD(int, ComeOutLevel, "comeOutLevel"); // of the building that offers it
    FIELD(int, MaxLevel, "maxLevel");
    FIELD(int, UpgradeCostJunGongBase, "upgradeCostJunGongBase");     // in military merit
    FIELD(int, RequireLevelMultiplicand, "requireLevelMultiplicand"); // 0, 1 or 2: how fast its costs grow
    FIELD(int, Type, "type");
};

class ModelScience : public Model<ModelScience> {
public:
    FIELD(bool, CdLock, "cl");
    FIELD(Time, CdFinish, "cf");
    VALUES(Level, ScienceLevelList, "scl"); // by science

    static constexpr std::array kDisplayOrder = {0,  6,  4,  7,  9,  11, 2,  13, 16, 17, 18,
                                                 19, 20, 21, 22, 23, 24, 25, 26, 27, 28, 29,
                                                 30, 1,  3,  5,  8,  10, 12, 14, 15};
    static const auto& getScienceList() { return kDisplayOrder; }

    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;

    const ModelScienceRaw& getScienceRaw(int id) { return rows_.get(id); }

    // What it takes to raise a science from a level: military merit, and the level of the academy.
    int getUpgradeNeedJunGong(int id, int level);
    int getUpgradeNeedJjcLevel(int id, int level);

private:
    RawCache<ModelScienceRaw> rows_{"sc_%d.json"};
};
