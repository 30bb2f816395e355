#include "Classes/campaign/BattleReward.h"

bool BattleReward::init(int, int, int, int, int, int, int) {
    return Layer::init();
}
