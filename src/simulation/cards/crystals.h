// Each player's crystals: they regenerate up to a limit and pay for cards. Reservations for cards in flight are
// client-side: see CardController.
#pragma once

#include "net/protocol/battle_player_id.h"
#include "simulation/state_hash.h"

#include <vector>

struct BattleConfig;

class WLBattleCostSystem
{
public:
    WLBattleCostSystem(const BattleConfig& config, int playerCount, FInt32 generationSpeed);

    void DoGameTurn();

    int MaxCost() const { return m_MaxCost; }
    int CurrCost(WLBattlePlayerID player) const { return m_Players[player.Index()].CurrCost; }
    // The progress toward the next crystal.
    FInt32 RemainCost(WLBattlePlayerID player) const
    {
        return m_Players[player.Index()].GenerateCount / m_GenerateTime;
    }

    // Clamped between 0 and the limit.
    void AddCurrCost(WLBattlePlayerID player, int crystals);
    // Keeps the progress toward the next crystal.
    void ChangeGenerateTime(FInt32 seconds);

    void AddToHash(StateHash& hash) const;

private:
    struct Player
    {
        int CurrCost = 0;
        FInt32 GenerateCount;
    };

    int m_MaxCost;
    FInt32 m_GenerationSpeed;
    FInt32 m_GenerateTime;
    std::vector<Player> m_Players;
};
