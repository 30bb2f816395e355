#include "tests/companion.h"
#include "tests/stage.h"

#include <gtest/gtest.h>

#include <fcntl.h>
#include <fnmatch.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>
#include <thread>

// The search for leaks would stumble over the thread storage of the software renderer's libraries.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0:handle_abort=1";
}

// Undefined behaviour ends the program where the other sanitizer hears of it.
extern "C" const char* __ubsan_default_options() {
    return "abort_on_error=1";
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

// Only there when the sanitizers watch.
extern "C" void __sanitizer_set_death_callback(void (*callback)()) __attribute__((weak));

namespace {

const int kTerminal = dup(STDERR_FILENO);
std::string lastWords; // should the program end in the middle of a test

// A game says much while it is tested: each test has a file for it, and a failure tells where that lies, and
// what the player saw.
class Logs : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& test) override {
        name_ = std::string(test.test_suite_name()) + "." + test.name();
        std::ranges::replace(name_, '/', '_');
        path_ = std::filesystem::absolute("logs") / (name_ + ".txt");
        std::filesystem::create_directories("logs");
        const int file = open(path_.c_str(), O_CREAT | O_TRUNC | O_WRONLY | O_APPEND | O_CLOEXEC, 0644);
        dup2(file, STDERR_FILENO);
        close(file);
        lastWords = "The program has ended in the middle of " + name_ + ". What it said: " + path_ + "\n";
        Stage::missing.clear();
        hasFailed_ = false;
    }
    void OnTestPartResult(const testing::TestPartResult& result) override {
        if (!result.failed() || std::this_thread::get_id() != thread_ || std::exchange(hasFailed_, true))
            return;
        std::fputs(Stage::report("failed_" + name_).c_str(), stdout);
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        dup2(kTerminal, STDERR_FILENO);
        lastWords.clear();
        std::set<std::string> known;
        std::ifstream log(path_);
        for (std::string line; std::getline(log, line);) {
            const size_t end = line.rfind(": no such "); // picture, text, font, or screen
            if (end == line.npos || line.find(' ', end + 10) != line.npos) continue;
            const size_t name = line.find(' ') + 1; // behind the time
            const std::string what = line.substr(name, end - name);
            if (fnmatch(Stage::missing.c_str(), what.c_str(), FNM_EXTMATCH) != 0 &&
                known.insert(line.substr(name)).second)
                ADD_FAILURE() << line.substr(name) << ". If there can't be one, say so in Stage::missing.";
        }
        if (test.result()->Failed()) std::printf("What the game said: %s\n", path_.c_str());
    }

    const std::thread::id thread_ = std::this_thread::get_id();
    std::string name_ = "companion", path_;
    bool hasFailed_ = false;
};

void sayLastWords() {
    if (write(kTerminal, lastWords.data(), lastWords.size()) < 0) return; // nobody listens
}

void hearOfCrashes() {
    if (__sanitizer_set_death_callback) return __sanitizer_set_death_callback(sayLastWords);
    struct sigaction action {};
    action.sa_handler = [](int) { sayLastWords(); };
    action.sa_flags = int(SA_RESETHAND); // the next one ends it
    for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) sigaction(signal, &action, nullptr);
}

// A game that ends itself takes the tests still to come with it.
void reportEarlyEnd() {
    std::fputs("The game has ended the program.\n", stderr); // some tests wait for that
    sayLastWords();
    std::_Exit(1);
}

// Where this process works alone, however many run at once: a part of ctest's, or somebody's run by hand. The
// next one clears up what a failure has left there.
std::filesystem::path takeFolder() {
    namespace fs = std::filesystem;
    const char* const part = std::getenv("GTEST_SHARD_INDEX");
    const std::string name = part ? std::string("part") + part : "run";
    for (int i = 1;; ++i) {
        const fs::path folder = Stage::getBuild() / (i == 1 ? name : name + "_" + std::to_string(i));
        fs::create_directories(folder);
        const int lock = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); // until the process ends
        std::error_code gone; // perhaps, with whoever had it until now
        if (flock(lock, LOCK_EX | LOCK_NB) == 0 &&
            fs::equivalent(folder, "/proc/self/fd/" + std::to_string(lock), gone)) {
            for (const fs::directory_entry& old : fs::directory_iterator(folder)) fs::remove_all(old, gone);
            return folder;
        }
        close(lock);
    }
}

} // namespace

int main(int count, char** words) {
    std::at_quick_exit(reportEarlyEnd);
    hearOfCrashes();
    const bool isCompanion = Companion::isOne(count, words);
    const std::filesystem::path folder = isCompanion ? words[2] : takeFolder();
    Stage::prepare(folder);
    testing::InitGoogleTest(&count, words);
    testing::UnitTest::GetInstance()->listeners().Append(new Logs);
    if (isCompanion) return Companion::live(words);
    const int result = RUN_ALL_TESTS();
    std::error_code inUse; // it doesn't matter then
    if (result == 0) std::filesystem::remove_all(folder, inUse);
    return result;
}
