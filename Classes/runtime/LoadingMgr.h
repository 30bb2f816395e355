// The busy overlay: while an awaited reply, a connect or a web request is under way, it darkens the screen
// and takes every touch. It goes with the last of them. After 30 seconds it makes sure that the rest won't
// come any more (see Silence.h), and only then gives it up, with a word to the player. Some requests cover
// the screen no sooner than that.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/scene/layer.h"
#include "rules/MessageNumber.h"

#include <set>
#include <string>

class LoadingView;

class LoadingMgr : public engine::Object, public Singleton<LoadingMgr> {
public:
    void waitRespond(RequestId request); // some are not waited for
    void wait(ReplyId reply);            // even so
    void recvRespond(ReplyId reply);     // any message from the server
    void waitConnect() { wait(kConnect); }
    void recvConnect() { recvRespond(kConnect); }
    void waitHttp() { wait(kHttp); }
    void recvHttp() { recvRespond(kHttp); }
    void waitKeyring() { wait(kKeyring); }
    void recvKeyring() { recvRespond(kKeyring); }
    // A purchase in the device's store, with a word about it. Nobody is sure to say how it ends.
    void waitAppStore(const std::string& words, const engine::Callback& unanswered);
    void recvAppStore();
    bool isShown() const;
    bool isWaiting() const { return isShown() || !unseen_.empty(); }
    void timeout(); // every 30 seconds while it is shown
    void reset();

private:
    static constexpr ReplyId kConnect{-20001}, kHttp{-20002}, kAppStore{-20003}, kKeyring{-20004};
    void waitUnseen(ReplyId reply);
    void showUnseen();
    void giveUp();
    void hide();

    std::set<ReplyId> pending_, unseen_, late_;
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
