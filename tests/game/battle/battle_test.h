// The whole-game fixture, with helpers for battle tests.
#pragma once

#include "app/module_manager.h"
#include "battle/battle_module.h"
#include "driver/stops/battle_stops.h"
#include "tests/game/game_test.h"

class BattleTest : public GameTest
{
protected:
    void SetUp() override { m_Game.Reach("lobby"); }

    WLBattle& Enter(BattleSession session) { return BattleStops::Enter(m_Game, std::move(session)); }

    // The player's cards against others, all of level 1.
    static BattleSession Practice(std::vector<std::int64_t> own, std::vector<std::int64_t> enemies)
    {
        BattleSession session = BattleSession::ForScenario("starters");
        for (const int side : {0, 1}) {
            session.Setup.Players[side].Deck.clear();
            for (const std::int64_t card : side == 0 ? own : enemies)
                session.Setup.Players[side].Deck.push_back({card, 1});
        }
        return session;
    }

    void WaitForTurn()
    {
        m_Game.WaitUntil("the player's turn", [] { return WLBattle::Instance->UnitAwaitingCommand() != nullptr; });
    }
    void WaitForResult() { m_Game.WaitFor("BATTLE_RESULT", 600); }
    void WaitForLobby()
    {
        m_Game.WaitUntil("the lobby", [] { return WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY); });
    }

    static constexpr std::int64_t Grumm = 201020, Gnasher = 201120, Sporg = 201220, Gob = 201420, Vega = 202320,
                                  ScrapCannon = 205020;
};
