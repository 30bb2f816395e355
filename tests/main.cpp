#include "tests/neighbour.h"
#include "tests/stage.h"

#include <gtest/gtest.h>

// The search for leaks would stumble over the thread storage of the software renderer's libraries.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

// GLib, which only the keyring needs, keeps a few bytes of each answer.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:g_malloc0";
}

int main(int count, char** words) {
    const bool isNeighbour = Neighbour::isOne(count, words);
    Stage::prepare(isNeighbour ? words[2] : "");
    testing::InitGoogleTest(&count, words);
    return isNeighbour ? Neighbour::live(words) : RUN_ALL_TESTS();
}
