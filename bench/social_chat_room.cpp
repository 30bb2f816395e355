// What a full chat room costs. Each line says what it must reach; run a release build on a quiet machine.
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/social/ChatRoomView.h"
#include "Classes/social/ModelChatMessage.h"
#include "bench/frame.h"
#include "engine/input/touches.h"
#include "tests/host.h"

using namespace engine;

namespace {

void speak(int lines) {
    static int number = 0;
    for (int i = 0; i < lines; ++i)
        gameWorld()->getModelChatMessage()->getChatMsgMgr().addMessage(
            {.type = chat::kWorld,
             .senderNickName = "Zhang Liao",
             .realName = "Zhang Liao",
             .content =
                 "[smile] We rode for three days and three nights through the hills, and when we came to "
                 "the ford nobody was there but an old man with his goat. No. " +
                 std::to_string(++number)});
}

// A finger drags the lines to and fro: a frame but for what OpenGL does with it, under 0.3 ms.
void dragChat(benchmark::State& state) {
    Host host;
    speak(30);
    ChatRoomView::open();
    constexpr Point kFrom{400, 120};
    touches().put(0, TouchPhase::Began, kFrom);
    int frame = 0;
    for (auto _ : state) {
        touches().put(0, TouchPhase::Moved,
                      kFrom + Point{0, 400 * (0.5f - 0.5f * std::cos(float(++frame) / 30))});
        touches().deliver();
        runFrameWithoutOpenGl(state);
    }
    touches().cancelAll();
    state.counters["quads"] = canvas().getCount().quads;
}
BENCHMARK(dragChat)->Unit(benchmark::kMillisecond)->Iterations(600);

// One more line while the room is open: under 1 ms.
void hearLine(benchmark::State& state) {
    Host host;
    speak(30);
    ChatRoomView* const room = ChatRoomView::open();
    for (auto _ : state) {
        speak(1);
        room->updateModel();
        scheduler().step(1.0f / 60);
        state.PauseTiming();
        if (gameWorld()->getModelChatMessage()->getChatMsgMgr().addWaitQueue())
            state.SkipWithError("the line still waits");
        Object::releaseFrame();
        state.ResumeTiming();
    }
}
BENCHMARK(hearLine)->Unit(benchmark::kMillisecond)->Iterations(300);

} // namespace
