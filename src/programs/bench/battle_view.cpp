// What the main thread does for a frame of a battle on the screen, drawing aside, against the time that a frame has.
#include "base/log.h"
#include "battle/view/battle_stops.h"
#include "battle/view/wl_battle.h"
#include "driver/driver.h"
#include "programs/bench/compare.h"
#include "server/content_service.h"
#include "server/embedded_server.h"

#include <chrono>
#include <unistd.h>

namespace {

constexpr int BattleFrameRate = 60;

void PlayShownBattles(benchmark::State& state, const Files::Path& folder)
{
    ManualClock clock;
    EmbeddedServer server({.DataSheet = ReadDataSheet(Content::ShippedFolder()), .Data = folder / "server"}, clock);
    Driver game({.Data = folder,
                 .ServerURL = server.Url(),
                 .StepServer = [&server] { server.Step(); },
                 .Render = nullptr,
                 .Shots = {}},
                clock);
    game.Reach("lobby");
    game.FrameRate(BattleFrameRate);
    for (auto _ : state) {
        // The next battle starts as soon as a unit has fallen, so that all sixteen are there.
        if (!WLBattle::Instance || WLBattle::Instance->MainGoal() + WLBattle::Instance->RivalGoal() > 0) {
            WLBattle& battle = BattleStops::Enter(game, BattleSession::ForScenario("two-against-two"));
            if (!battle.IsAuto())
                battle.BattleAuto();
        }
        const auto start = std::chrono::steady_clock::now();
        game.Frame();
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
}

void ShownBattleFrames(benchmark::State& state)
{
    const Files::Path folder = std::filesystem::temp_directory_path() / ("starwatch-battle-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    Log::ToStandardError(Log::Level::Error);
    PlayShownBattles(state, folder);
    std::filesystem::remove_all(folder);
}

void TimeOfAFrame(benchmark::State& state)
{
    for (auto _ : state)
        state.SetIterationTime(1.0 / BattleFrameRate);
}

const Compare ShownBattleRow("The main thread in a frame of a shown battle of 16 units",
                             {"without drawing", ShownBattleFrames, true}, {"a frame at 60 Hz", TimeOfAFrame, true});

} // namespace
