// The heart of the running game: every request leaves through it, and its tick, once a frame, is where
// received and client-local messages enter. It also says what happens when a connection fails, breaks or
// grows old.
#pragma once

#include "Classes/runtime/ModelIdentity.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/SFSceneMgr.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/net/msg_json.h"
#include "engine/application.h"
#include "rules/MessageNumber.h"

class DialogueView;

class SFGameSimulator : public engine::Object, public Singleton<SFGameSimulator> {
public:
    SFGameSimulator();
    ~SFGameSimulator() override;

    // A request with its arguments. Waiting shows the busy overlay until the reply is there.
    template <class... Arguments>
    void sendActionRequest(RequestId id, const Arguments&... arguments) {
        sendActionRequest(make_protocol_msg::makePorotocolMsg(int(id), arguments...), true);
    }
    template <class... Arguments>
    void sendActionRequestWithoutWaiting(RequestId id, const Arguments&... arguments) {
        sendActionRequest(make_protocol_msg::makePorotocolMsg(int(id), arguments...), false);
    }
    void sendActionRequest(na::msg::msg_json message, bool wait);

    // A message that stays in the client (LocalMessages.h) and is delivered in a later tick. From any thread
    // and at any time.
    template <class... Arguments>
    static void sendLocal(int id, const Arguments&... arguments) {
        queue(make_protocol_msg::makePorotocolMsg(id, arguments...));
    }

    void login();
    void getRoleInfo();

    void tick(float dt);
    void connectFaile();  // a dialog; the player can try again
    void disconnect();    // back to the start screen; without "isTestReconnect" the game ends
    void changeAccount(); // between two frames
    void enterBackground();
    void enterForeground();
    void sayFarewell(const char* reason); // a text's key; all that the player can do then is leave
    void fini();                          // ends the application

    SFSceneMgr* getSceneMgr() const { return sceneMgr_; }
    ModelIdentity* getIdentity() const { return identity_; }
    int getPlayerId() const { return playerId_; }
    void setPlayerId(int id) { playerId_ = id; }

private:
    static void queue(na::msg::msg_json message);
    void deliver(const na::msg::msg_json& message);
    void askAgain();

    engine::Ref<ModelIdentity> identity_;
    engine::Ref<SFSceneMgr> sceneMgr_;
    engine::Weak<DialogueView> farewell_;
    int playerId_ = 0;
    int64_t lastBeepTime_; // when the application went to the background
};

inline SFSceneMgr* scenes() {
    return SFGameSimulator::shared()->getSceneMgr();
}
