// The simulation against real time: the ratio says how many battles one core could keep up with.
#include "base/files.h"
#include "engine/core/assets/package.h"
#include "programs/bench/compare.h"
#include "simulation/lockstep/battle_scenario.h"

#include <chrono>

namespace {

class PackedBattles
{
public:
    explicit PackedBattles(std::string_view scenario)
    {
        m_Store.loadBinary(Files::Read(Content::ShippedFolder() / "datasheet.bytes").value());
        Tables.emplace(CoreObjects::GameConfig::InForce(0));
        m_Scenario = Scenarios::Find(scenario);
    }

    // The running battle, or the next one when that is over.
    BattleSimulation& Current()
    {
        if (!m_Battle || m_Battle->IsOver())
            m_Battle.emplace(*Tables, Scenarios::MakeSetup(*m_Scenario, *Tables, ++m_Seed));
        return *m_Battle;
    }

    std::optional<BattleTables> Tables;

private:
    CoreObjectManager m_Store;
    const RecordScope m_Scope{m_Store};
    const CoreObjects::BattleScenario* m_Scenario;
    std::optional<BattleSimulation> m_Battle;
    int m_Seed = 0;
};

void CommandFrames(benchmark::State& state)
{
    PackedBattles battles("two-against-two");
    for (auto _ : state)
        battles.Current().DoGameTurn();
}

// A dead unit respawns at its own end of the field, so that there are always units walking as well as fighting.
void RealTimeFrames(benchmark::State& state)
{
    PackedBattles battles("field");
    KSRandom random(1);
    for (auto _ : state) {
        BattleSimulation& battle = battles.Current();
        for (const int side : {0, 1}) {
            const auto player = WLBattlePlayerID::FromIndex(side);
            while (battle.Units.GetAlives(side) < 32) {
                const CardData& card = *random.NextItem(battle.Cards.GetPlayerCards(player).DeckCards).Data;
                if (card.Type == KSGlobalEnum::CARD_TYPE::ARMY)
                    battle.CreateSummonUnit(player, *card.Unit, 1, 1,
                                            FVector3{random.Range(-8, 9), 0, -10}.ForSide(side));
            }
        }
        battle.DoGameTurn();
    }
}

void FrameOfRealTime(benchmark::State& state)
{
    for (auto _ : state) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::microseconds(31250);
        while (std::chrono::steady_clock::now() < end) {
        } // If it slept it would use no CPU time, and the benchmark would never end.
    }
}

const Compare CommandBattleRow("A frame of a battle of 16 units of the command set", {"simulated", CommandFrames},
                               {"real time", FrameOfRealTime});
const Compare RealTimeBattleRow("A frame of a battle of 64 real-time units", {"simulated", RealTimeFrames},
                                {"real time", FrameOfRealTime});

} // namespace
