// Each player's crystals: they grow with time up to a limit and pay for cards. What a client has reserved for cards on
// their way is not the simulation's matter: see CardController.
#pragma once

#include "battle/engine/state_hash.h"
#include "net/protocol/battle_player_id.h"

#include <vector>

struct BattleConfig;

class WLBattleCostSystem
{
public:
    WLBattleCostSystem(const BattleConfig& config, int playerCount, FInt32 generationSpeed);

    void DoGameTurn();

    int MaxCost() const { return m_MaxCost; }
    int CurrCost(WLBattlePlayerID player) const { return m_Players[player.Index()].CurrCost; }
    // How much of the next crystal is there.
    FInt32 RemainCost(WLBattlePlayerID player) const
    {
        return m_Players[player.Index()].GenerateCount / m_GenerateTime;
    }

    // Stays between 0 and the limit.
    void AddCurrCost(WLBattlePlayerID player, int crystals);
    // Keeps the part of the next crystal that is there.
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
