#include "tests/resident.h"

#include <gtest/gtest.h>

TEST(CastleDays, tour) {
    engine::Image::keepLoaded(0);
    Resident player;
    const char* const rounds = std::getenv("ENDURE_ROUNDS");
    for (int i = 0; i < (rounds ? std::atoi(rounds) : 3); ++i) std::printf("--- round %d\n", i + 1), player.tour();
}
