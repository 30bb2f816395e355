// The chat's way in, over the main screens: a button in the lower left corner, and the newest lines there for
// a moment. A scene has one at most. Other folders reach it through hooks::ChatNodeView.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/social/ChatMessage.h"
#include "engine/scene/menu.h"

#include <optional>

class SFActionEvent;

class ChatNodeView : public engine::Node {
public:
    static void addChatNode();                    // or shows it again, where it was
    static void addChatNodeByLayer(int z);        // over a battlefield, above the armies in its corner
    static void returnToItsLayer();               // down to its own corner, when the battlefield has gone
    static void removeChatNode();                 // hides it
    static void setIsTouchPriority(int priority); // also of those to come
    static bool isSpeaking();                     // the newest lines are seen

    static ChatNodeView* create() { return engine::make<ChatNodeView>(); }
    bool init() override;
    void update(float dt) override;

private:
    static ChatNodeView* getShared_(); // the current scene's, or nothing

    struct Room { // for the newest lines, where they cover nothing that one reads
        engine::Point at;
        float longest;
        size_t lines;
    };
    Room getRoom() const;
    void moveTo(int z, float height);
    bool hasBar() const;      // the city's, with a button of its own
    bool isUncovered() const; // no window lies over it
    bool isWhisperDue() const;
    void keepWhisper(float dt); // from being missed behind a window
    void buttonCallBack();
    void receiveLine();
    void receiveVoice(SFActionEvent* event);
    void showToTwoChatContent();
    void removeChatContent();

    std::optional<ChatMessage> whisper_; // he is still reading it
    float read_ = 0;                     // for so many seconds
    float height_ = 0;                   // above the screen's edge
    engine::Ref<engine::Node> corner_;   // with all that follows
    engine::Ref<engine::MenuItem> button_;
    engine::Ref<engine::Node> mark_;
    engine::Ref<engine::MenuItemSprite> preview_;
    engine::Ref<engine::Node> lines_;
    ViewNotify notify_;
};
