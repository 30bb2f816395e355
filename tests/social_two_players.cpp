// Two players on one server, each with his own game.
#include "tests/neighbour.h"
#include "tests/player.h"

#include <gtest/gtest.h>

TEST(SocialTwoPlayers, meet) {
    Player zhao;
    zhao.start();
    zhao.play("Zhao");
    Neighbour liu(zhao.server, "Liuyan");
    EXPECT_EQ(zhao.server.document()["players"].size(), 2u);
    liu.save("two_players_castle");
}
