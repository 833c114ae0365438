// Usage: bench [--benchmark_filter=WORDS]
#include "programs/bench/compare.h"

#include "base/format.h"

#include <iostream>
#include <map>

namespace {

// Empty after a success. Version 1.8 of the library renamed the field.
std::string ErrorOf(const auto& run)
{
    if constexpr (requires { run.skip_message; })
        return run.skip_message;
    else
        return run.error_message;
}

// Prints a row once both of its sides were measured.
class RatioReporter final : public benchmark::BenchmarkReporter
{
public:
    bool ReportContext(const Context&) override { return true; }

    void ReportRuns(const std::vector<Run>& runs) override
    {
        for (const Run& run : runs) {
            const std::string name = run.run_name.function_name;
            if (const std::string error = ErrorOf(run); !error.empty()) {
                std::cerr << Format("{0} failed: {1}\n", name, error);
                Failed = true;
                continue;
            }
            const std::size_t bar = name.find(" | ");
            const double micros = run.real_accumulated_time / static_cast<double>(run.iterations) * 1e6;
            const auto [first, isFirst] = m_Measured.try_emplace(name.substr(0, bar), name.substr(bar + 3), micros);
            if (isFirst)
                continue;
            const auto& [measured, measuredMicros] = first->second;
            std::cout << Format("{0}\n    {1}: {2:0.000} µs\n    {3}: {4:0.000} µs{5}\n    ratio: {6:0.00}\n",
                                first->first, measured, measuredMicros, name.substr(bar + 3), micros,
                                run.report_label.empty() ? "" : ' ' + run.report_label, micros / measuredMicros)
                      << std::flush;
        }
    }

    bool Failed = false;

private:
    std::map<std::string, std::pair<std::string, double>> m_Measured;
};

} // namespace

Compare::Compare(const std::string& row, Side measured, Side baseline)
{
    for (Side& side : {std::ref(measured), std::ref(baseline)}) {
        auto* const added = benchmark::RegisterBenchmark((row + " | " + side.Name).c_str(), std::move(side.Run));
        if (side.UsesManualTime)
            added->UseManualTime();
    }
}

int main(int count, char** arguments)
{
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments))
        return 2;
    RatioReporter reporter;
    const std::size_t measured = benchmark::RunSpecifiedBenchmarks(&reporter);
    return measured == 0 || reporter.Failed ? 1 : 0;
}
