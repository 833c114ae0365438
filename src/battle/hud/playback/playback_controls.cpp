#include "battle/hud/playback/playback_controls.h"

#include "base/format.h"
#include "engine/animation/smoothing.h"
#include "engine/core/clock.h"
#include "engine/ui/touches.h"

REGISTER_COMPONENT(WLBattlePlayControl, "BattlePlayControl");

void WLBattlePlayControl::Begin()
{
    m_PauseButton->Interactable(Module().Rules().CanSpeedUp);
    m_SpeedButton->Interactable(Module().Rules().CanSpeedUp);
    SetActive(m_CardsButton,
              Module().Session().Kind == BattleKind::Replay && Battle().Cards.GetPlayerCards(MainID()).IsDealt());
}

void WLBattlePlayControl::OnFirstFrame()
{
    if (IsInBattle())
        Apply();
}

void WLBattlePlayControl::ResetTimer() { m_OpenTime = Time::Unscaled(); }

void WLBattlePlayControl::Refresh()
{
    // Polled: a hit area would block touches on the units.
    if (!Touches::Current().All().empty())
        ResetTimer();
    const bool isOpen = m_Pause || Time::Unscaled() - m_OpenTime < m_OpenSeconds;
    const float goal = isOpen ? 1 : 0;
    const float alpha = SmoothDamp(m_Group->Alpha(), goal, m_FadeSpeed, 0.1f, Time::UnscaledDelta());
    m_Group->Alpha(std::abs(alpha - goal) > 0.01f ? alpha : goal);
    m_Group->Hits(isOpen);
}

void WLBattlePlayControl::TogglePause()
{
    m_Pause = !m_Pause;
    Apply();
}

void WLBattlePlayControl::NextSpeed()
{
    m_Speed = (m_Speed + 1) % std::size(TimeScales);
    Apply();
}

void WLBattlePlayControl::NextView()
{
    Scene().NextView();
    ResetTimer();
}

void WLBattlePlayControl::ToggleCardPanels()
{
    m_CardPanels->Active(!m_CardPanels->Active());
    ResetTimer();
}

void WLBattlePlayControl::Apply()
{
    Time::Scale(m_Pause ? 0 : TimeScales[m_Speed]);
    m_PauseImage->OverrideSprite(m_Pause ? m_PlaySprite : nullptr);
    SetText(m_SpeedText, Format("×{0}", TimeScales[m_Speed]));
    ResetTimer();
}
