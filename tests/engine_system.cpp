/*
 * Tests the services beneath the game: formatting, log, clock, files, settings, secrets, calls to
 * and from Java, and sound. SystemTest gives each test fresh folders and empties the shared
 * settings and secrets, which would otherwise carry over. A restart is imitated by clear() or by a
 * new Settings or Secrets object, both of which read again what was stored. Some tests fork real
 * processes or start a real keyring, because writing at the same moment and dying halfway cannot
 * be shown within one process.
 */
#include "engine/audio/audio.h"
#include "engine/system/clock.h"
#include "engine/system/files.h"
#include "engine/system/java.h"
#include "engine/system/log.h"
#include "engine/system/settings.h"

#include <gtest/gtest.h>

#include <atomic>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sys/wait.h>
#include <thread>
#include <tuple>
#include <unistd.h>

using namespace engine;
using namespace std::literals;

namespace {

// A folder of its own for each test, as resource and private folder.
class SystemTest : public testing::Test {
protected:
    // The settings are cleared before the folder is removed, since clearing may still write
    // changes that wait. Only the data folder is made here; tests write into home/ at once, so
    // setPrivateFolder() has to provide it.
    SystemTest() {
        settings().clear();
        secrets().clear();
        std::filesystem::remove_all(folder_);
        std::filesystem::create_directories(folder_ + "data/some/where");
        files().setResourceFolder(folder_ + "data");
        files().clear();
        files().setPrivateFolder(folder_ + "home");
    }
    ~SystemTest() override {
        // Again before the folder goes, so that no late write brings a file back.
        settings().clear();
        secrets().clear();
        std::filesystem::remove_all(folder_);
    }

    // The stream is a temporary, so the file is closed and complete when the statement ends.
    // Taking a string_view lets texts with zero bytes through whole.
    void write(const std::string& name, std::string_view text) { std::ofstream(folder_ + name) << text; }

    const std::string folder_ = std::filesystem::current_path().string() + "/system/";
};

// A desktop with a keyring that is open, on a bus of its own.
class KeyringTest : public SystemTest {
protected:
    void SetUp() override {
        // Without the two daemons the tests are skipped, not failed.
        if (std::system("command -v dbus-daemon gnome-keyring-daemon > /dev/null") != 0) GTEST_SKIP();
        // On a busy machine the keyring may come up closed, and then stays so.
        const std::string shell = "cd " + folder_ + R"( || exit
            isOpen() {
                dbus-send --print-reply --dest=org.freedesktop.secrets /org/freedesktop/secrets/collection/login \
                    org.freedesktop.DBus.Properties.GetAll string:org.freedesktop.Secret.Collection
            }
            for try in 1 2 3 4 5; do
                dbus-daemon --session --fork --print-address=1 --print-pid=1 > bus || exit
                export DBUS_SESSION_BUS_ADDRESS=$(head -1 bus) XDG_DATA_HOME=$PWD XDG_RUNTIME_DIR=$PWD
                printf open | gnome-keyring-daemon --unlock --components=secrets
                for moment in 1 2 3 4 5 6 7 8 9 10; do
                    isOpen && exit
                    sleep 0.1
                done
                kill $(tail -1 bus)
            done > log 2>&1
            exit 1)";
        // Succeeds as soon as the keyring's collection answers. Up to five buses are tried, each
        // asked ten times a tenth of a second apart, and a bus whose keyring stayed closed is
        // killed before the next one starts.
        ASSERT_EQ(std::system(shell.c_str()), 0);
        // The daemon has written its address and its process id there, one per line. The shell's
        // exports ended with the shell, so connect() has to set the address in this process.
        std::ifstream(folder_ + "bus") >> address_ >> bus_;
    }
    void TearDown() override {
        // First, so that later tests do not look for a bus that is gone.
        disconnect();
        // Also reached after a skip, with bus_ still 0. kill() with 0 would signal the whole
        // process group, this test program included.
        if (!bus_) return;
        kill(bus_, SIGTERM); // the keyring ends with it, and takes its folder away
        EXPECT_TRUE(isGone(folder_ + "keyring"));
    }
    // Files go away at a moment of their own here, so it looks every ten milliseconds and returns
    // as soon as the file is gone.
    static bool isGone(const std::string& file) { // within ten seconds
        for (int i = 0; i < 1000 && std::filesystem::exists(file); ++i) std::this_thread::sleep_for(10ms);
        return !std::filesystem::exists(file);
    }
    void connect() { setenv("DBUS_SESSION_BUS_ADDRESS", address_.c_str(), 1); }
    void disconnect() { unsetenv("DBUS_SESSION_BUS_ADDRESS"); }

private:
    std::string address_;
    // 0 as long as no bus was started.
    pid_t bus_ = 0;
};

using SettingsTest = SystemTest;
using SecretsTest = SystemTest;
using FilesTest = SystemTest;
using JavaTest = SystemTest;
using AudioTest = SystemTest;

} // namespace

TEST(Format, FollowsPrintf) {
    // The argument's own type counts, not only the letter: %d prints 4000000000u in full, and 2.9
    // as 2. An argument that cannot be shown as asked gives nothing but is used up, so in "%d %s
    // %d." the 6 still finds its place. A placeholder without an argument gives nothing, an
    // unfinished one at the end is copied, and signs within an inserted text are not read again.
    const std::pair<std::string, std::string> cases[] = {
        {format("%d-%s", 7, "a"), "7-a"},
        {format("gen_%03d.json|%5d|%-5d|%+d|%.3d", 7, 42, 42, 42, 42), "gen_007.json|   42|42   |+42|042"},
        {format("%d %ld %lld %u", -1, INT64_MIN, INT64_MAX, -1),
         "-1 -9223372036854775808 9223372036854775807 4294967295"},
        {format("%d %x %02x %c", 4000000000u, -1, uint8_t(10), 'A'), "4000000000 ffffffff 0a A"},
        {format("%f %.2lf %07.2f %.0f %g %g", 1.5, 2.345f, -3.14159, 2.5, 0.1, 1e10),
         "1.500000 2.35 -003.14 2 0.1 1e+10"},
        {format("%s|%6s|%-6s|%.2s", std::string("x"), "ab", std::string_view("ab"), "abcd"),
         "x|    ab|ab    |ab"},
        {format("100%% %5", 1), "100% %5"},
        {format("%d %s %d.", "text", 5, 6), "  6."},
        {format("%s %d", "%d %s"), "%d %s "},
        {format("%d %.1f", 2.9, 3), "2 3.0"},
    };
    for (const auto& [made, expected] : cases) EXPECT_EQ(made, expected);
}

TEST(Log, KeepsLongLinesOfManyThreadsWhole) {
    testing::internal::CaptureStderr();
    std::vector<std::thread> threads;
    // Four threads of twenty lines each make the 80 that are counted below.
    for (char letter = 'a'; letter < 'e'; ++letter) {
        threads.emplace_back([letter] {
            for (int i = 0; i < 20; ++i) log("%s", std::string(32000, letter));
        });
    }
    for (std::thread& thread : threads) thread.join();

    std::istringstream lines(testing::internal::GetCapturedStderr());
    int count = 0;
    for (std::string line; std::getline(lines, line); ++count) {
        // Skips what the log puts before the text, up to the first space.
        const std::string text = line.substr(line.find(' ') + 1);
        // Each line holds one letter only, so a piece of another thread's line or a cut would
        // show.
        ASSERT_EQ(text, std::string(32000, text[0]));
    }
    EXPECT_EQ(count, 80);
}

TEST(Clock, MovesOnlyByHandWhenStopped) {
    clock::stopAt(1'700'000'000);
    const double before = clock::monotonic();
    clock::advance(2.5);
    EXPECT_EQ(clock::milliseconds(), 1'700'000'002'500);
    EXPECT_NEAR(clock::monotonic() - before, 2.5, 1e-5);
    // After run() the monotonic clock goes on from where it was moved by hand, so the 1002.5
    // seconds remain. The wall clock returns to the real time, far beyond the 1'700'001'002
    // reached by hand.
    clock::advance(1000);
    clock::run();
    EXPECT_GE(clock::monotonic() - before, 1002.5 - 1e-5); // never set back
    EXPECT_GT(clock::seconds(), 1'700'100'000);
}

TEST(Clock, KnowsTheCalendar) {
    // The weekday counts from Sunday as 0, so 2 is a Tuesday. The day of the year counts from 0 as
    // well: 31 + 28 = 59.
    const Date date = clock::utc(951'782'400); // 2000-02-29 00:00
    EXPECT_EQ(format("%d-%d-%d %d:%d:%d %d %d", date.year, date.month, date.day, date.hour, date.minute,
                     date.second, date.weekday, date.yearDay),
              "2000-2-29 0:0:0 2 59");
    // There and back in whatever time zone the machine has, also for a moment before 1970.
    for (const int64_t time : {951'782'400ll, 1'700'000'000ll, 1'720'000'000ll, -5ll}) {
        EXPECT_EQ(clock::fromLocal(clock::local(time)), time);
    }
}

TEST_F(FilesTest, FindsByBareNameAlsoAfterTheIndexWasCleared) {
    write("data/some/where/hero.json", "{}");
    // The file lies two folders deep and is found by its name alone.
    EXPECT_EQ(files().find("hero.json"), folder_ + "data/some/where/hero.json");
    EXPECT_EQ(files().read(files().find("hero.json")), "{}");
    // A file that does not exist reads as empty, and a folder is not found as if it were a file.
    EXPECT_EQ(files().read("late.txt") + files().find("where"), "");
    EXPECT_EQ(files().read("/etc/hostname") + files().read("../home/settings.txt"),
              ""); // names come from servers too

    write("data/late.txt", "a\0b"sv);
    // The file came after the first search; clearing makes the names be gathered anew. Its three
    // bytes include a zero, which must not end the text.
    files().clear();
    EXPECT_EQ(files().read("late.txt").size(), 3u);
    EXPECT_TRUE(files().exists("hero.json"));
}

TEST_F(SettingsTest, ComeBackAsTheyWereStored) {
    // Holds what could break a file of lines with key=value: spaces at both ends, backslashes,
    // line breaks, an equals sign and characters beyond ASCII. The key has an equals sign and a
    // backslash too.
    const std::string text = " 1\\2\\n\n=\r\t“二” ";
    settings().setString("a=\\b", text);
    settings().setFloat("volume", 66.1f);
    settings().setInt("step", -1);
    settings().setBool("first", false);
    settings().setString("gone", "x");
    settings().remove("gone");
    // Drops the values from memory, so everything below comes from the file, although flush() was
    // never called.
    settings().clear();

    EXPECT_EQ(settings().getString("a=\\b"), text);
    // Compared exactly, so a float has to be written with enough digits to give the same value
    // again.
    EXPECT_EQ(settings().getFloat("volume"), 66.1f);
    EXPECT_EQ(settings().getInt("step", 5), -1);
    EXPECT_FALSE(settings().getBool("first", true));
    EXPECT_EQ(settings().getString("gone", "never"), "never");
    // A text that is not a number as a whole gives the default, not the 1 it begins with.
    EXPECT_EQ(settings().getInt("a=\\b", 7), 7);
    EXPECT_TRUE(settings().getBool("other", true));
}

TEST_F(SettingsTest, AreWrittenByThemselvesSoonAfterAChange) {
    clock::stopAt(0);
    settings().setInt("step", 1);
    // Too early, as no time has passed since the change. Had it written, the file would say step=1
    // below.
    settings().writeWhenDue();
    settings().setInt("step", 2);
    clock::advance(3);
    settings().writeWhenDue();
    const std::string file = folder_ + "home/settings.txt";
    // Waits by the real clock, because the game's clock stands still. The file may appear only
    // after writeWhenDue() has returned.
    const auto began = std::chrono::steady_clock::now();
    while (readFile(file).empty() && std::chrono::steady_clock::now() < began + 10s)
        std::this_thread::sleep_for(1ms);
    EXPECT_EQ(readFile(file), "step=2\n");

    std::filesystem::remove(file);
    // The new text first goes into a draft named after the process. A folder of that name keeps
    // the draft from being opened, so neither the due write nor the first flush can succeed.
    const std::string draft = file + "." + std::to_string(getpid());
    std::filesystem::create_directory(draft); // in its way
    settings().setInt("step", 3);
    clock::advance(3);
    settings().writeWhenDue();
    settings().flush();
    std::filesystem::remove(draft);
    settings().flush();
    EXPECT_EQ(readFile(file), "step=3\n") << "what could not be written is not forgotten";
    // The clock is shared, so it must not stay stopped for other tests.
    clock::run();
}

TEST_F(SettingsTest, TwoGamesKeepWhatEachHasChanged) {
    settings().setInt("step", 1);
    settings().setInt("gone", 1);
    settings().flush();
    Settings other;
    other.setFloat("volume", 1e-05f);
    other.remove("gone");
    settings().setInt("step", 2);
    // Each flush puts only its own changes into what the file holds by then. settings() writes
    // last and still knows "gone", yet brings neither that back nor loses the volume, because it
    // changed only step since its last flush.
    other.flush();
    settings().flush();
    const Settings stored;
    EXPECT_EQ(stored.getInt("step"), 2);
    EXPECT_EQ(stored.getFloat("volume"), 1e-05f);
    EXPECT_EQ(stored.getInt("gone", -1), -1);
}

// Each begins with the file, and the other one may write it at the same moment.
TEST_F(SecretsTest, TwoGamesAtOnceLoseNothing) {
    constexpr int kChanges = 40;
    const auto nameOf = [](int game, int i) { return format("%d of game %d", i, game); };
    for (const int game : {1, 2}) {
        // The parent gets the child's id and goes on to start the next game; only a child, with 0,
        // does the work below.
        if (fork() != 0) continue;
        for (int i = 0; i < kChanges; ++i) {
            settings().setInt(nameOf(game, i), i);
            // Written after every single change, so that the two processes meet in the files as
            // often as possible.
            settings().flush();
            secrets().write(nameOf(game, i), "kept");
        }
        // Leaves without destructors. An ordinary return would let the child run the fixture's
        // clean-up and remove the folder under the other game.
        _exit(0);
    }
    // Ends when no child is left and wait() returns -1. Only then are the files read.
    while (wait(nullptr) > 0) {
    }
    for (const int game : {1, 2}) {
        for (int i = 0; i < kChanges; ++i) {
            EXPECT_EQ(settings().getInt(nameOf(game, i), -1), i);
            EXPECT_EQ(secrets().read(nameOf(game, i)), "kept");
        }
    }
}

TEST_F(SettingsTest, ABrokenFileGivesWhatCanBeRead) {
    // The first line has no equals sign and is passed over, as are the empty ones. The file holds
    // two backslashes, which stand for one, and the last line counts although no line break ends
    // it.
    write("home/settings.txt", "\xff\0\x01garbage\nserver=12\\\\7\n\n\nstep=3"sv);
    EXPECT_EQ(settings().getString("server"), "12\\7");
    EXPECT_EQ(settings().getInt("step"), 3);
}

// Somebody else's file, or a broken disk. Not even root reads a link that leads to itself.
TEST_F(SettingsTest, LeaveWhatTheyCannotRead) {
    const std::string file = folder_ + "home/settings.txt";
    // The second round finds the first name taken, so what was put aside earlier is not
    // overwritten.
    for (const char* const aside : {".broken", ".broken2"}) {
        std::filesystem::remove(file);
        std::filesystem::create_symlink(file, file);
        Settings settings;
        settings.setInt("step", 3);
        settings.flush();
        // Read by a new object, so the value comes from the file that took the link's place.
        EXPECT_EQ(Settings().getInt("step"), 3);
        EXPECT_TRUE(std::filesystem::is_symlink(file + aside));
    }
}

TEST_F(SettingsTest, AreWholeWhenTheProcessDiesWhileWriting) {
    // The same number goes in before and after a long text. A file that was only half written
    // would lack the second number, have a short text or show two different numbers.
    const auto write = [](int i) {
        settings().setInt("a", i);
        settings().setString("m", std::string(200'000, 'x'));
        settings().setInt("z", i);
        settings().flush();
    };
    for (int round = 0; round < 10; ++round) {
        int began[2];
        ASSERT_EQ(pipe(began), 0);
        const pid_t child = fork();
        if (child == 0) {
            for (int i = 1;; ++i) {
                write(i);
                // Tells the parent that a whole file exists now, so the kill can only hit a later
                // write.
                if (i == 1) std::ignore = ::write(began[1], "", 1);
            }
        }
        // The parent's copy of the writing end has to go. Otherwise read() would wait for ever if
        // the child died before its first byte, instead of returning 0.
        close(began[1]);
        char written = 1;
        EXPECT_EQ(read(began[0], &written, 1), 1) << "it has died before";
        close(began[0]);
        // From 0 to 27 milliseconds over the ten rounds, so that the kill falls at different
        // points of the writing.
        std::this_thread::sleep_for(std::chrono::milliseconds(3 * round)); // it goes on writing
        kill(child, SIGKILL);
        // After this the child is surely gone and nothing changes the file while it is read.
        waitpid(child, nullptr, 0);

        const Settings stored;
        ASSERT_EQ(stored.getString("m").size(), 200'000u);
        // The defaults differ, so two absent values do not pass as equal.
        ASSERT_EQ(stored.getInt("a", -1), stored.getInt("z", -2));
    }
}

TEST_F(SecretsTest, OutliveARestartWithoutAKeyring) {
    // The log is caught from the start, so that it can be searched for the passwords at the end.
    testing::internal::CaptureStderr();
    const std::string home = files().getPrivateFolder(), file = home + "secrets.bin";
    secrets().write("password", "hunter2=\\\n");
    secrets().write("other", "x");
    secrets().remove("other");
    // A new object knows nothing from memory and has to decrypt the file.
    EXPECT_EQ(Secrets().read("password"), "hunter2=\\\n");
    EXPECT_EQ(Secrets().read("other"), "");

    // Nobody else reads them: not from the folder, not from a copy of it, not from the log.
    for (const auto& entry : std::filesystem::directory_iterator(home)) {
        EXPECT_EQ(readFile(entry.path()).find("hunter2"), std::string::npos) << entry.path();
    }
    // The key lies outside the private folder, so a copy of that folder alone is not enough. The
    // environment has to name the configuration folder: a null from getenv() cannot be added to a
    // string.
    const std::string key = std::getenv("XDG_CONFIG_HOME") + "/Tarroquin/secrets.key"s;
    for (const std::string& path : {file, key}) {
        EXPECT_EQ(std::filesystem::status(path).permissions(), std::filesystem::perms(0600)) << path;
    }
    // Without its key the file cannot be read and the password counts as absent.
    std::filesystem::rename(key, key + ".away");
    EXPECT_EQ(Secrets().read("password"), "");
    secrets().write("password", "hunter3"); // life goes on
    EXPECT_EQ(Secrets().read("password"), "hunter3");
    // Replaces the key that was made in between. The first password can be read again, so the
    // write under the other key cannot have destroyed what was stored before.
    std::filesystem::rename(key + ".away", key); // and nothing is lost when the key returns
    EXPECT_EQ(Secrets().read("password"), "hunter2=\\\n");
    write("home/secrets.bin", "broken");
    EXPECT_EQ(Secrets().read("password"), "");
    Secrets().write("password", "hunter4");
    EXPECT_EQ(Secrets().read("password"), "hunter4");
    // Even a file that makes no sense is left as it is; the new password was stored without
    // overwriting it.
    EXPECT_EQ(readFile(file), "broken");
    EXPECT_EQ(testing::internal::GetCapturedStderr().find("hunter"), std::string::npos);
}

TEST_F(KeyringTest, TakesWhatTheFileHeld) {
    const std::string file = files().getPrivateFolder() + "secrets.bin";
    // No bus is connected yet, so the secret goes into the file.
    secrets().write("password", "hunter2");
    EXPECT_TRUE(std::filesystem::exists(file));

    connect();
    // Forgets the values in memory, so the next read has to ask the keyring, and takes the file's
    // content over into it.
    secrets().clear();
    EXPECT_EQ(secrets().read("password"), "hunter2");
    EXPECT_TRUE(isGone(file));
    EXPECT_EQ(Secrets().read("password"), "hunter2"); // from the keyring alone

    disconnect(); // changed where the keyring is out of reach: newer than what it holds
    // The keyring still holds the older password. The file written now must win once both can be
    // reached, and disappear afterwards.
    Secrets().write("password", "hunter3");
    connect();
    secrets().clear();
    EXPECT_EQ(secrets().read("password"), "hunter3");
    EXPECT_TRUE(isGone(file));
    secrets().remove("password");
    EXPECT_TRUE(isGone(file));
    EXPECT_EQ(Secrets().read("password"), "");
}

TEST_F(JavaTest, TheStandInKeepsItsDeviceId) {
    std::string first, second;
    EXPECT_TRUE(java().callText("getMyIme", first));
    // The id outlasts what is held in memory, so the second call must find it stored and not make
    // a new one.
    settings().clear();
    EXPECT_TRUE(java().callText("getMyIme", second));
    EXPECT_EQ(first.size(), 32u);
    EXPECT_EQ(first, second);
    // The result tells whether such a method exists.
    EXPECT_FALSE(java().callText("missing", second));
}

TEST_F(JavaTest, CallsWaitForTheirListener) { // a channel logs in while the game is still loading
    // Static, because the listener stays registered after the test and may not refer to a local.
    static std::string heard;
    javaCalls("early", "a", 1);
    javaCalls("early", "b", 2);
    // Of the two early calls only the last is kept. It is handed to the first listener and then
    // forgotten: a second delivery would make this "b2b2".
    for (int i = 0; i < 2; ++i)
        onJavaCall("early",
                   [](const std::string& text, int number) { heard += format("%s%d", text, number); });
    EXPECT_EQ(heard, "b2");
}

TEST_F(JavaTest, TheStandInOpensWebAddressesOnlyAndWithoutAShell) {
    // Takes the place of the real opener. It writes down how many arguments it got and then each
    // of them, and its exit code reports a failure.
    write("xdg-open", "#!/bin/sh\nprintf '%s\\n' \"$#\" \"$@\" >> '" + folder_ + "opened'\nexit 3\n");
    // Atomic because the answer may come from another thread, static because the listener outlives
    // the test.
    static std::atomic<int> notOpened = 0;
    onJavaCall("pageNotOpened",
               [](const std::string& address, int) { notOpened += address.starts_with("https"); });
    std::filesystem::permissions(folder_ + "xdg-open", std::filesystem::perms::owner_all);
    const std::string path = std::getenv("PATH");
    // The test's folder comes first in the search path, so its script is found before an installed
    // one.
    setenv("PATH", (folder_ + ":" + path).c_str(), 1);

    // Only the last address may reach the script. The one with a space begins with https too, so
    // it would be counted if it were tried.
    for (const char* address : {"file:///etc/passwd", "--help", "", "https://a b", "javascript:alert(1)",
                                "https://tarroquin.example/?a=1&b='$(id)`id`;id"}) {
        java().callVoid("gotoUrl", "(Ljava/lang/String;)V", address);
    }
    // Up to five seconds for the script to end and its failure to be reported.
    for (int i = 0; i < 500 && notOpened == 0; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(notOpened, 1);
    // One argument and one call: the quotes, the semicolon and the $(id) arrive as plain
    // characters, which they would not after a shell.
    EXPECT_EQ(readFile(folder_ + "opened"), "1\nhttps://tarroquin.example/?a=1&b='$(id)`id`;id\n");
    setenv("PATH", path.c_str(), 1);
}

TEST_F(AudioTest, PlaysMusicAndIsSilentWithoutAFile) {
    // A second of silence.
    constexpr uint32_t kSize = 44100 * 2;
    // The fields need no padding, so the struct's 44 bytes can be written as they lie in memory,
    // on a little-endian machine. The size leaves out the first 8 bytes: 44 - 8 = 36, and the
    // sound. One channel of 16 bits at 44100 a second makes 88200 bytes, so the same number serves
    // as the length and as the bytes per second.
    struct {
        char riff[4] = {'R', 'I', 'F', 'F'};
        uint32_t size = kSize + 36;
        char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
        uint32_t formatSize = 16;
        uint16_t kind = 1, channels = 1;
        uint32_t rate = 44100, bytes = kSize;
        uint16_t block = 2, bits = 16;
        char data[4] = {'d', 'a', 't', 'a'};
        uint32_t dataSize = kSize;
    } header;
    write("data/march.wav",
          std::string(reinterpret_cast<const char*>(&header), sizeof header) + std::string(kSize, '\0'));
    write("data/broken.mp3", "this is no music, only a text");

    audio().setMusicVolume(0.4f);
    audio().playMusic("march.wav", true);
    EXPECT_TRUE(audio().isMusicPlaying());
    EXPECT_FLOAT_EQ(audio().getMusicVolume(), 0.4f);
    audio().pauseMusic();
    EXPECT_FALSE(audio().isMusicPlaying());
    audio().resumeMusic();
    EXPECT_TRUE(audio().isMusicPlaying());
    audio().playEffect("march.wav");
    // A file that does not exist and one that is no sound are passed over without an error for the
    // caller.
    audio().playEffect("missing.mp3");
    audio().playEffect("broken.mp3");
    // The march was still playing. Music that cannot be played ends it all the same, so silence
    // follows and not the old piece.
    audio().playMusic("broken.mp3", true);
    EXPECT_FALSE(audio().isMusicPlaying());
    audio().playMusic("march.wav", false);
    audio().stopMusic();
    EXPECT_FALSE(audio().isMusicPlaying());
}
