#include "Classes/models/ModelTrain.h"

#include "Classes/models/ModelMainCastle.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"

ModelTrain* SFGameWorld::getModelTrain() {
    return getModel<ModelTrain>("train", &SFGameWorld::getModelGeneral);
}

bool ModelTrain::init() {
    request(messages.trainings);
    return true;
}

void ModelTrain::processActionEvent(SFActionEvent* event) {
    const Json::Value &first = event->getArgument(0), &task = event->getArgument(1);
    switch (event->getSourceMsgId()) {
    case messages.trainings:
        load(first);
        setModifty();
        break;
    case messages.trainingChanged: getTaskList().upsert(*this, task, json::as<Id>(first)); break;
    case messages.training:
        if (task.isNull())
            getTaskList().remove(json::as<Id>(first));
        else
            getTaskList().upsert(*this, task, json::as<Id>(first));
        break;
    }
}

int ModelTrain::getCost() {
    return gameWorld()->getModelMainCastle()->onLine("training_merit", ModelMainCastle::Academy,
                                                     ModelMainCastle::Hall);
}

int ModelTrain::getAddExp() {
    return gameWorld()->getModelMainCastle()->onLine("training_experience", ModelMainCastle::Academy);
}
