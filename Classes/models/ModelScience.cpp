/*
 * Asks the server for the player's sciences, stores the reply, and works out what an upgrade takes
 * from the science's table row and its present level.
 */
#include "Classes/models/ModelScience.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"
#include "rules/ModelScienceDefine.h"

ModelScience* SFGameWorld::getModelScience() {
    return getModel<ModelScience, "science">();
}

void ModelScience::fetch() {
    request(messages.sciences);
}

void ModelScience::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.sciences) learn(event->getArgument(0));
}

int ModelScience::getUpgradeNeedJunGong(int id, int level) {
    const ModelScienceRaw& row = getScienceRaw(id);
    // The multiplicand picks how fast the cost grows, and the base scales it to this science;
    // level is the one being left.
    return ModelScienceDefine::getUpgradeNeedJunGong(row.getRequireLevelMultiplicand(),
                                                     row.getUpgradeCostJunGongBase(), level);
}

int ModelScience::getUpgradeNeedJjcLevel(int id, int level) {
    // No base goes in here: sciences with the same multiplicand need the same academy level at the
    // same level.
    return ModelScienceDefine::getUpgradeNeedJjcLevel(getScienceRaw(id).getRequireLevelMultiplicand(), level);
}
