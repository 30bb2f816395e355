// The tables of what a player is after: the main targets, one after the other, and the main quests.
#pragma once

#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/RawCache.h"
#include "Classes/runtime/Singleton.h"

class MainTargetMgr : public Singleton<MainTargetMgr> {
public:
    const ModelMainTargetRawData& getMainTargetRawDataByKey(int id) { return rows_.find(id); }

private:
    RawTable<ModelMainTargetRawData> rows_{"main_target.json"};
};

class MainTargetIndexMgr : public Singleton<MainTargetIndexMgr> {
public:
    const std::vector<int>& getIndexArray() { return ids_.getRows(); } // in the order of the chain

private:
    RawTable<int> ids_{"main_target_index.json"};
};

class MainQuestRawDataMgr : public Singleton<MainQuestRawDataMgr> {
public:
    const ModelMainQuestRawData& getMainQuestRawData(int id) { return rows_.find(id); }

private:
    RawTable<ModelMainQuestRawData> rows_{"mainQuest.json"};
};
