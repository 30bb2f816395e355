// What the chat costs. Each line says what it must reach; run a release build on a quiet machine.
#include "Classes/CommonFunction.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/social/ModelChatMessage.h"
#include "engine/base/characters.h"
#include "engine/system/files.h"
#include "platform/headless/screen.h"

#include <benchmark/benchmark.h>

namespace {

void openGame() {
    static const platform::Screen screen(960, 640);
    engine::files().setResourceFolder(SOURCE_FOLDER "/data");
    adapterSetDeviceType();
}

// A line of 200 characters, through the whole list of rude words: under 50 us.
void wordFilter(benchmark::State& state) {
    openGame();
    const WordFilter filter(FileHelper::loadJson("filter.json"));
    constexpr const char* kWords[] = {"Foolish moths fly far; basic words miss a bit. ",
                                      "他们从四面八方来到城下，"};
    std::string line;
    while (engine::countCharacters(line) < chat::kLongest) line += kWords[state.range(0)];
    for (auto _ : state) benchmark::DoNotOptimize(filter.mask(line));
}
BENCHMARK(wordFilter)->Arg(0)->Arg(1);

// 1,000 lines that arrive at once, from their texts: under 5 ms.
void flood(benchmark::State& state) {
    openGame();
    gameWorld()->getModelChatMessage();
    std::vector<std::string> lines;
    for (int i = 0; i < 1000; ++i)
        lines.push_back(formatString(
            R"({"msg": [%d, "Zhang Liao", "", "Who comes along to the east gate at %d?"]})", 2 + i % 4, i));
    for (auto _ : state) {
        for (const std::string& line : lines) {
            const engine::Ref<SFActionEvent> event = SFActionEvent::actionEventWithActionMessageAndType(
                SFActionEventTypeDefine::shared()->getName(10300), 10300, {10300, line});
            gameWorld()->receiveActionEvent(event);
        }
        engine::Object::releaseFrame();
    }
}
BENCHMARK(flood)->Unit(benchmark::kMillisecond);

} // namespace
