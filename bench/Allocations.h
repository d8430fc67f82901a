#pragma once

#include <benchmark/benchmark.h>

#include <cstddef>

namespace quellan::bench {

/// How often this thread has called `operator new`.
std::size_t allocationCount();

/// How much of the heap is in use.
double heapBytes();
/// How much of the process is in memory.
double residentBytes();

inline constexpr double MEGABYTE = 1024 * 1024;

/// Times `work` after warming it up, and reports its heap allocations per run as the counter "allocs".
template <class Work>
void measure(benchmark::State& state, Work&& work, int warmUps = 4) {
    for (int i = 0; i < warmUps; ++i) {
        work();
    }
    const std::size_t before = allocationCount();
    for (auto _ : state) {
        work();
    }
    const auto made = static_cast<double>(allocationCount() - before);
    state.counters["allocs"] = benchmark::Counter(made, benchmark::Counter::kAvgIterations);
}

} // namespace quellan::bench
