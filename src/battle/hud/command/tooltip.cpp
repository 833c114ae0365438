#include "battle/hud/command/tooltip.h"

REGISTER_COMPONENT(KSTooltip, "HoldTooltip");
REGISTER_COMPONENT(KSBattleSkillButton, "SkillButton");

void KSTooltip::PointerDown(PointerEvent&)
{
    m_IsDown = true;
    m_IsHeld = false;
    StopTasks();
    StartTask(CoShow());
}

void KSTooltip::PointerUp(PointerEvent&)
{
    const bool isShort = m_IsDown && !m_IsHeld;
    Release();
    if (isShort)
        OnShortPress();
}

void KSTooltip::OnDisable()
{
    m_IsDown = false;
    SetActive(m_Desc, false);
}

void KSTooltip::Release()
{
    if (!std::exchange(m_IsDown, false))
        return;
    StopTasks();
    StartTask(CoHide());
}

Routine KSTooltip::CoShow()
{
    co_await RealSeconds(m_HoldSeconds);
    m_IsHeld = true;
    SetActive(m_Desc, true);
}

Routine KSTooltip::CoHide()
{
    if (m_LingerSeconds > 0)
        co_await RealSeconds(m_LingerSeconds);
    SetActive(m_Desc, false);
}
