#include "Classes/models/GameHour.h"

#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/SFGameWorld.h"

calendar::Hour getGameHour() {
    const ModelGameInfo* const game = gameWorld()->getModelGameInfo();
    return calendar::getHour(game->getCurrentServerTime() - game->getOpenServerTime(),
                             game->getCurShowServerTime());
}
