// The game.
#include "engine/core/templates.h"
#include "engine/core/world.h"
#include "engine/render/display.h"
#include "engine/services/credentials.h"
#include "engine/services/stored_settings.h"
#include "programs/starwatch/options.h"
#include "ui/create_ui.h"

#include <chrono>
#include <cstdio>
#include <cstring>
#include <memory>
#include <thread>

namespace {

// Where the player is. --until stops there.
struct Journey
{
    std::string Place;

    static Routine Begin(std::shared_ptr<Journey> journey, Asset<Template> splash, Asset<Template> gallery)
    {
        SceneObject& shown = Instantiate(*splash);
        co_await Seconds(2);
        Destroy(&shown);
        Instantiate(*gallery);
        co_await Seconds(1); // What moves in has arrived.
        journey->Place = "gallery";
    }
};

// Leaves the processor alone between frames. It wakes a little early: where there is a window, drawing waits for the
// screen.
void WaitForNextFrame()
{
    using namespace std::chrono;
    static steady_clock::time_point last;
    std::this_thread::sleep_until(last + 15ms);
    last = steady_clock::now();
}

std::unique_ptr<Display> OpenDisplay(const Options& options)
{
    try {
        return std::make_unique<Display>(
            Display::Options{.Title = "Starwatch", .Size = options.Size, .Offscreen = options.Headless});
    } catch (const std::runtime_error& error) {
        if (options.Headless)
            throw;
        throw std::runtime_error(std::string("The game can't open its window: ") + error.what() +
                                 ".\nWithout a display, try: ./play --headless --until gallery --shot gallery.png");
    }
}

void Play(const Options& options)
{
    Content::MountShipped();
    StoredSettings::Open(options.Data);
    Credentials::Open(options.Data);

    const std::unique_ptr<Display> display = OpenDisplay(options);
    const SystemClock clock;
    World world(clock);
    CreateUI();
    const auto journey = std::make_shared<Journey>();
    world.Tasks().Start(std::make_shared<RoutineTask>(
        Journey::Begin(journey, NeedAsset<Template>("splash"), NeedAsset<Template>("gallery"))));

    while (display->ReadEvents(world.Get<Input>())) {
        world.Frame();
        if (!options.Until.empty() && journey->Place == options.Until)
            break;
        WaitForNextFrame();
    }
    if (!options.Shot.empty() && !Files::Write(options.Shot, display->Capture()->EncodePng()))
        throw std::runtime_error(options.Shot.string() + " can't be written");
}

} // namespace

int main(int count, char** arguments)
{
    if (count == 2 && std::strcmp(arguments[1], "--help") == 0) {
        std::fputs(Options::Usage, stdout);
        return 0;
    }
    try {
        Play(Options::Parse(count, arguments));
        return 0;
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s\n%s", error.what(), Options::Usage);
        return 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
