#include "programs/bench/compare.h"

#include "engine/core/world.h"

namespace {

Routine WaitLong()
{
    for (;;)
        co_await Seconds(1e9);
}

Routine StepEveryFrame()
{
    for (;;)
        co_await NextFrame();
}

Side StepTasks(std::string name, Routine (*routine)())
{
    return {std::move(name), [routine](benchmark::State& state) {
                const ManualClock clock;
                World world(clock);
                for (int i = 0; i < 10'000; ++i)
                    world.Tasks().Start(std::make_shared<RoutineTask>(routine()));
                for (auto _ : state)
                    world.Frame();
            }};
}

const Compare tasks("A frame with 10,000 tasks", StepTasks("all wait for a time", WaitLong),
                    StepTasks("all take a step", StepEveryFrame));

} // namespace
