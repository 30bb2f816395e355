/*
 * Runs a second player in a child process and steers him from the test over a socket pair. The
 * constructor starts the same program again with a marking word; isOne() recognises those words,
 * and live() plays until the line closes. An order travels as one line of JSON, an array with the
 * order's name first, is looked up in kOrders, and is answered with one line holding true or
 * false. Orders and answers alternate strictly, so asks() blocks until the other game has done as
 * it was told.
 */
#include "tests/neighbour.h"

#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/models/ModelTeam.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "practice/world.h"
#include "tests/player.h"

#include <gtest/gtest.h>

#include <array>
#include <cstring>
#include <filesystem>
#include <map>
#include <poll.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;
using practice::parseJson, practice::writeJson;

namespace {

constexpr char kWord[] = "--neighbour"; // then his folder, the server's address and his name
// The constructor duplicates the child's end of the socket pair to this descriptor, and live()
// uses it by number, so both must agree.
constexpr int kLine = 3;                // in his process

// The newline tells hear() where a message ends, so the JSON text must not hold one itself.
void say(int line, const Json::Value& value) {
    const std::string text = writeJson(value) + "\n";
    EXPECT_EQ(write(line, text.data(), text.size()), ssize_t(text.size()));
}

// Reads byte by byte, so nothing behind the newline is taken and the next call starts at a fresh
// message.
Json::Value hear(int line) { // null when nobody speaks any more
    std::string text;
    for (char letter; read(line, &letter, 1) == 1 && letter != '\n';) text += letter;
    return parseJson(text);
}

// Place 0 holds the order's name, so coordinates start at 1: ["drag", 10, 20, 30, 40] gives (10,
// 20), and with place 3 (30, 40).
Point pointOf(const Json::Value& order, int place = 1) {
    return {order[place].asFloat(), order[place + 1].asFloat()};
}

// What a handler returns is the answer sent back; deeds without a result of their own answer true
// through the comma operator. The keys must match the names that the methods of Neighbour send.
const std::map<std::string, bool (*)(Player&, const Json::Value&)> kOrders = {
    {"reads", [](Player& p, const Json::Value& order) { return p.reads(order[1].asString()); }},
    {"sees", [](Player& p, const Json::Value& order) { return p.sees(order[1].asCString()); }},
    {"tap", [](Player& p, const Json::Value& order) { return p.tap(order[1].asString()), true; }},
    {"press", [](Player& p, const Json::Value& order) { return p.press(order[1].asCString()), true; }},
    {"tapAt", [](Player& p, const Json::Value& order) { return p.tapAt(pointOf(order)), true; }},
    {"write",
     [](Player& p, const Json::Value& order) { return p.write(pointOf(order), order[3].asString()), true; }},
    {"named", [](Player& p, const Json::Value& order) { return p.tapNamed(order[1].asString()), true; }},
    {"drag",
     [](Player& p, const Json::Value& order) {
         return p.rest(), p.host.stage.drag(pointOf(order), pointOf(order, 3)), true;
     }},
    {"back", [](Player& p, const Json::Value&) { return p.rest(), p.host.stage.back(), true; }},
    {"pass", [](Player& p, const Json::Value& order) { return p.pass(order[1].asFloat()), true; }},
    {"tag", [](Player& p, const Json::Value& order) {
         const int tag = order[1].asInt();
         if (!p.patiently([&] { return p.host.stage.find(tag) != nullptr; })) return false;
         return p.rest(), p.host.stage.tap(p.host.stage.find(tag));
     }},
    {"head", [](Player& p, const Json::Value& order) { // above or below a text
         if (!p.reads(order[1].asString())) return false;
         p.rest();
         // The offset follows the text, at places 2 and 3, and is counted from the centre of the
         // text's box.
         return p.host.stage.tap(p.host.stage.find(order[1].asString())->getWorldBox().centre() + pointOf(order, 2));
     }},
    {"headTag", [](Player& p, const Json::Value& order) {
         const int tag = order[1].asInt();
         if (!p.patiently([&] { return p.host.stage.find(tag) != nullptr; })) return false;
         return p.rest(), p.host.stage.tap(p.host.stage.find(tag)->getWorldBox().centre() + pointOf(order, 2)); }},
    {"beside", [](Player& p, const Json::Value& order) { // the button of a text's row
         if (!p.reads(order[1].asString())) return false;
         p.rest();
         Node* row = p.host.stage.find(order[1].asString());
         // Climbs from the text towards the root and searches the whole subtree at each step, so
         // the nearest label with the wanted words wins over the same words in another row.
         for (; row; row = row->getParent()) {
             std::function<Node*(Node*)> find = [&](Node* node) -> Node* {
                 Label* label = dynamic_cast<Label*>(node);
                 if (label && label->getString() == text(order[2].asCString())) return node;
                 for (const auto& child : node->getChildren())
                     if (Node* found = find(child.get())) return found;
                 return nullptr; };
             if (Node* found = find(row)) return p.host.stage.tap(found);
         }
         return false; }},
    {"raid", [](Player& p, const Json::Value& order) {
         gameWorld()->getModelTeam()->setCropId(order[1].asInt());
         gameWorld()->getModelTeam()->setTeamId(-1);
         SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(screens::create("TeamNpcView"), 10);
         return p.rest(), true; }},
    {"beside2", [](Player& p, const Json::Value& order) { return p.tap(order[1].asString() + ":"), true; }},
    {"waits", [](Player& p, const Json::Value& order) {
         return p.patiently([&] { return p.host.stage.sees(order[1].asString()); }); }},
    {"endBattle", [](Player& p, const Json::Value&) { return p.endBattle(), true; }},
    {"leaveBattle", [](Player& p, const Json::Value&) { return p.leaveBattle(), true; }},
    {"breaks", [](Player& p, const Json::Value&) {
         TcpConnector::shared()->breakConnect();
         return p.patiently([&] { return !p.complaint().empty(); }); }},
    {"isLost", [](Player& p, const Json::Value&) {
         return p.patiently([&] { return !p.complaint().empty(); }); }},
    {"comeBack", [](Player& p, const Json::Value&) { return p.comeBack(), true; }},
    {"texts", [](Player& p, const Json::Value&) {
         p.rest();
         std::string all;
         for (const std::string& line : p.host.stage.texts()) all += line + " | ";
         std::printf("%s\n", all.c_str());
         // Flushed at once, so the lines don't sit in this process's buffer while the test goes
         // on.
         std::fflush(stdout);
         return true; }},
    {"save", [](Player& p, const Json::Value& order) { return p.save(order[1].asString()), true; }},
};

} // namespace

Neighbour::Neighbour(const practice::Server& server, const std::string& name) {
    std::array<int, 2> ends;
    // Both ends close on exec; the copy made by dup2 does not inherit that flag. So the child
    // keeps its own end alone, and sees the end of the stream when the parent closes the other.
    EXPECT_EQ(socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends.data()), 0);
    line_ = ends[0];
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], kLine);
    const std::string program = std::filesystem::read_symlink("/proc/self/exe"),
                      folder = std::filesystem::current_path().filename().string() + "_" + name,
                      address = server.url("");
    // Five words for six places: the last one stays null and ends the argument list. isOne()
    // counts these five, and live() reads them by index.
    std::array<const char*, 6> words = {program.c_str(), kWord, folder.c_str(), address.c_str(),
                                        name.c_str()};
    EXPECT_EQ(
        posix_spawn(&process_, program.c_str(), &files, nullptr, const_cast<char**>(words.data()), environ),
        0);
    posix_spawn_file_actions_destroy(&files);
    // With this end still open here, a child that dies early would leave hear() waiting for ever
    // instead of returning null.
    close(ends[1]);
    // live() sends its first line once he is playing; null from a child that ended early counts as
    // false.
    EXPECT_TRUE(hear(line_).asBool()) << name << " has not reached his castle";
}

// The line must close before the wait: that is what makes hear() in the child return null and
// live() leave its loop.
Neighbour::~Neighbour() {
    close(line_);
    int status = -1;
    waitpid(process_, &status, 0);
    EXPECT_EQ(status, 0) << "see what his game has printed";
}

void Neighbour::tapAt(Point window) {
    asks({"tapAt", window.x, window.y});
}

void Neighbour::drag(Point from, Point to) {
    asks({"drag", from.x, from.y, to.x, to.y});
}

void Neighbour::write(Point field, const std::string& words) {
    asks({"write", field.x, field.y, words});
}

bool Neighbour::asks(std::initializer_list<Json::Value> order) {
    Json::Value line = Json::arrayValue;
    for (const Json::Value& word : order) line.append(word);
    say(line_, line);
    return hear(line_).asBool();
}

bool Neighbour::isOne(int count, char** words) {
    return count == 5 && !std::strcmp(words[1], kWord);
}

int Neighbour::live(char** words) {
    {
        // The inner block destroys the player before the result is read below, so failures
        // reported by his destructor count too.
        Player player(kShapes[0], words[3]);
        player.start();
        player.play(words[4]);
        // No test runs in this process, so failed expectations land in the ad hoc result.
        say(kLine, !testing::UnitTest::GetInstance()->ad_hoc_test_result().Failed());
        for (;;) { // his game goes on between the orders
            pollfd line{kLine, POLLIN, 0};
            // Without an order for 20 ms the game advances one frame of 0.02 s, which keeps it
            // near real time.
            if (poll(&line, 1, 20) <= 0) {
                player.host.stage.frame(0.02f);
                continue;
            }
            const Json::Value order = hear(kLine);
            if (order.isNull()) break;
            say(kLine, kOrders.at(order[0].asString())(player, order));
        }
    }
    return testing::UnitTest::GetInstance()->ad_hoc_test_result().Failed();
}
