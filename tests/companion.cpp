/*
 * Runs this same test program again as a second process and exchanges lines of JSON with it over a
 * socket pair. The parent calls begin(), then asks() or hears(), and finishes with end() or die().
 * In the child, the first argument picks a registered role, which uses isAsked(), hear() and say()
 * on a fixed descriptor.
 */
#include "tests/companion.h"

#include "practice/world.h"

#include <gtest/gtest.h>

#include <array>
#include <csignal>
#include <filesystem>
#include <map>
#include <poll.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

constexpr int kLine = 3; // in its process

bool write(int line, const Json::Value& value) {
    const std::string text = practice::writeJson(value) + "\n";
    // Without MSG_NOSIGNAL, writing to a companion that has died would kill the sender by SIGPIPE
    // instead of returning false.
    return send(line, text.data(), text.size(), MSG_NOSIGNAL) == ssize_t(text.size());
}

// Reads single bytes so that nothing of the next line is swallowed. A line cut off before its
// newline counts as failure.
bool read(int line, Json::Value& value) {
    std::string text;
    char letter = 0;
    while (::read(line, &letter, 1) == 1 && letter != '\n') text += letter;
    value = json::parse(text);
    return letter == '\n';
}

// A static inside the function exists at its first use, so a global Role can register whatever the
// order of initialisation.
std::map<std::string, std::function<int(char**)>>& roles() {
    static std::map<std::string, std::function<int(char**)>> all;
    return all;
}

} // namespace

void Companion::begin(const std::vector<std::string>& words) {
    std::array<int, 2> ends;
    EXPECT_EQ(socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends.data()), 0);
    line_ = ends[0];
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], kLine);
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    std::vector<char*> all = {const_cast<char*>(program.c_str())};
    for (const std::string& word : words) all.push_back(const_cast<char*>(word.c_str()));
    all.push_back(nullptr);
    EXPECT_EQ(posix_spawn(&process_, program.c_str(), &files, nullptr, all.data(), environ), 0);
    posix_spawn_file_actions_destroy(&files);
    // With this copy closed, the companion's death ends the stream, and hears() returns null
    // instead of blocking.
    close(ends[1]);
}

Json::Value Companion::asks(std::initializer_list<Json::Value> order) {
    Json::Value line = Json::arrayValue;
    for (const Json::Value& word : order) line.append(word);
    return write(line_, line) ? hears() : Json::Value();
}

Json::Value Companion::hears() {
    Json::Value answer;
    return read(line_, answer) ? answer : Json::Value();
}

void Companion::die() {
    if (process_) kill(process_, SIGKILL);
    end();
}

int Companion::end() {
    int status = 0;
    if (!process_) return status;
    // Closing first gives a companion that waits in hear() its end of input, so it can leave
    // before waitpid() blocks. Clearing process_ makes a second call return 0.
    close(line_);
    waitpid(std::exchange(process_, 0), &status, 0);
    return status;
}

Companion::Role::Role(const char* name, std::function<int(char**)> live) {
    roles()[name] = std::move(live);
}

bool Companion::isOne(int count, char** words) {
    return count > 2 && roles().contains(words[1]);
}

int Companion::live(char** words) {
    return roles().at(words[1])(words);
}

bool Companion::isAsked(int milliseconds) {
    pollfd line{kLine, POLLIN, 0};
    return poll(&line, 1, milliseconds) > 0;
}

bool Companion::hear(Json::Value& order) {
    return read(kLine, order);
}

void Companion::say(const Json::Value& answer) {
    EXPECT_TRUE(write(kLine, answer));
}
