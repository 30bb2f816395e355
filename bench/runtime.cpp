// What the running game costs before anything is drawn.
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "engine/system/files.h"
#include "rules/Messages.h"
#include "tests/server.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>
#include <thread>

using namespace engine;

namespace {

constexpr ReplyId kPlayerRecord = messages.player;

// The process clock adds up the work of all threads, the thread clock that of the calling thread
// alone. Neither runs on while a thread sleeps, so that the difference of two readings is work and
// not waiting.
double processorSeconds(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// A screen that shows what the messages bring.
class Bar : public Node {
public:
    static Bar* create() { return make<Bar>(); }
    bool init() override {
        notify_.addObserver(messages.player, this, &Bar::receive);
        for (const char* field : {".playerInfo.gl", ".playerInfo.sl", ".playerInfo.lv"}) {
            notify_.attention(field, this, &Bar::show);
        }
        return true;
    }
    int received = 0, shown = 0;

private:
    // Adds 1 if the first argument is an object and 0 otherwise: a message that arrives without
    // its record counts as late in flood.
    void receive(SFActionEvent* event) { received += event->getArgument(0).isObject(); }
    void show() { ++shown; }
    ViewNotify notify_;
};

class Game {
public:
    Game() {
        files().setResourceFolder(SOURCE_FOLDER "/data");
        GameFramework::shared()->gameStart();
        gameWorld()->getModelPlayerInfo();
        ServerData open;
        open.load(json::parse("{\"state\": 2}"));
        TcpConnector::shared()->setServerData(open);
        // The system completes a connection to a listening socket before anybody accepts it, so
        // the loop may tick until the client is connected, and accept() can follow.
        TcpConnector::shared()->connectServer("127.0.0.1", server.getPort());
        while (!TcpConnector::shared()->isConnected()) tick();
        server.accept();
    }
    // Runs before the member server is destroyed: the game is taken down while the other end of
    // its connection still exists.
    ~Game() { GameFramework::shared()->clearupAll(); }
    void tick() {
        SFGameSimulator::shared()->tick(0);
        Object::releaseFrame();
    }

    Server server;
};

// 5,000 messages of 500 bytes a second, from the socket over models and observers: "cores" below 0.25.
void flood(benchmark::State& state) {
    constexpr int kFrames = 60, kPerFrame = 84;
    Game game;
    // Made after the game, and so let go before ~Game clears everything up.
    const Ref<Bar> bar(Bar::create());
    Json::Value record;
    for (const char* key :
         {"lv", "gl", "sl", "slm", "fd", "fdm", "sn", "snm", "jg", "ww", "jl", "zl", "tl", "kl"}) {
        record[key] = 120000;
    }
    record["nn"] = std::string(297, 'x');
    Json::Value arguments;
    arguments.append(record);
    std::string frame;
    for (int i = 0; i < kPerFrame; ++i) frame += Server::reply(kPlayerRecord, arguments);

    int sent = 0;
    double used = 0, passed = 0;
    for (auto _ : state) { // a second
        using Clock = std::chrono::steady_clock;
        const auto start = Clock::now();
        // The reading at the start is taken off and the one at the end added. From 10.00 to 10.20,
        // with 0.05 for sending, used grows by 0.15.
        used -= processorSeconds(CLOCK_PROCESS_CPUTIME_ID);
        for (int i = 1; i <= kFrames; ++i) {
            const double before = processorSeconds(CLOCK_THREAD_CPUTIME_ID);
            game.server.send(frame);
            used -= processorSeconds(CLOCK_THREAD_CPUTIME_ID) - before; // the server's own work
            sent += kPerFrame;
            // Deadlines count from the start, so that one slow tick doesn't delay the later ones;
            // when a deadline has passed, the sleep returns at once. 60 steps of 16,666
            // microseconds make 0.99996 seconds.
            std::this_thread::sleep_until(start + i * std::chrono::microseconds(1'000'000 / kFrames));
            game.tick();
        }
        used += processorSeconds(CLOCK_PROCESS_CPUTIME_ID);
        passed += std::chrono::duration<double>(Clock::now() - start).count();
    }
    state.counters["cores"] = used / passed;
    state.counters["bytes"] = double(frame.size()) / kPerFrame;
    state.counters["late"] = sent - bar->received; // a frame's worth at most
}
// The number is fixed because each iteration lasts about a second, mostly asleep. The counters
// tell the cost, not the time.
BENCHMARK(flood)->Name("messages")->Unit(benchmark::kMillisecond)->Iterations(5);

// A tick with nothing to do: under 20 microseconds.
void idleTick(benchmark::State& state) {
    Game game;
    for (auto _ : state) game.tick();
}
BENCHMARK(idleTick)->Unit(benchmark::kMicrosecond);

} // namespace
