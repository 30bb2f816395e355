// The heart of the running game: every request leaves through it, and its tick, once a frame, is where received and
// client-local messages enter. It also says what happens when a connection fails, breaks or grows old.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/net/msg_json.h"
#include "engine/scene/node.h"

#include <deque>

class ModelIdentity;
class SFActionEvent;
class SFGameWorld;
class SFSceneMgr;

class SFGameSimulator : public engine::Object, public Singleton<SFGameSimulator> {
public:
    SFGameSimulator();
    ~SFGameSimulator() override;
    void initInstance() override;

    // A request with its arguments. Waiting shows the busy overlay until the reply is there. An id below 0 stays
    // in the client and is delivered in a later tick; those may be sent from any thread.
    template <class... Arguments>
    void sendActionRequest(int id, const Arguments&... arguments) {
        sendActionRequest(make_protocol_msg::makePorotocolMsg(id, arguments...), true);
    }
    template <class... Arguments>
    void sendActionRequestWithoutWaiting(int id, const Arguments&... arguments) {
        sendActionRequest(make_protocol_msg::makePorotocolMsg(id, arguments...), false);
    }
    void sendActionRequest(na::msg::msg_json message, bool wait);

    void login();
    void getRoleInfo();
    void createRole();
    void createRoleName();

    void tick(float dt);
    void connectFaile();  // a dialog; the player can try again
    void disconnect();    // a dialog that ends the game, or a restart with the debug switch
    void changeAccount(); // between two frames
    void removeTick();
    void enterBackground();
    void enterForeground();
    void fini(engine::Object* sender = nullptr);

    SFGameWorld* getGameWorld() const;
    SFSceneMgr* getSceneMgr() const { return sceneMgr_; }
    ModelIdentity* getIdentity() const;
    int getPlayerId() const { return playerId_; }
    void setPlayerId(int id) { playerId_ = id; }
    int64_t getLastBeepTime() const { return lastBeepTime_; }
    void setLastBeepTime(int64_t time) { lastBeepTime_ = time; }

private:
    void deliver(const na::msg::msg_json& message);

    engine::Ref<SFSceneMgr> sceneMgr_;
    engine::Ref<engine::Node> slave_; // drives the tick while it is on the stage
    int playerId_ = 0;
    int64_t lastBeepTime_ = 0;
};
