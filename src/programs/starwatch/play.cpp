#include "programs/starwatch/play.h"

#include "app/content_source.h"
#include "app/drawing_pace.h"
#include "app/module_manager.h"
#include "app/program.h"
#include "app/web/invitation_links.h"
#include "driver/driver.h"
#include "engine/graphics/screen.h"
#include "engine/render/display.h"
#include "engine/services/credentials.h"
#include "engine/services/stored_settings.h"
#include "kit/assetbundles/asset_bundle_loader.h"
#include "map/location/gps_interface.h"
#include "server/content_service.h"
#include "server/embedded_server.h"

#include <SDL_hints.h>

#include <chrono>
#include <thread>

namespace {

// The frame limiter. It wakes a little early: with a window, the swap waits for vsync.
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

constexpr Vec2 PhoneSize{540, 960};

std::unique_ptr<Display> OpenDisplay(const Options& options)
{
    try {
        return std::make_unique<Display>(Display::Options{.Title = "Starwatch",
                                                          .Size = options.Size.value_or(PhoneSize),
                                                          .Grows = !options.Size,
                                                          .Offscreen = options.Headless});
    } catch (const std::runtime_error& error) {
        if (options.Headless)
            throw;
        throw std::runtime_error(std::string("The game can't open its window: ") + error.what() +
                                 ".\nWithout a display, try: ./play --headless --until lobby --shot lobby.png");
    }
}

void ShowIcon(Display& display)
{
    if (const auto icon = LoadAsset<Picture>("logo/emblem"))
        display.Icon(*icon);
}

void HandOverToPlayer(Driver& game, Display& display)
{
    ShowIcon(display);
    const SystemClock clock;
    DrawingPace pace;
    for (double last = clock.RealTime(); display.ReadEvents(World::Current().Get<Input>()) && !game.HasQuit();) {
        const double now = clock.RealTime();
        display.Drawing(pace.DrawsNext());
        game.Frame(now - std::exchange(last, now));
        WaitForNextFrame();
    }
}

// A position on the command line is simulated, even where there is a receiver.
void ChoosePositionSource(const Options& options)
{
    GpsInterface::SimulationStart = options.At;
    if (!options.At && options.Until.empty())
        GpsInterface::OpenDevice = [] { return OpenGpsd(); };
}

} // namespace

void Play(const Options& options)
{
    ChoosePositionSource(options);
    const std::unique_ptr<Display> display = OpenDisplay(options);
    StoredSettings::Open(options.Data);
    Credentials::Open(options.Data);

    const SystemClock clock;
    World world(clock);
    KSAssetBundleSettings::AssetBundleServerURL = options.Server;
    KSDynamicLinksHandler::LaunchLink = options.Link;
    KESTOVA::AssetBundles::AssetBundleLoader::Open(options.Data, Content::ShippedFolder());
    Program::Main();
    ShowIcon(*display);
    DrawingPace pace;
    while (display->ReadEvents(world.Get<Input>())) {
        display->Drawing(pace.DrawsNext());
        world.Frame();
        WaitForNextFrame();
    }
    if (!options.Shot.empty() && !Files::Write(options.Shot, display->Snapshot()->EncodePng()))
        throw std::runtime_error(options.Shot.string() + " can't be written");
}

void PlayUntilStop(const Options& options)
{
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // The driver reads no events, so a signal has to end the process.
    ChoosePositionSource(options);
    std::unique_ptr<Display> display; // Headless, it is opened on the first screenshot.
    const auto openDisplay = [&]() -> Display& {
        if (!display)
            display = OpenDisplay(options);
        display->Drawing(false);
        return *display;
    };
    Screen::Size(options.Size.value_or(PhoneSize));
    if (!options.Headless)
        openDisplay();

    ManualClock clock(SystemClock().UtcMillis());
    std::optional<EmbeddedServer> server;
    if (options.Server.empty()) {
        server.emplace(
            GameServer::Options{
                .DataSheet = ReadDataSheet(Content::ShippedFolder()),
                .Data = options.Data / "server",
                .Tiles = {.Folder = options.Tiles, .URL = options.TileSource, .Content = Content::ShippedFolder()}},
            clock);
    }
    Driver::Options driving{.Data = options.Data,
                            .ServerURL = server ? server->Url() : options.Server,
                            .ScreenSize = Screen::Size(),
                            .Render = [&] { return openDisplay().Snapshot(); },
                            .Shots = {}};
    if (server) {
        driving.StepServer = [&server] { server->Step(); };
        driving.EditAccount = std::bind_front(&EmbeddedServer::EditAccount, &*server);
    }
    Driver game(std::move(driving), clock);

    KSDynamicLinksHandler::LaunchLink = options.Link;

    std::exception_ptr failure;
    try {
        game.Reach(options.Until);
    } catch (const Driver::Failure&) {
        failure = std::current_exception(); // The screenshot shows what went wrong.
    }
    if (!options.Shot.empty())
        game.SavePicture(options.Shot);
    if (failure)
        std::rethrow_exception(failure);
    if (!options.Headless && options.Shot.empty())
        HandOverToPlayer(game, *display);
}
