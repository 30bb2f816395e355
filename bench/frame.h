// What benchmarks of whole screens measure.
#pragma once

#include "Classes/runtime/Adapter.h"
#include "engine/engine.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <cmath>
#include <fstream>

// One frame of the game, but for what OpenGL does with it. How many draw calls it took.
inline int runFrameWithoutOpenGl(benchmark::State& state) {
    using namespace engine;
    clock::advance(1.0 / 60);
    actions().step(1.0f / 60);
    scheduler().step(1.0f / 60);
    canvas().beginFrame({{}, director().getFrameSize()},
                        {director().getVisibleOrigin(), director().getVisibleSize()});
    director().getScene()->visit();
    state.PauseTiming();
    canvas().endFrame();
    glFinish();
    Object::releaseFrame();
    state.ResumeTiming();
    return canvas().getCount().calls;
}

// From the tap to the first picture, with nothing loaded yet. The visitor can open() and close() the screen.
template <class Visitor>
void openAnew(benchmark::State& state, Visitor& visitor) {
    for (auto _ : state) {
        visitor.open();
        engine::director().runFrame(0);
        glFinish();
        state.PauseTiming();
        visitor.close();
        engine::frames().clear();
        engine::textures().clear();
        state.ResumeTiming();
    }
}

// A finger drags a list, or whatever lies there, to and fro. Each frame but for what OpenGL does with it.
inline void dragToAndFro(benchmark::State& state, engine::Point from, engine::Point way) {
    using namespace engine;
    touches().put(0, TouchPhase::Began, from);
    int frame = 0;
    for (auto _ : state) {
        touches().put(0, TouchPhase::Moved, from + way * std::sin(float(++frame) / 20));
        touches().deliver();
        runFrameWithoutOpenGl(state);
    }
    state.counters["calls"] = canvas().getCount().calls;
    state.counters["quads"] = canvas().getCount().quads;
    touches().cancelAll();
}

// One finger drags a map about, or two zoom it, in the middle of the screen. Each frame as above; "calls" are
// the most that one took.
inline void moveMap(benchmark::State& state, int fingers, engine::Point reach = {400, 250}) {
    using namespace engine;
    int calls = 0, frame = 0;
    const auto put = [&](TouchPhase phase) {
        const float turn = float(frame) / 40;
        const Point way = fingers == 1 ? Point{reach.x * std::sin(turn), reach.y * std::sin(1.7f * turn)}
                                       : Point{200 + 150 * std::sin(turn), 0};
        touches().put(0, phase, adapterGetScreenCenter() + way);
        if (fingers == 2) touches().put(1, phase, adapterGetScreenCenter() - way);
    };
    put(TouchPhase::Began);
    for (auto _ : state) {
        ++frame;
        put(TouchPhase::Moved);
        touches().deliver();
        calls = std::max(calls, runFrameWithoutOpenGl(state));
    }
    touches().cancelAll();
    state.counters["calls"] = calls;
}

inline double mostMegabytes() { // that this process has held until now
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;) {
        if (word == "VmHWM:" && status >> word) return std::stod(word) / 1024;
    }
    return 0;
}
