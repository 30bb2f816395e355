// What benchmarks of whole screens measure.
#pragma once

#include "engine/engine.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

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

inline double mostMegabytes() { // that this process has held until now
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;) {
        if (word == "VmHWM:" && status >> word) return std::stod(word) / 1024;
    }
    return 0;
}
