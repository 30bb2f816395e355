/*
 * Loads an effect's table by its id: 7 reads ae_7.json.
 */
#include "Classes/models/ModelSoldierRaw.h"

#include "engine/system/log.h"

void ActionEffectAniRaw::loadData(int id) {
    initWithFile(engine::format("ae_%d.json", id));
}
