// The frame cost of the whole game: on the main thread, and drawn without a graphics card.
#include "base/format.h"
#include "base/log.h"
#include "battle/battle_module.h"
#include "driver/driver.h"
#include "driver/stops/battle_stops.h"
#include "engine/graphics/screen.h"
#include "engine/render/display.h"
#include "programs/bench/compare.h"
#include "server/content_service.h"
#include "server/embedded_server.h"

#include <chrono>
#include <ctime>
#include <limits>
#include <unistd.h>

namespace {

// A game with its server, in a folder of its own. With a size it has a display, which draws as fast as a window does.
class PlayedGame
{
public:
    explicit PlayedGame(std::optional<Vec2> drawnSize)
    {
        Log::ToStandardError(Log::Level::Error);
        std::filesystem::create_directories(m_Folder);
        m_Server.emplace(
            GameServer::Options{.DataSheet = ReadDataSheet(Content::ShippedFolder()), .Data = m_Folder / "server"},
            m_Clock);
        if (drawnSize) {
            m_Display.emplace(
                Display::Options{.Title = "bench", .Size = *drawnSize, .Offscreen = true, .Hurries = true});
            m_Display->Drawing(false);
        }
        Game.emplace(Driver::Options{.Data = m_Folder,
                                     .ServerURL = m_Server->Url(),
                                     .ScreenSize = Screen::Size(),
                                     .StepServer = [this] { m_Server->Step(); },
                                     .Render = nullptr,
                                     .Shots = {}},
                     m_Clock);
    }
    ~PlayedGame()
    {
        Game.reset();
        m_Display.reset();
        m_Server.reset();
        std::filesystem::remove_all(m_Folder);
    }

    void DrawFrame()
    {
        m_Display->Drawing(true);
        Game->Frame();
        m_Display->Capture(); // Waits for the picture.
        m_Display->Drawing(false);
    }

    std::optional<Driver> Game;

private:
    const Files::Path m_Folder =
        std::filesystem::temp_directory_path() / ("starwatch-game-" + std::to_string(getpid()));
    ManualClock m_Clock;
    std::optional<EmbeddedServer> m_Server;
    std::optional<Display> m_Display;
};

// The next battle starts as soon as a unit has died, so that all sixteen are always fighting.
void KeepSixteenFighting(Driver& game)
{
    if (WLBattle::Instance && WLBattle::Instance->MainGoal() + WLBattle::Instance->RivalGoal() == 0)
        return;
    WLBattle& battle = BattleStops::Enter(game, BattleSession::ForScenario("two-against-two"));
    if (!battle.IsAuto())
        battle.BattleAuto();
}

void ShownBattleFrames(benchmark::State& state)
{
    PlayedGame played(std::nullopt);
    played.Game->Reach("lobby");
    played.Game->FrameRate(60);
    for (auto _ : state) {
        KeepSixteenFighting(*played.Game);
        const auto start = std::chrono::steady_clock::now();
        played.Game->Frame();
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
}

Side FrameOf(int perSecond)
{
    return {Format("a frame at {0} Hz", perSecond),
            [perSecond](benchmark::State& state) {
                for (auto _ : state)
                    state.SetIterationTime(1.0 / perSecond);
            },
            true};
}

const Compare ShownBattleRow("The main thread in a frame of a shown battle of 16 units",
                             {"without drawing", ShownBattleFrames, true}, FrameOf(60));

struct DrawnFrame
{
    double Seconds;
    double Cores; // How many it kept busy.
};

// The fastest of many, since other programs only ever slow it down. Behind a window the world is drawn in every fourth
// frame, so four are timed together.
DrawnFrame FastestFrame(const std::string& stop, Vec2 size)
{
    constexpr int Rounds = 30, Frames = 4;
    PlayedGame played(size);
    played.Game->Reach(stop);
    DrawnFrame fastest{std::numeric_limits<double>::max(), 0};
    for (int round = 0; round < Rounds; ++round) {
        const auto start = std::chrono::steady_clock::now();
        const std::clock_t busy = std::clock();
        for (int frame = 0; frame < Frames; ++frame)
            played.DrawFrame();
        const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        const double busySeconds = static_cast<double>(std::clock() - busy) / CLOCKS_PER_SEC;
        if (seconds / Frames < fastest.Seconds)
            fastest = {seconds / Frames, busySeconds / seconds};
    }
    return fastest;
}

// The ratio is the share of the frame's time that drawing takes.
struct DrawnRow : Compare
{
    DrawnRow(const std::string& what, const std::string& stop, Vec2 size)
        : Compare(Format("{0} in {1} x {2} pixels, without a graphics card", what, size.x, size.y), FrameOf(30),
                  {"drawn",
                   [stop, size, frame = std::optional<DrawnFrame>()](benchmark::State& state) mutable {
                       if (!frame)
                           frame = FastestFrame(stop, size);
                       for (auto _ : state)
                           state.SetIterationTime(frame->Seconds);
                       state.SetLabel(Format("on {0:0.0} cores", frame->Cores));
                   },
                   true})
    {
    }
};

const std::vector<DrawnRow> DrawnRows = [] {
    std::vector<DrawnRow> rows;
    for (const Vec2 size : {Vec2(540, 960), Vec2(1600, 900)}) {
        rows.emplace_back("The map", "map", size);
        rows.emplace_back("A battle", "battle", size);
        rows.emplace_back("Two against two", "team-battle", size);
        rows.emplace_back("A field battle", "field", size);
        rows.emplace_back("The ranking", "ranking", size);
        rows.emplace_back("A guild's page", "guild", size);
        rows.emplace_back("The shop", "shop", size);
    }
    return rows;
}();

} // namespace
