#include "battle/hud/units/status_marks.h"

#include "base/format.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"

REGISTER_COMPONENT(WLPopResource, "PopResource");
REGISTER_COMPONENT(KSCritical, "CriticalMark");

void WLPopResource::Show(int cost)
{
    SetText(m_CostText, Format(cost > 0 ? "+{0}" : "{0}", cost));
    StartTask(CoDestroy());
}

Routine WLPopResource::CoDestroy()
{
    co_await Seconds(Object().Get<Animator>()->PlayingClip()->Length());
    Destroy(&Object());
}

void KSCritical::OnEnable()
{
    m_CanvasGroup->Alpha(1);
    Tween(m_CanvasGroup).To("Group.Alpha", 0, 0.3f, Ease::Linear).Delay(0.5f);
}
