// The heroes in training, and what one hard training costs and brings.
#pragma once

#include "Classes/models/ModelList.h"

class ModelHero;

class ModelTrainTask : public Model<ModelTrainTask> {
public:
    ID(HeroId, "gi"); // his row
    FIELD(Time, FinishTime, "ft");
    FIELD(Id, TrainType, "tt"); // the mode, 0 to 5
    FIELD(bool, IsFree, "fr");  // nothing was paid for it
};

class ModelTrain : public Model<ModelTrain> {
public:
    FIELD(Count, PositonNum, "pn");
    LIST(ModelTrainTask, TaskList, "tl");
    FIELD(Json::Value, TuFei, "tf");
    FIELD(Time, Cd, "cd");
    FIELD(bool, CdLock, "cl");

    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;

    static const std::initializer_list<ReplyId> kNews;

    bool isTrainning(int heroId) const { return getTaskList().has(heroId); }
    const ModelTrainTask& getTrainHero(int heroId) const { return getTaskList().get(heroId); }

    bool hasFreePlace() const { return int(getTaskList().size()) < getPositonNum(); }
    bool hasPlace() const; // for one more, or somebody who trains for nothing makes room for him
    bool isWaitingFor(const ModelHero& hero) const; // he lags behind, and there is a free place

    static int getCost();              // in military merit
    static int getAddExp();            // in experience
    static int getAddExp(int academy); // once it is at that level
    static int getTimesWithAcademy();  // as much for the same merit, once the academy is as high as the hall

    // What a hero can still take, and what so much time in a mode would bring him of it.
    static int getRoom(const ModelHero& hero);
    static int getLessons(const ModelHero& hero, int mode, int64_t seconds);
};
