// The main targets, one after the other, and the main quests.
#pragma once

#include "Classes/models/ModelList.h"

class ModelMainTargetRawData : public Row<ModelMainTargetRawData> {
public:
    ID(Id, "id");
    FIELD(std::string, Name, "name");
    FIELD(std::string, Title, "title");
    FIELD(std::string, Description, "description");
    FIELD(std::string, Condition, "condition");
    FIELD(int, RewardSilver, "rewardSilver");
    FIELD(int, OpenId, "openId"); // with the type, the screen where it is done
    FIELD(int, OpenType, "openType");
};

class ModelMainQuestRawData : public Row<ModelMainQuestRawData> {
public:
    ID(Id, "id");
    FIELD(std::string, Name, "name");
    FIELD(std::string, Explain, "explain");
    FIELD(int, Type, "type");
    FIELD(int, Precondition, "precondition");
    FIELD(std::string, Description, "description");
    FIELD(std::string, Condition1, "condition1");
    FIELD(std::string, Condition2, "condition2");
    FIELD(int, RewardSilver, "rewardSilver");
    FIELD(int, RewardGlod, "rewardGlod");
    FIELD(int, OpenType, "openType"); // as a target's
    FIELD(int, OpenId, "openId");
};

class ModelMainTarget : public Model<ModelMainTarget> {
public:
    FIELD(Id, Id, "id");          // the present one
    FIELD(Id, TargetState, "ts"); // 1 reached, 2 all targets are done

    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;
    bool isFinishAll() const { return getTargetState() == 2; }
    int countRewards() const { return getTargetState() == 1; } // that wait
};

class ModelMainQuestData : public Model<ModelMainQuestData> {
public:
    ID(Id, "id");
    FIELD(bool, IsCompleted, "ic");      // its reward waits
    FIELD(Balance, TimesDone, "dn", -1); // of those for which it asks; -1 when it doesn't count
};

class ModelMainQuest : public Model<ModelMainQuest> {
public:
    LIST(ModelMainQuestData, MainQuestList, "al");

    int countRewards() const;
    int findReward() const; // the first quest whose reward waits; 0: none
    void processActionEvent(SFActionEvent* event) override;
};
