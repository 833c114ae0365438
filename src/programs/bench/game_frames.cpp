// The frame cost of a rendered battle, in the whole game.
#include "base/log.h"
#include "battle/battle_module.h"
#include "driver/driver.h"
#include "driver/stops/battle_stops.h"
#include "engine/render/display.h"
#include "programs/bench/compare.h"
#include "server/content_service.h"
#include "server/embedded_server.h"

#include <chrono>
#include <unistd.h>

namespace {

constexpr int BattleFrameRate = 60;

// Plays the game in a folder of its own and times the frames. `prepare` runs before each of them.
void TimeGameFrames(benchmark::State& state, bool draws, void (*prepare)(Driver&))
{
    const Files::Path folder = std::filesystem::temp_directory_path() / ("starwatch-game-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    Log::ToStandardError(Log::Level::Error);
    {
        ManualClock clock;
        EmbeddedServer server({.DataSheet = ReadDataSheet(Content::ShippedFolder()), .Data = folder / "server"}, clock);
        std::optional<Display> display;
        Driver game({.Data = folder,
                     .ServerURL = server.Url(),
                     .StepServer = [&server] { server.Step(); },
                     .Render = nullptr,
                     .Shots = {}},
                    clock);
        game.Reach("lobby");
        game.FrameRate(BattleFrameRate);
        prepare(game);
        if (draws) {
            display.emplace(Display::Options{.Title = "bench", .Size = {540, 960}, .Offscreen = true});
            display->Drawing(false);
            display->Snapshot(); // The shaders are compiled on first use.
        }
        for (auto _ : state) {
            prepare(game);
            const auto start = std::chrono::steady_clock::now();
            game.Frame();
            if (display)
                display->Snapshot();
            state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        }
    }
    std::filesystem::remove_all(folder);
}

// The next battle starts as soon as a unit has died, so that all sixteen are always fighting.
void KeepSixteenFighting(Driver& game)
{
    if (WLBattle::Instance && WLBattle::Instance->MainGoal() + WLBattle::Instance->RivalGoal() == 0)
        return;
    WLBattle& battle = BattleStops::Enter(game, BattleSession::ForScenario("two-against-two"));
    if (!battle.IsAuto())
        battle.BattleAuto();
}

template <bool Draws> void ShownBattleFrames(benchmark::State& state)
{
    TimeGameFrames(state, Draws, KeepSixteenFighting);
}
void DrawnLobbyFrames(benchmark::State& state)
{
    TimeGameFrames(state, true, [](Driver&) {});
}

void TimeOfAFrame(benchmark::State& state)
{
    for (auto _ : state)
        state.SetIterationTime(1.0 / BattleFrameRate);
}

const Compare ShownBattleRow("The main thread in a frame of a shown battle of 16 units",
                             {"without drawing", ShownBattleFrames<false>, true},
                             {"a frame at 60 Hz", TimeOfAFrame, true});
const Compare DrawnBattleRow("A drawn frame", {"a battle of 16 units", ShownBattleFrames<true>, true},
                             {"the lobby", DrawnLobbyFrames, true});

} // namespace
