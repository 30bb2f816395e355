// The busy overlay: while an awaited reply, a connect or a web request is under way, it darkens the screen
// and takes every touch. It goes with the last of them, or gives up a reply after 30 seconds with a word to
// the player.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/scene/layer.h"

#include <set>
#include <string>

class LoadingView;

class LoadingMgr : public Singleton<LoadingMgr> {
public:
    void waitRespond(int id); // a request; some are not waited for
    void recvRespond(int id); // any message from the server
    void waitConnect() { waitRespond(kConnect); }
    void recvConnect() { recvRespond(kConnect); }
    void waitHttp() { waitRespond(kHttp); }
    void recvHttp() { recvRespond(kHttp); }
    // A purchase in the device's store, with a word about it. Nobody is sure to say how it ends.
    void waitAppStore(const std::string& words, const engine::Callback& unanswered);
    void recvAppStore();
    void timeout();
    void reset();

private:
    static constexpr int kConnect = -20001, kHttp = -20002, kAppStore = -20003; // their own replies
    static int getAwaitedReply(int request);                                    // 0 for none

    std::set<int> pending_;       // replies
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
