// The heroes in training, and what one hard training costs and brings.
#pragma once

#include "Classes/models/ModelList.h"

class ModelTrainTask : public Model<ModelTrainTask> {
public:
    FIELD(int, HeroId, "gi"); // his row
    FIELD(int64_t, FinishTime, "ft");
    FIELD(int, TrainType, "tt"); // the mode, 0 to 5
};

class ModelTrain : public Model<ModelTrain> {
public:
    FIELD(int, PositonNum, "pn");
    LIST(ModelTrainTask, TaskList, "tl", "gi");
    FIELD(Json::Value, TuFei, "tf");
    FIELD(int64_t, Cd, "cd");
    FIELD(bool, CdLock, "cl");

    bool init() override;
    void processActionEvent(SFActionEvent* event) override;

    bool isTrainning(int heroId) const { return getTaskList().has(heroId); }
    ModelTrainTask& getTrainHero(int heroId) { return getTaskList().get(heroId); }

    static int getCost();   // in military merit
    static int getAddExp(); // in experience
};
