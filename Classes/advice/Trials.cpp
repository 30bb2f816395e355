/*
 * Gives all forecasts one shared set of fight tables, each loaded by its name from a JSON file.
 */
#include "Classes/advice/Trials.h"

#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/Singleton.h"

namespace {

class GameTables : public FightTables, public Singleton<GameTables> {
public:
    GameTables()
        : FightTables([](const std::string& name) { return FileHelper::loadJson(name + ".json"); }) {}
};

} // namespace

FightTables& fightTables() {
    return *GameTables::shared();
}
