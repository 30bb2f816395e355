// A game that only talks to the Java side, for Zorta_ostrel.java.

#include "engine/application.h"
#include "engine/engine.h"
#include "engine/input/touches.h"
#include "engine/scene/editbox.h"
#include "engine/system/java.h"
#include "engine/system/settings.h"

#include <cstdlib>
#include <thread>

using namespace engine;

namespace {

// Whatever this game has to tell goes out through Java's gotoUrl, so its course can be followed
// there as a sequence of texts.
void say(const std::string& text) {
    java().callVoid("gotoUrl", "(Ljava/lang/String;)V", text);
}

void loggedIn(const std::string& account, int type) {
    say(format("%s %d", account, type));
}

class Listener : public Layer {
public:
    static Listener* create() { return make<Listener>(); }
    bool init() override {
        setTouchEnabled(true);
        setKeypadEnabled(true);
        return Layer::init();
    }
    void ccTouchesBegan(const Touches& touches) override {
        const Point at = touches.front()->getLocation();
        say(format("%g,%g", at.x, at.y));
    }
    bool keyBackClicked() override {
        say("back");
        return true;
    }
};

struct Field : EditBox {
    void send() { say("send " + getString()); }
};

class Game : public Application {
public:
    bool launch() override {
        onJavaCall("loginForPlatForm", loggedIn);
        director().setResolution({960, 640});
        Node* scene = Listener::create();
        name_ = make<Field>(Size{200, 40}, nullptr);
        name_->setConfirmed({name_.get(), &Field::send});
        name_->setAnchor(0, 0);
        name_->setPosition(400, 100);
        name_->setMaxLength(4);
        scene->addChild(name_);
        director().runScene(scene);

        // Both start with definite values, so the line said below is well defined even if a call
        // writes nothing.
        std::string id;
        int status = 0;
        java().callText("getMyIme", id);
        java().callInt("getPlatFormStatus", status);
        say(format("%s, %d", id, status));
        say("");

        setenv("XDG_CONFIG_HOME", "/proc", 1); // a phone has no place for the key to secrets
        secrets().write("password", "spear");
        // The reader is a fresh Secrets object, not the one that wrote, so the value has to come
        // from where flush put it. If flush fails, "not kept" goes out instead.
        say(secrets().flush() ? Secrets().read("password") : "not kept");

        // A thrown exception and missing things leave no trace, and another thread may call as well.
        const bool found = java().callVoid("sdkLogin", "()V", {}) || java().callVoid("missing", "()V", {}) ||
                           java().callVoid("intoMainCity", "(Ljava/lang/String;)V", "text");
        // Joined at once, so the call has ended before launch returns. Its result is dropped and
        // does not count in found.
        std::thread([] { java().callVoid("intoMainCity", "()V", "not passed"); }).join();
        // The chain above stops at the first call that succeeds, so launch reports success only if
        // all three have been made and have failed.
        return !found;
    }
    void enterBackground() override { say("background " + name_->getString()); }
    void enterForeground() override { say("foreground " + Secrets().read("password")); }

private:
    Ref<Field> name_;
};

} // namespace

// Stands outside the unnamed namespace, as it defines a function that the engine declares. The
// caller owns the game.
std::unique_ptr<Application> engine::makeApplication() {
    return std::make_unique<Game>();
}
