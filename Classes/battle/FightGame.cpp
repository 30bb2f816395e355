/*
 * Gives the battle rules their tables and sounds, and wraps a battle's callback in an engine
 * object whose method an action can call.
 */
#include "Classes/battle/FightGame.h"

#include "Classes/runtime/AudioManager.h"

namespace {

class Finish : public engine::Object {
public:
    bool init(const FightDone& done) {
        done_ = done;
        return true;
    }
    void run() { done_(); }

private:
    FightDone done_;
};

} // namespace

GameFight::GameFight() : FightControl(fightTables()) {
    setPlayEffect([](const char* file) { AudioManager::shared()->playEffect(file); });
}

engine::Action* finish(const FightDone& done) {
    return engine::act::call({engine::make<Finish>(done), &Finish::run});
}
