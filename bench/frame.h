// One frame of the game, measured but for what OpenGL does with it. How many draw calls it took.
#pragma once

#include "engine/engine.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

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
