// The tasks of a day: those that the player chooses, and the everyday actions that fill the chests of
// activeness.
#pragma once

#include "Classes/models/ModelList.h"

class ModelDailyQuestData : public Model<ModelDailyQuestData> {
public:
    FIELD(Id, Type, "tp");     // 0 to 8
    FIELD(Level, Level, "lv"); // 1 to 10: as often it must be done
    FIELD(Count, FinishedTimes, "ft");

    bool isDone() const;
    int getId() const { return id_; } // the place in the list
    void setId(int id) { id_ = id; }

private:
    int id_ = 0;
};

class ModelDailyQuest : public Model<ModelDailyQuest> {
public:
    FIELD(Level, WeekHightestLevel, "hl");
    FIELD(Count, TodayCompletedNum, "cn");
    FIELD(Id, AcceptedQuestIndex, "ai", -1); // -1 for none

    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;

    const ModelList<ModelDailyQuestData>& getCurrentCanChoiceQuestList() const { return quests_; }
    int countRewards() const; // the accepted task's, once it is done

private:
    ModelList<ModelDailyQuestData> quests_{"cl"};
};

class ModelActiveRaw : public Row<ModelActiveRaw> {
public:
    FIELD(std::string, Condition, "condition"); // what is to be done
    FIELD(int, RequireLevel, "requireLevel");
    FIELD(int, MaxComplete, "maxComplete"); // as often it counts
    FIELD(int, PerActive, "perActive");     // points each time
    FIELD(int, TotalActive, "totalActive");
    FIELD(std::string, Description, "description");
    FIELD(std::string, LinkName, "linkName"); // leads to where it is done
    FIELD(std::string, Sign, "sign");         // a picture's name
};

class ModelActiveRewardRaw : public Row<ModelActiveRewardRaw> {
public:
    FIELD(int, RequireActive, "requireActive"); // points that open the chest
    FIELD(std::string, RewardType, "rewardType");
    FIELD(Json::Value, RewardValue, "rewardValue"); // a number, or one for each stage of levels
};

// The day's activeness: its tasks bring points, and those open the chests.
class ModelActiveness : public Model<ModelActiveness> {
public:
    VALUES(Count, Times, "ms");  // that each task was done
    VALUES(bool, Claimed, "rw"); // by chest
    FIELD(Rate, Rate, "rt", 1);  // of what they hold

    void processActionEvent(SFActionEvent* event) override;

    int getPoints() const;
    int countRewards() const; // chests that can be opened
};

ModelActiveness* getActiveness(); // of the registry
