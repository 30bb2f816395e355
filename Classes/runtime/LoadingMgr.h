// The busy overlay: while an awaited reply, a connect or a web request is under way, it darkens the screen
// and takes every touch. It goes with the last of them. After 30 seconds it has the hour asked behind what is
// awaited, and only when that is told gives up what hasn't come, with a word to the player (see Silence.h).
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/scene/layer.h"
#include "rules/Messages.h"

#include <set>
#include <string>

class LoadingView;

class LoadingMgr : public engine::Object, public Singleton<LoadingMgr> {
public:
    void waitRespond(RequestId request); // some are not waited for
    void recvRespond(ReplyId reply);     // any message from the server
    void waitConnect() { wait(kConnect); }
    void recvConnect() { recvRespond(kConnect); }
    void waitHttp() { wait(kHttp); }
    void recvHttp() { recvRespond(kHttp); }
    // A purchase in the device's store, with a word about it. Nobody is sure to say how it ends.
    void waitAppStore(const std::string& words, const engine::Callback& unanswered);
    void recvAppStore();
    void timeout(); // every 30 seconds while it is shown
    void reset();

private:
    static constexpr ReplyId kConnect{-20001}, kHttp{-20002}, kAppStore{-20003};
    void wait(ReplyId reply);
    void giveUp();

    std::set<ReplyId> pending_, late_;
    engine::Callback unanswered_; // by the store
    engine::Weak<LoadingView> view_;
};

class LoadingView : public engine::Layer {
public:
    static LoadingView* create() { return engine::make<LoadingView>(); }
    bool init() override;
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch*) override { return true; }
    void playLoading(float seconds);
    void say(const std::string& words); // below the picture

private:
    void callBack();

    engine::Weak<engine::Node> shade_;
    engine::Weak<engine::Node> words_;
};
