/*
 * Plays the server against the game's models in two ways. Replies are handed straight to the game
 * world as events, without a socket; play compares what the models publish and hold after each
 * one, and spoil only looks whether they survive broken ones. Requests goes the other way: it
 * connects the game to a local server and tells what arrives there. Tables puts another resource
 * folder in place of the usual one for as long as it lives.
 */
#include "tests/models.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/AlarmClock.h"
#include "Classes/runtime/Duzor.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Silence.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "engine/system/clock.h"
#include "engine/system/files.h"
#include "rules/Messages.h"

#include <gtest/gtest.h>

#include <cmath>

#include <json/writer.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <list>
#include <thread>

using engine::Ref;

namespace {

// Without indentation the writer puts everything on one line without spaces, as in {"id":3}. The
// texts that tests expect depend on that form.
std::string compact(const Json::Value& value) {
    Json::StreamWriterBuilder builder;
    builder["indentation"] = "";
    return Json::writeString(builder, value);
}

// Notes the changes of one key.
class Watcher : public engine::Object {
public:
    // Registers its own address, so a watcher must stay where it was made.
    Watcher(const std::string& key, std::string& notes) : key_(key), notes_(notes) {
        Duzor::shared()->attention(key, {this, &Watcher::note});
    }
    ~Watcher() override { Duzor::shared()->ignore(key_, this); }

private:
    // All watchers of a script write into the same text, so it shows the order of changes across
    // keys.
    void note(DuzorChange* change) {
        notes_ += (notes_.empty() ? "" : " ") + key_ + "=" + compact(change->getValue());
    }
    const std::string key_;
    std::string& notes_;
};

// Calls the function while the value, and then each of its parts in turn, is broken in every way.
void eachBroken(Json::Value& part, const std::function<void()>& function) {
    // For [{"ft": 2}] the list, the object and the 2 are each replaced by these 13 values, which
    // makes 39 calls. 2147483648 is one more than an int can hold.
    static const Json::Value kWrong =
        json::parse(R"([null, true, -1, 2147483648, -2147483648, 0.5, 1e300, "", "x", [],
        {}, [[7]], {"id": 3}])");
    const Json::Value good = part;
    for (const Json::Value& wrong : kWrong) {
        part = wrong;
        function();
    }
    // The whole must be back before its parts are visited: the loop runs over them, and only one
    // place may be broken at a time.
    part = good;
    for (Json::Value& inner : part) eachBroken(inner, function);
}

} // namespace

void receive(ReplyId id, const std::string& body) {
    const Ref<SFActionEvent> event = SFActionEvent::actionEventWithActionMessageAndType(
        SFActionEventTypeDefine::shared()->getName(int(id)), int(id), {int(id), body});
    gameWorld()->receiveActionEvent(event);
}

// The arguments are pasted in as they are, so they can be broken JSON too.
void receiveArguments(ReplyId id, const std::string& arguments) {
    receive(id, "{\"msg\": " + arguments + "}");
}

void passOver() {
    LoadingMgr::shared()->recvRespond(messages.countMails);
    for (int i = 0; i < 5; ++i)
        Silence::shared()->noteReply(messages.countMails); // as often as it may have been asked
}

// The time lies in day 1000, and ost lies one second before the start of the day that is season
// days earlier. For season 3 that is 997 * 86400 - 1 = 86140799.
void receiveHour(int season, int hour, int minute, int second) {
    constexpr int kDay = 86400;
    const double begun = engine::clock::monotonic();
    // From 12.3 this goes on by 0.71 to 13.01, which leaves nearly a whole second before the next
    // one begins.
    engine::clock::advance(std::ceil(begun) - begun + 0.01); // the game counts whole seconds
    const int now = 1000 * kDay + 3600 * hour + 60 * minute + second + kStrikesLate;
    gameWorld()->getModelGameInfo();
    receiveArguments(messages.hour, formatString(R"([{"lst": %d, "sst": %d, "ost": %d}])", now, now - 1,
                                                 (1000 - season) * kDay - 1));
}

// The steps build on each other: each meets the state that the ones before it have left.
void play(const Script& script) {
    script.state(); // makes the model
    std::string notes;
    // A list never moves its elements, which have registered their addresses. It comes after the
    // notes, so that the watchers are gone before the text they write into.
    std::list<Watcher> watchers;
    for (const std::string& key : script.watched) watchers.emplace_back(key, notes);
    for (const Step& step : script.steps) {
        notes.clear();
        receiveArguments(step.id, step.arguments);
        EXPECT_EQ(notes, step.published) << script.model << ", " << step.id << " " << step.arguments;
        EXPECT_EQ(script.state(), step.state) << script.model << ", " << step.id << " " << step.arguments;
    }
}

// Nothing is compared here. The state is read after each broken value because a model may take in
// nonsense quietly and stumble only when asked.
void spoil(const Script& script) {
    script.state();
    for (const Step& step : script.steps) {
        for (const char* body : {"", "{", "[]", "{}", "{\"msg\": 5}"}) receive(step.id, body);
        Json::Value arguments = json::parse(step.arguments);
        eachBroken(arguments, [&] {
            receiveArguments(step.id, compact(arguments));
            script.state();
        });
    }
}

Requests::Requests(Host& host) : host_(host) {
    ServerData open;
    open.load(json::parse(R"({"state": 2})"));
    TcpConnector::shared()->setServerData(open);
    TcpConnector::shared()->connectServer("127.0.0.1", server_.getPort());
    get(1); // the login
}

// Each round lets the game run a frame and the server take what has come. After 5000 rounds, at
// least five seconds, it returns what it has, so a missing request shows as a shorter text.
std::string Requests::get(size_t count) {
    std::string text;
    for (int i = 0; i < 5000 && count > 0; ++i) {
        host_.stage.frame(0.001f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        server_.accept();
        const std::vector<Server::Message>& received = server_.getReceived();
        // Stops at the count: if three have come and two are wanted, the third opens the next
        // answer.
        for (; seen_ < received.size() && count > 0; --count) {
            const Server::Message& message = received[seen_++];
            text += (text.empty() ? "" : " ") + nameOf(message.id) + " " + compact(message.arguments);
        }
    }
    return text;
}

// The usual folder must be looked up before the new one is set.
Tables::Tables() : usual_(std::filesystem::path(engine::files().find("langBundle.json")).parent_path()) {
    std::filesystem::create_directories(folder_);
    for (const auto& file : std::filesystem::recursive_directory_iterator(usual_ + "/pictures")) {
        // Links lie side by side without their subfolders, so two pictures of the same name would
        // make this throw.
        if (file.is_regular_file())
            std::filesystem::create_symlink(file.path(), folder_ / file.path().filename());
    }
    engine::files().setResourceFolder(folder_);
}

// The links go, not the pictures they point to.
Tables::~Tables() {
    engine::files().setResourceFolder(usual_);
    std::filesystem::remove_all(folder_);
}

void Tables::add(const std::string& name, const std::string& content) {
    // The stream closes at the end of this statement, so the content is written before clear()
    // runs.
    std::ofstream(folder_ / name) << content;
    engine::files().clear();
}
