// Hears for the game what the voice kit has to say. A voice message, also the player's own, is kept until the
// clear-up and told of as LocalMessage::VoiceArrived; the strip makes a chat line of it.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/system/voice.h"

#include <deque>

class GotyeapiDelegate : public engine::Object,
                         public Singleton<GotyeapiDelegate>,
                         public gotyeapi::GotyeDelegate {
public:
    enum Room { Unchanged = 1, World = 19171, Country = 50239, Region = 50240, Legion = 50241 };

    ~GotyeapiDelegate() override;
    void initInstance() override;

    gotyeapi::GotyeMessage* getMessage(int number); // from 1 on; nothing when it isn't kept

    // Where the player's next message goes. The rooms before it are not left.
    void enter_room(int room);
    int get_current_room() const { return room_; }
    int getRoomByType(int tab) const;   // of the chat room, by its tag
    static int getTypeByRoom(int room); // the channel of its lines

    void onLogin(int status) override;
    void onReceiveMessage(const gotyeapi::GotyeMessage& message, bool& downloads) override;
    void onStopTalk(int status, const gotyeapi::GotyeMessage* message, bool& cancels) override;

private:
    void tick();
    void keep(const gotyeapi::GotyeMessage& message, const std::string& sender, int room);

    int room_ = World;
    std::deque<gotyeapi::GotyeMessage> messages_; // lines point at them
};
