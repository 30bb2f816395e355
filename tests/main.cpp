#include "tests/stage.h"

#include <gtest/gtest.h>

int main(int count, char** words) {
    Stage::prepare();
    testing::InitGoogleTest(&count, words);
    return RUN_ALL_TESTS();
}
