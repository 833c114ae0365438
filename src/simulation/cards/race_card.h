// The cooldown of a player's race card. It costs no crystals; some store charges, which recharge one at a time.
#pragma once

#include "simulation/state_hash.h"

struct CardData;

class WLRaceCard
{
public:
    // Starts the first cooldown.
    explicit WLRaceCard(const CardData& card);

    void DoGameTurn();
    void StartCooldown(); // after a use
    void AddCDTime(FInt32 seconds) { m_CDAmount -= seconds; }

    bool IsReady() const { return m_CDAmount >= m_CD || (m_MaxReady != 0 && m_Ready > 0); }
    int ReadyCount() const { return m_Ready; }
    int MaxReadyCount() const { return m_MaxReady; } // 0: it has no charges
    FInt32 CD() const { return m_CD; }
    FInt32 CDAmount() const { return m_CDAmount; } // the elapsed fraction

    void AddToHash(StateHash& hash) const { hash.Add(m_CD, m_CDAmount, m_Ready); }

private:
    FInt32 m_CDAfterUse;
    FInt32 m_CD;
    FInt32 m_CDAmount;
    int m_MaxReady;
    int m_Ready;
};
