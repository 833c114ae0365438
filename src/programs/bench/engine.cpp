/*
 * Measures a frame with 10,000 tasks, waiting against stepping, and the making of a list of
 * objects, from a template against in code. StepTasks and MakeLists each turn a function into one
 * side of a row, with a world of its own that is set up before the timed loop.
 */
#include "programs/bench/compare.h"

#include "engine/core/assets/templates.h"
#include "engine/core/world.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"

namespace {

// The clock in StepTasks never advances, so these tasks stay asleep and the row shows what waiting
// alone costs.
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

// A list of 99 cells, instantiated and destroyed.

std::string ListTemplate()
{
    // The list and its 99 cells make the 100 objects of the row.
    std::string yaml = "name: List\nRect: {}\nchildren:\n";
    for (int i = 0; i < 99; ++i)
        yaml += "  - { name: Cell, Rect: { size: [200, 50] }, Image: { Tint: \"#ff8000\" } }\n";
    return yaml;
}

// Has to build the same as ListTemplate, or the row would compare different work: the color
// #ff8000 there is 1, 0.5, 0 here.
SceneObject& BuildList()
{
    SceneObject& list = World::Current().Create("List");
    list.Add<RectTransform>();
    for (int i = 0; i < 99; ++i) {
        SceneObject& cell = World::Current().Create("Cell", &list);
        cell.Add<RectTransform>().SizeDelta({200, 50});
        cell.Add<Image>().Tint({1, 0.5f, 0, 1});
    }
    return list;
}

template <class Make> Side MakeLists(std::string name, Make make)
{
    return {std::move(name), [make](benchmark::State& state) {
                const ManualClock clock;
                World world(clock);
                for (auto _ : state) {
                    // Each list is destroyed right away and followed by a frame, so lists don't
                    // pile up over the iterations. Both are part of the measured time.
                    Destroy(&make());
                    world.Frame();
                }
            }};
}

// The template is decoded once, when the lambda is created, so only instantiating it is timed.
const Compare
    lists("Making 100 objects",
          MakeLists("from a template",
                    [list = Template::Decode(ListTemplate(), "list")]() -> SceneObject& { return Instantiate(*list); }),
          MakeLists("in code", BuildList));

} // namespace
