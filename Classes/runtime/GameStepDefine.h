// How far a player has come in the campaign, read from the game step: its thousands are the map reached.
#pragma once

#include "Classes/CommonFunction.h"
#include "Classes/runtime/LangBundleMgr.h"

class GameStepDefine {
public:
    static int getCompleteMapId(int step) { return step / 1000; }
    static std::string getCompletedMapName(int step) { // of the force that rules the map
        return text(formatString("GameStepDefine_Force%d", std::clamp(getCompleteMapId(step), 1, 17)));
    }
};
