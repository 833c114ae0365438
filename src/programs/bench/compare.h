// The benchmarks: each measures something against a baseline that does the same work another way, in the same run, so
// that the ratio holds under any machine load.
#pragma once

#include <benchmark/benchmark.h>

#include <functional>
#include <string>

// One side of a comparison: what it does and how. Set-up goes before the loop over the state.
struct Side
{
    std::string Name;
    std::function<void(benchmark::State&)> Run;
    bool UsesManualTime = false; // It calls state.SetIterationTime().
};

// Declares a row, in the file that it belongs to: `static const Compare row("Stepping tasks", {...}, {...});`
class Compare
{
public:
    Compare(const std::string& row, Side measured, Side baseline);
};
