// The game.
#include "app/ks_asset_bundle_settings.h"
#include "app/program.h"
#include "app/wl_module_manager.h"
#include "engine/render/display.h"
#include "engine/services/credentials.h"
#include "engine/services/stored_settings.h"
#include "kit/assetbundles/asset_bundle_loader.h"
#include "programs/starwatch/journey.h"
#include "programs/starwatch/options.h"
#include "ui/create_ui.h"

#include <chrono>
#include <cstdio>
#include <cstring>
#include <thread>

using KESTOVA::AssetBundles::AssetBundleLoader;

namespace {

// Leaves the processor alone between frames. It wakes a little early: where there is a window, drawing waits for the
// screen.
void WaitForNextFrame()
{
    using namespace std::chrono;
    constexpr int galleryFrameRate = 60;
    constexpr auto early = 1500us;
    static steady_clock::time_point last;
    const int rate = WLModuleManager::Instance ? WLModuleManager::Instance->TargetFrameRate() : galleryFrameRate;
    std::this_thread::sleep_until(last + microseconds(1'000'000 / rate) - early);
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
                                 ".\nWithout a display, try: ./play --headless --until lobby --shot lobby.png");
    }
}

// None when the player goes his own way.
std::shared_ptr<Journey> Begin(const Options& options)
{
    const auto journey = std::make_shared<Journey>();
    TaskRunner& tasks = World::Current().Tasks();
    if (options.Until == "gallery") {
        Content::MountShipped();
        CreateUI();
        tasks.Start(std::make_shared<RoutineTask>(Journey::ToGallery(journey)));
        return journey;
    }
    KSAssetBundleSettings::AssetBundleServerURL = options.Server;
    AssetBundleLoader::Open(options.Data, Content::ShippedFolder());
    Program::Main();
    if (options.Until.empty())
        return nullptr;
    tasks.Start(std::make_shared<RoutineTask>(Journey::ToLobby(journey)));
    return journey;
}

void Play(const Options& options)
{
    StoredSettings::Open(options.Data);
    Credentials::Open(options.Data);

    const std::unique_ptr<Display> display = OpenDisplay(options);
    const SystemClock clock;
    World world(clock);
    const std::shared_ptr<Journey> journey = Begin(options);
    while (display->ReadEvents(world.Get<Input>()) && !(journey && journey->IsOver())) {
        if (journey)
            journey->HandOn(world.Get<Input>());
        world.Frame();
        WaitForNextFrame();
    }
    if (!options.Shot.empty() && !Files::Write(options.Shot, display->Capture()->EncodePng()))
        throw std::runtime_error(options.Shot.string() + " can't be written");
    if (journey && !journey->Arrived)
        throw std::runtime_error(journey->Failure.empty() ? "The game was closed on its way" : journey->Failure);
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
