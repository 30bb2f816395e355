#include "tests/companion.h"
#include "tests/stage.h"

#include <gtest/gtest.h>

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>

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

namespace {

const int kTerminal = dup(STDERR_FILENO);

// A game says much while it is tested: each test has a file for it, and a failure tells where that lies.
class Logs : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& test) override {
        std::filesystem::create_directories("logs");
        const std::string path = pathOf(test);
        const int file = open(path.c_str(), O_CREAT | O_TRUNC | O_WRONLY | O_APPEND | O_CLOEXEC, 0644);
        dup2(file, STDERR_FILENO);
        close(file);
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        dup2(kTerminal, STDERR_FILENO);
        if (test.result()->Failed()) std::printf("What the game said: %s\n", pathOf(test).c_str());
    }

    static std::string pathOf(const testing::TestInfo& test) {
        std::string name = std::string(test.test_suite_name()) + "." + test.name() + ".txt";
        std::ranges::replace(name, '/', '_');
        return (std::filesystem::current_path() / "logs" / name).string();
    }
};

// A game that ends itself takes the tests still to come with it.
void reportEarlyEnd() {
    constexpr char kEnd[] = "The game has ended the program in the middle of a test.\n";
    std::fputs(kEnd, stderr); // some tests wait for that
    dprintf(kTerminal, "%s", kEnd);
    std::_Exit(1);
}

} // namespace

int main(int count, char** words) {
    std::at_quick_exit(reportEarlyEnd);
    const bool isCompanion = Companion::isOne(count, words);
    Stage::prepare(isCompanion ? words[2] : "");
    testing::InitGoogleTest(&count, words);
    testing::UnitTest::GetInstance()->listeners().Append(new Logs);
    return isCompanion ? Companion::live(words) : RUN_ALL_TESTS();
}
