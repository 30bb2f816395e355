/*
 * Takes the arena and the ranking list from the server's answers, and finds the rival who last
 * pushed the player down. An arena answer with a status other than 0 leaves the old state.
 */
#include "Classes/models/ModelArena.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

ModelArena* SFGameWorld::getModelArena() {
    return getModel<ModelArena, "arena">();
}

void ModelArena::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.arena || event->getStatus() != 0) return;
    learn(event->getArgument(1));
}

const ModelEnemy* ModelArena::findVictor() const {
    const ModelRecord* latest = nullptr;
    for (const ModelRecord& record : getRecords()) {
        // A larger number is a lower place: falling from 5 to 8 after being attacked is a loss.
        const bool isLost = !record.getIsAttack() && record.getCurrentRanking() > record.getBeforeRanking();
        if (isLost && (!latest || record.getBattleTime() > latest->getBattleTime())) latest = &record;
    }
    for (const ModelEnemy& enemy : getEnemies()) {
        // Records hold no player id, so names link the two lists. If the latest victor is not
        // listed above the player, older losses are not tried.
        if (latest && enemy.getEnemyName() == latest->getEnemyName() &&
            enemy.getEnemyRanking() < getCurrentRanking())
            return &enemy;
    }
    return nullptr;
}

ModelRankingList* SFGameWorld::getModelRankingList() {
    return getModel<ModelRankingList, "rankList">();
}

void ModelRankingList::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.arenaRanks) return;
    learn(event->getArgument(0));
}
