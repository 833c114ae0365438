// Small controls of the capture HUD.
#pragma once

#include "engine/core/component.h"
#include "engine/ui/pointer.h"

// Fires as the finger comes down: the aim is a matter of timing, and a click would come too late.
class CaptureFireButton final : public Component, public OnPointerDown
{
public:
    void PointerDown(PointerEvent&) override;
};

// Another way to fire, which the HUD keeps hidden: holding shows the crosshair, and letting go shoots.
class KSUICaptureQuenby final : public Component, public OnPointerDown, public OnPointerUp, public OnPointerExit
{
public:
    static constexpr float PRESS_SECS = 0.5f;

    void Set(bool isDown, float seconds);

    void PointerDown(PointerEvent&) override { Set(true, 0); }
    void PointerUp(PointerEvent&) override;
    void PointerExit(PointerEvent&) override { Set(false, 0); }
    void OnUpdate() override;

private:
    bool m_IsDown = false;
    float m_Seconds = 0;
};

// Pauses the encounter while its object is shown.
class KSCaptureQuit final : public Component
{
public:
    void OnEnable() override { Pause(true); }
    void OnDisable() override { Pause(false); }

private:
    static void Pause(bool pause);
};
