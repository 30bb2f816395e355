#include "tests/stage.h"

#include <benchmark/benchmark.h>

#include <cstdio>
#include <iostream>

int main(int count, char** words) {
    Stage::prepare();
    engine::Image::keepLoaded(0);       // the game doesn't either: it takes time and room as for a player
    std::cerr.rdbuf(std::cout.rdbuf()); // what is said about the figures stays beside them,
    if (!std::freopen("benchmarks.log", "w", stderr)) return 1; // and the game's log out of them
    benchmark::Initialize(&count, words);
    benchmark::RunSpecifiedBenchmarks();
}
