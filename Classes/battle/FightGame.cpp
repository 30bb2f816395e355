#include "Classes/battle/FightGame.h"

#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/Singleton.h"

namespace {

class GameTables : public FightTables, public Singleton<GameTables> {
public:
    GameTables()
        : FightTables([](const std::string& name) { return FileHelper::loadJson(name + ".json"); }) {}
};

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

FightTables& fightTables() {
    return *GameTables::shared();
}

engine::Action* finish(const FightDone& done) {
    return engine::act::call({engine::make<Finish>(done), &Finish::run});
}
