#include "capture/hud/capture_controls.h"

#include "capture/actors/alien.h"
#include "capture/ar/ar_mode.h"
#include "capture/capture_world.h"
#include "engine/core/clock.h"

REGISTER_COMPONENT(CaptureFireButton, "FireButton");
REGISTER_COMPONENT(KSUICaptureQuenby, "HoldToFire");
REGISTER_COMPONENT(KSCaptureQuit, "CaptureQuit");

void CaptureFireButton::PointerDown(PointerEvent&)
{
    KSCaptureWorld::Instance->OnGUIFire();
    Object().Scale(Vec3(0.88f));
    Tween(*this).Scale(1, 0.25f, Ease::OutBack);
}

void KSUICaptureQuenby::Set(bool isDown, float seconds)
{
    m_IsDown = isDown;
    m_Seconds = seconds;
}

void KSUICaptureQuenby::OnUpdate()
{
    if (m_IsDown && m_Seconds < PRESS_SECS && (m_Seconds += Time::Delta()) >= PRESS_SECS)
        KSCaptureWorld::Instance->Target()->Crosshair().Object().Active(true);
}

void KSUICaptureQuenby::PointerUp(PointerEvent&)
{
    if (!m_IsDown)
        return;
    if (m_Seconds >= PRESS_SECS)
        KSCaptureWorld::Instance->OnGUIFire();
    KSCaptureWorld::Instance->Target()->Crosshair().Object().Active(false);
    Set(false, 0);
}

void KSCaptureQuit::Pause(bool pause)
{
    Time::Scale(pause ? 0 : 1);
    if (KSARManager::Instance)
        KSARManager::Instance->PauseARSession(pause);
}
