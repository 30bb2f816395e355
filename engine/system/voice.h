// The voice kit: whoever is logged in speaks short messages into rooms and hears those of others.
//
// This class is itself the silent kit of a machine without one: it accepts everything, never starts a
// recording and has nothing to hand over. A host that has a kit derives from it and sets it at its start.
//
// A kit works on a thread of its own. What it has to say it hands to tell(), and the listeners hear of it in
// the main thread's next tick.
#pragma once

#include <functional>
#include <mutex>
#include <set>
#include <string>
#include <vector>

namespace gotyeapi {

struct GotyeChatTarget {
    int id = 0;
    std::string name, tag;
};

struct GotyeRoom : GotyeChatTarget {
    explicit GotyeRoom(int room) { id = room; }
};

struct GotyeMessage {
    enum Kind { Text, Picture, Voice };

    int64_t id = 0; // the kit's, which finds the sound by it
    int kind = Voice;
    GotyeChatTarget sender, receiver;
};

enum GotyeWhineMode { NoChange }; // of the speaker's voice

class GotyeDelegate {
public:
    virtual ~GotyeDelegate() = default;
    virtual void onLogin(int /*status*/) {}
    // They may have its sound fetched, and what was recorded not sent.
    virtual void onReceiveMessage(const GotyeMessage& /*message*/, bool& /*downloads*/) {}
    virtual void onStopTalk(int /*status*/, const GotyeMessage* /*message*/, bool& /*cancels*/) {}
};

class GotyeAPI {
public:
    enum { Started = -1, NotStarted = 0 }; // a recording

    static GotyeAPI* getInstance();
    static void setInstance(GotyeAPI* kit); // nothing: the silent one

    GotyeAPI() = default;
    GotyeAPI(const GotyeAPI&) = delete;
    virtual ~GotyeAPI() = default;

    virtual void init(const std::string& /*key*/, const std::string& /*package*/) {}
    virtual void login(const std::string& name);
    virtual void logout() { rooms_.clear(); }
    virtual void enterRoom(const GotyeRoom& room) { rooms_.insert(room.id); } // any number at once
    bool isInRoom(const GotyeRoom& room) const { return rooms_.contains(room.id); }

    // Ends by itself after so many milliseconds. The listeners are asked whether the message is sent.
    virtual int startTalk(const GotyeChatTarget& /*target*/, GotyeWhineMode, bool /*realtime*/,
                          unsigned /*longest*/) {
        return NotStarted;
    }
    virtual void stopTalk() {}
    virtual void playMessage(const GotyeMessage* /*message*/) {}

    void addListener(GotyeDelegate* listener) { listeners_.insert(listener); }
    void removeListener(GotyeDelegate* listener) { listeners_.erase(listener); }
    void tick();

protected:
    using News = std::function<void(GotyeDelegate&)>;
    void tell(News news); // from any thread

private:
    std::set<int> rooms_;
    std::set<GotyeDelegate*> listeners_;
    std::mutex mutex_;
    std::vector<News> news_;
};

} // namespace gotyeapi
