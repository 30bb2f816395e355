#include "Classes/models/ModelTrain.h"

#include "Classes/models/ModelMainCastle.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"

namespace {

constexpr int kCastle = 0, kAcademy = 8; // buildings

int levelOf(int building) {
    return gameWorld()->getModelMainCastle()->getBuilding(building).getLv();
}

// Levels of the academy up to which a line holds.
struct Line {
    int lastLevel;
    double factor, less;
};

template <size_t N>
int onLine(const Line (&lines)[N], int academy, int level) {
    size_t i = 0;
    while (i < N - 1 && academy > lines[i].lastLevel) ++i;
    return toInt(lines[i].factor * level - lines[i].less);
}

} // namespace

ModelTrain* SFGameWorld::getModelTrain() {
    return getModel<ModelTrain>("train", &SFGameWorld::getModelGeneral);
}

bool ModelTrain::init() {
    request(803);
    return true;
}

void ModelTrain::processActionEvent(SFActionEvent* event) {
    const Json::Value &first = event->getArgument(0), &task = event->getArgument(1);
    switch (event->getSourceMsgId()) {
    case 10803:
        load(first);
        setModifty();
        break;
    case 10822: getTaskList().upsert(*this, task, json::as<Id>(first)); break;
    case 10823:
        if (task.isNull())
            getTaskList().remove(json::as<Id>(first));
        else
            getTaskList().upsert(*this, task, json::as<Id>(first));
        break;
    }
}

int ModelTrain::getCost() {
    constexpr Line kLines[] = {{15, 2.5, 0},   {41, 5, 40},     {61, 6.5, 100},
                               {81, 8.5, 225}, {100, 9.5, 310}, {0, 2.5, 0}};
    return onLine(kLines, levelOf(kAcademy), levelOf(kCastle));
}

int ModelTrain::getAddExp() {
    constexpr Line kLines[] = {{15, 60, 0}, {41, 100, 500}, {61, 120, 1200}, {81, 140, 2380}, {0, 160, 4000}};
    return onLine(kLines, levelOf(kAcademy), levelOf(kAcademy));
}
