/*
 * Turns elapsed time into crystals: each frame adds its length to a player's count, and a full
 * period is exchanged for one crystal. The speed factor multiplies the period, so a larger one
 * slows generation.
 */
#include "simulation/cards/crystals.h"

#include "simulation/battle_tables.h"

WLBattleCostSystem::WLBattleCostSystem(const BattleConfig& config, int playerCount, FInt32 generationSpeed)
    : m_GenerationSpeed(generationSpeed)
{
    const BattleConfig::Crystals& crystals = playerCount == 2 ? config.Crystals1v1 : config.Crystals2v2;
    m_MaxCost = std::max(crystals.Limit, 0);
    m_GenerateTime = crystals.GenerateTime * generationSpeed;
    m_Players.assign(playerCount, {crystals.Start, 0});
}

void WLBattleCostSystem::DoGameTurn()
{
    for (Player& player : m_Players) {
        // At the limit the count stands still; its progress resumes after crystals are spent.
        if (player.CurrCost >= m_MaxCost)
            continue;
        player.GenerateCount += KSGlobalDefine::GAME_FRAME_FIXED_SECONDS;
        if (player.GenerateCount >= m_GenerateTime) {
            // The excess over the period counts toward the next crystal.
            player.GenerateCount -= m_GenerateTime;
            ++player.CurrCost;
        }
    }
}

void WLBattleCostSystem::AddCurrCost(WLBattlePlayerID player, int crystals)
{
    int& cost = m_Players[player.Index()].CurrCost;
    cost = static_cast<int>(std::clamp<std::int64_t>(std::int64_t{cost} + crystals, 0, m_MaxCost));
}

void WLBattleCostSystem::ChangeGenerateTime(FInt32 seconds)
{
    const FInt32 period = seconds * m_GenerationSpeed;
    // Needs the old period, so it comes before the assignment: 1 of 2 seconds becomes 2 of 4,
    // still half.
    for (Player& player : m_Players)
        player.GenerateCount = player.GenerateCount * (period / m_GenerateTime);
    m_GenerateTime = period;
}

void WLBattleCostSystem::AddToHash(StateHash& hash) const
{
    for (const Player& player : m_Players)
        hash.Add(player.CurrCost, player.GenerateCount);
}
