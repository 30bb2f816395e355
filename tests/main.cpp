#include "tests/neighbour.h"
#include "tests/stage.h"

#include <gtest/gtest.h>

#include <sys/mman.h>

#include <cstdio>
#include <cstdlib>

// The search for leaks would stumble over the thread storage of the software renderer's libraries.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

// GLib, which only the keyring needs, keeps a few bytes of each answer.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:g_malloc0";
}

// Each large block is fresh from the system when the sanitizers watch. Pictures fill it much faster when it
// comes in large pages.
extern "C" void __sanitizer_malloc_hook(const volatile void* block, size_t size) {
    constexpr size_t kLarge = 2 << 20, kPage = 4096;
    if (size < kLarge) return;
    const size_t begin = (reinterpret_cast<uintptr_t>(block) + kPage - 1) / kPage * kPage;
    madvise(reinterpret_cast<void*>(begin), size - kPage, MADV_HUGEPAGE); // it may refuse
}

// A game that ends itself takes the tests still to come with it.
void reportEarlyEnd() {
    std::fputs("The game has ended the program in the middle of a test.\n", stderr);
    std::_Exit(1);
}

int main(int count, char** words) {
    std::at_quick_exit(reportEarlyEnd);
    const bool isNeighbour = Neighbour::isOne(count, words);
    Stage::prepare(isNeighbour ? words[2] : "");
    testing::InitGoogleTest(&count, words);
    return isNeighbour ? Neighbour::live(words) : RUN_ALL_TESTS();
}
