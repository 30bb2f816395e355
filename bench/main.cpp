#include "tests/stage.h"

#include <benchmark/benchmark.h>

int main(int count, char** words) {
    Stage::prepare();
    benchmark::Initialize(&count, words);
    benchmark::RunSpecifiedBenchmarks();
}
