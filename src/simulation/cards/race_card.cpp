/*
 * Counts elapsed time toward the cooldown. Without charges the count runs on until a use resets
 * it; with charges, each full cooldown becomes a charge, and a use takes one but keeps the
 * progress.
 */
#include "simulation/cards/race_card.h"

#include "simulation/battle_tables.h"

WLRaceCard::WLRaceCard(const CardData& card)
    : m_CDAfterUse(card.Cooldown), m_CD(card.FirstCooldown), m_MaxReady(std::max(card.MaxCharges, 0)),
      m_Ready(card.StartCharges)
{
}

void WLRaceCard::DoGameTurn()
{
    if (m_MaxReady > 0 && m_Ready >= m_MaxReady)
        return;
    m_CDAmount += KSGlobalDefine::GAME_FRAME_FIXED_SECONDS;
    if (m_MaxReady > 0 && m_CDAmount > m_CD) {
        m_Ready = std::clamp(m_Ready + 1, 0, m_MaxReady);
        // A full store drops the excess.
        m_CDAmount = m_Ready == m_MaxReady ? FInt32::Zero : m_CDAmount - m_CD;
    }
}

void WLRaceCard::StartCooldown()
{
    if (m_MaxReady > 0)
        m_Ready = std::clamp(m_Ready - 1, 0, m_MaxReady);
    else
        m_CDAmount = 0;
    m_CD = m_CDAfterUse;
}
