/*
 * Tracks the heroes in training and works out what training costs and yields. fetch asks for the
 * whole state, and later messages change single tasks by id. The figures are computed on each call
 * from the levels of the hall and the academy, the science and legion bonuses and the hero's own
 * level, so they follow any change in those models.
 */
#include "Classes/models/ModelTrain.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/CityRules.h"
#include "rules/LearningRules.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/ScienceRules.h"

// The same three messages that processActionEvent handles. constinit has the list ready before any
// start-up code runs that might read it.
constinit const std::initializer_list<ReplyId> ModelTrain::kNews = {
    messages.trainings, messages.trainingChanged, messages.training};

ModelTrain* SFGameWorld::getModelTrain() {
    return getModel<ModelTrain, "train">(&SFGameWorld::getModelGeneral);
}

void ModelTrain::fetch() {
    request(messages.trainings);
}

void ModelTrain::processActionEvent(SFActionEvent* event) {
    const Json::Value &first = event->getArgument(0), &task = event->getArgument(1);
    switch (event->getSourceMsgId()) {
    case messages.trainings: learn(first); break;
    case messages.trainingChanged: getTaskList().upsert(*this, task, json::as<Id>(first)); break;
    // Argument 0 is the task's id; a null task means that it has ended, and anything else adds or
    // replaces it.
    case messages.training:
        if (task.isNull())
            getTaskList().remove(json::as<Id>(first));
        else
            getTaskList().upsert(*this, task, json::as<Id>(first));
        break;
    }
}

bool ModelTrain::hasPlace() const {
    // A place whose task is marked free counts as well, unlike in isWaitingFor, which wants an
    // empty one.
    return hasFreePlace() || std::ranges::any_of(getTaskList(), &ModelTrainTask::getIsFree);
}

bool ModelTrain::isWaitingFor(const ModelHero& hero) const {
    constexpr int kBehind = 3; // levels
    const int hall = gameWorld()->getModelMainCastle()->getBuilding(buildings::Hall).getLv();
    return hasFreePlace() && !isTrainning(hero.getRid()) &&
           hero.getHeroLv() + kBehind <= training::getHighestLevel(hall, hero.getRebornLv());
}

int ModelTrain::getCost() {
    return gameWorld()->getModelMainCastle()->onLine("training_merit", buildings::Academy, buildings::Hall);
}

int ModelTrain::getAddExp() {
    return gameWorld()->getModelMainCastle()->onLine("training_experience", buildings::Academy);
}

// The yield at a given academy level, whatever the player's own is, read from the same line of the
// castle's table.
int ModelTrain::getAddExp(int academy) {
    const Json::Value& castle = gameWorld()->getModelMainCastle()->getBuildPar();
    return city::onLine(json::member(castle, "training_experience"), academy, academy);
}

// How many times as much experience a merit point would buy if the academy were raised to the
// hall's level. It is 1 when the academy has caught up or the player has not yet reached the step
// of the sciences.
int ModelTrain::getTimesWithAcademy() {
    ModelMainCastle* const castle = gameWorld()->getModelMainCastle();
    const int hall = castle->getBuilding(buildings::Hall).getLv(),
              academy = castle->getBuilding(buildings::Academy).getLv();
    if (academy >= hall || gameWorld()->getModelPlayerInfo()->getGameStep() < opening::kSciences) return 1;
    const auto worth = [&](int level) {
        const auto onLine = [&](const char* line, int amount) {
            return city::onLine(json::member(castle->getBuildPar(), line), level, amount);
        };
        // The merit is taken for the present hall in both cases, so only the academy's level
        // differs. At least 1 is divided by, in case the table gives no cost.
        return double(onLine("training_experience", level)) / std::max(1, onLine("training_merit", hall));
    };
    // If a lesson gives 100 experience for 50 merit now and 300 for 50 at the hall's level, the
    // worths are 2 and 6 and the result is 3.
    return toInt(worth(hall) / std::max(0.01, worth(academy)));
}

// The experience that the hero can still take before he reaches the highest level that the hall
// and his rebirths allow.
int ModelTrain::getRoom(const ModelHero& hero) {
    const int hall = gameWorld()->getModelMainCastle()->getBuilding(buildings::Hall).getLv();
    const auto need = [heroes = gameWorld()->getModelGeneral()](int level) {
        return heroes->getNeededExp(level);
    };
    const int highest = training::getHighestLevel(hall, hero.getRebornLv());
    return toInt(double(training::getRoom(hero.getHeroLv(), hero.getExp(), highest, need)));
}

// Returns experience, not a number of lessons: what the given time yields, capped by what the hero
// can still take.
int ModelTrain::getLessons(const ModelHero& hero, int mode, int64_t seconds) {
    const int masters = gameWorld()->getModelScience()->getScienceLevelListItem(sciences::kDrillGround) +
                        gameWorld()->getModelLegion()->getArt(legion::kDrillMasters);
    // Rounds up to whole lessons: one second more than a lesson counts as two, and 0 seconds as
    // none.
    const int64_t lessons = (seconds + training::kLesson - 1) / training::kLesson; // one may have begun
    const int64_t all = training::getExperience(getAddExp(), masters, mode, lessons * training::kLesson);
    // The smaller value is picked in 64 bits, so a long training cannot overflow: getRoom's int
    // bounds the result before it is narrowed.
    return int(std::min<int64_t>(all, getRoom(hero)));
}
