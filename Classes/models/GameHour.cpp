#include "Classes/models/GameHour.h"

#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/SFGameWorld.h"

GameHour GameHour::now() {
    const ModelGameInfo* const game = gameWorld()->getModelGameInfo();
    const engine::Date date = game->getCurrentServerTm();
    return {.season = game->getGameSeason(), .hour = date.hour, .minute = date.minute, .second = date.second};
}
