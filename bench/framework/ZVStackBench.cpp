// Pushing and popping a thousand elements. ZVStack should take at most 1.5 times as long as std::vector.
#include <benchmark/benchmark.h>

#include "framework/ZVStack.h"

static constexpr int kElements = 1000;

static void VectorPushPop(benchmark::State& state) {
    std::vector<int> stack;
    for (auto _ : state) {
        for (int i = 0; i < kElements; ++i) stack.push_back(i);
        for (int i = 0; i < kElements; ++i) {
            benchmark::DoNotOptimize(stack.back());
            stack.pop_back();
        }
    }
}
BENCHMARK(VectorPushPop);

static void ZVStackPushPop(benchmark::State& state) {
    Zavel::Collections::Generic::ZVStack<int> stack;
    for (auto _ : state) {
        for (int i = 0; i < kElements; ++i) stack.Push(i);
        for (int i = 0; i < kElements; ++i) benchmark::DoNotOptimize(stack.Pop());
    }
}
BENCHMARK(ZVStackPushPop);
