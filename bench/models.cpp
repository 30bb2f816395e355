// What the models cost. Each line says what it must reach; run a release build on a quiet machine.
#include "Classes/CommonFunction.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "engine/system/files.h"
#include "platform/headless/screen.h"

#include <benchmark/benchmark.h>

namespace {

// The heroes wear three items each, with ids up to 180, so there must be at least three times as
// many items as heroes.
constexpr int kItems = 200, kHeroes = 60, kMembers = 100;

void openGame() {
    // Static, so that there is one screen for all benchmarks, however often this is called.
    static const platform::Screen screen(960, 640);
    engine::files().setResourceFolder(SOURCE_FOLDER "/data");
    adapterSetDeviceType();
}

// Takes the text in as an answer of the server with this id, so parsing it is part of what is
// measured.
void receive(int id, const std::string& body) {
    const engine::Ref<SFActionEvent> event = SFActionEvent::actionEventWithActionMessageAndType(
        SFActionEventTypeDefine::shared()->getName(id), id, {id, body});
    gameWorld()->receiveActionEvent(event);
}

std::string items() {
    constexpr int kRows[] = {1, 2, 3, 4, 5, 6, 1019, 1020, 1021};
    std::string text = R"({"msg": [{"stc": 200, "mv": 60, "cd": 0, "cl": false, "mt": true, "el": [)";
    // The nine rows take turns, the levels run from 1 to 90 and begin again, and every third item,
    // from the first on, bears a hero's name.
    for (int i = 0; i < kItems; ++i) {
        text += formatString(R"(%s{"id": %d, "rid": %d, "lv": %d, "pn": 0, "ddl": 0, "egn": "%s",
            "rf": [[1, 120, -1, 0], [8, 150, -1, 0], [-1, 0, -1, 0]]})",
                             i ? "," : "", i + 1, kRows[size_t(i) % std::size(kRows)], i % 90 + 1,
                             i % 3 ? "" : "Lu Bu");
    }
    return text + "]}]}";
}

std::string heroes() {
    std::string text = R"({"msg": [{"gm": 60, "rgl": [1, 2, 3], "crl": [4, 5, 6], "rdl": [], "agl": [)";
    for (int i = 0; i < kHeroes; ++i) {
        // The comma stands before each hero but the first, to keep the JSON valid. Hero 1 wears
        // items 1, 2 and 3, hero 60 wears 178, 179 and 180.
        text += formatString(R"(%s{"rid": %d, "slv": 30, "scn": 900, "rnl": 51, "glv": 60, "exp": 1000,
            "aa": [5, 5, 5, -1, -1, -1], "ee": [%d, %d, %d, -1, -1, -1], "ihi": false, "ihia": false})",
                             i ? "," : "", i + 1, 3 * i + 1, 3 * i + 2, 3 * i + 3);
    }
    return text + "]}]}";
}

std::string members() {
    std::string text = formatString(R"({"msg": [0, 1, %d, %d, [)", kMembers, kMembers);
    for (int i = 0; i < kMembers; ++i) {
        text += formatString(R"(%s{"pi": %d, "na": "Zhang Liao", "lw": "To the east gate at nine.", "lo": 6,
            "co": 12000, "rk": %d, "lv": 60, "ol": 1})",
                             i ? "," : "", i + 1, i + 1);
    }
    return text + "]]}";
}

// A full player's messages, from their texts: under 5 ms.
void fullPlayer(benchmark::State& state) {
    openGame();
    gameWorld()->getModelGeneral();
    gameWorld()->getModelLegion();
    // The texts are made before the loop, so that only their reception counts.
    const std::string equipment = items(), roster = heroes(), legion = members();
    for (auto _ : state) {
        receive(10500, equipment);
        receive(10800, roster);
        receive(11702, legion);
        // No frame runs here to do this, so it is done by hand in every round and counts as well.
        engine::Object::releaseFrame();
    }
}
BENCHMARK(fullPlayer)->Unit(benchmark::kMillisecond);

// A change that nobody observes: under 200 ns.
void unobservedChange(benchmark::State& state) {
    openGame();
    ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    Json::Value source;
    source["gl"] = 5;
    // The same 5 comes every time, so after the first round the gold doesn't really change.
    for (auto _ : state) player->setGold(source);
}
BENCHMARK(unobservedChange);

// The rows that a full player meets when the game starts, read from their files: under 50 ms.
void tablesOfTheStart(benchmark::State& state) {
    openGame();
    for (auto _ : state) {
        // Made anew in each round, so that no rows kept by the models of the round before are
        // found again.
        ModelGeneral general;
        ModelEquipmentModelData equipment;
        for (int id = 1; id <= kHeroes; ++id) {
            // The hero's row comes first, as it names the soldier and the skill to read next.
            const ModelHeroRaw& hero = general.getHeroRaw(id);
            general.getSoldierRaw(hero.getSoldierId());
            general.getSkillRaw(hero.getSkillId());
        }
        // Twenty ids from each beginning, such as 1001 to 1020: 60 rows of equipment in all.
        for (const int first : {1, 1001, 4001}) {
            for (int id = first; id < first + 20; ++id) equipment.getEquipmentRaw(id);
        }
    }
}
BENCHMARK(tablesOfTheStart)->Unit(benchmark::kMillisecond);

} // namespace
