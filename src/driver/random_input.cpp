#include "driver/random_input.h"

#include "app/module_manager.h"
#include "driver/driver.h"
#include "driver/object_query.h"
#include "engine/graphics/screen.h"
#include "engine/ui/pointer.h"
#include "ui/windows/window_manager.h"

#include <random>

namespace {

// Where a tap would reach something that handles it.
std::vector<Vec2> TappablePoints()
{
    std::vector<Vec2> points;
    for (OnClick* handler : World::Current().Root().GetInChildren<OnClick>())
        if (const auto point = ObjectQuery::TapTargetOf(dynamic_cast<Component&>(*handler).Object()).Point)
            points.push_back(*point);
    return points;
}

std::string ScreenName()
{
    if (const auto window = UIWindowManager::Instance->TopWindow())
        return window->Object().Name();
    const Ref<WLModule>& module = WLModuleManager::Instance->current();
    return module ? module->Object().Name() : "loading";
}

} // namespace

ActionsByScreen PlayAtRandom(Driver& game, unsigned seed, double seconds)
{
    std::mt19937 generator(seed);
    const auto fraction = [&] { return std::generate_canonical<float, 24>(generator); };
    const auto anywhere = [&] { return Screen::Size() * Vec2{fraction(), fraction()}; };
    const auto onAControl = [&] {
        const std::vector<Vec2> points = TappablePoints();
        return points.empty() ? anywhere() : points[generator() % points.size()];
    };

    ActionsByScreen actions;
    for (const double end = Time::Real() + seconds; Time::Real() < end;) {
        ++actions[ScreenName()];
        const float action = fraction();
        if (action < 0.6f) {
            game.TapAt(onAControl());
        } else if (action < 0.7f) {
            game.TapAt(anywhere());
        } else if (action < 0.85f) {
            const Vec2 from = fraction() < 0.5f ? onAControl() : anywhere(), to = anywhere();
            game.Drag(from, to, fraction());
        } else if (action < 0.95f) {
            game.Back();
        } else {
            const char key = "WASD"[generator() % 4];
            game.HoldKey(key, 2 * fraction());
        }
        const float pause = fraction();
        game.Wait(pause * pause * pause); // Mostly short: bugs hide where a tap interrupts a transition.
    }
    return actions;
}
