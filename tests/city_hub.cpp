// The castle: where every login ends, and what it shows at once.
#include "Classes/city/CastleView.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/CastleViewStatic.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/Screens.h"
#include "tests/player.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(CityHub, isWhereAPlayerArrives) {
    for (const Size shape : kShapes) {
        Player player(shape);
        player.start();
        player.play("Zhao");
        player.pass(2);
        player.look("castle");
        EXPECT_FALSE(player.isBusy());
    }
}
