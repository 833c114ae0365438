// Long-press detection, with an event at the release.
#pragma once

#include "engine/core/scene_object.h"
#include "engine/ui/pointer.h"

class UILongPressDetector final : public Component, public OnPointerDown, public OnPointerUp, public OnPointerExit
{
public:
    static void Describe(auto& type)
    {
        type.Field("Seconds", &UILongPressDetector::m_LongPressSeconds);
        type.Field("CacheKey", &UILongPressDetector::m_SetCacheKey);
        type.Field("OnLongPress", &UILongPressDetector::OnLongPress);
        type.Field("OnRelease", &UILongPressDetector::OnRelease);
    }

    Event<> OnLongPress, OnRelease; // OnRelease fires only after OnLongPress.

    void PointerDown(PointerEvent& event) override;
    void PointerUp(PointerEvent& event) override;
    void PointerExit(PointerEvent& event) override { PointerUp(event); }
    void OnDisable() override;

private:
    Routine CoTimer();

    float m_LongPressSeconds = 1;
    std::string m_SetCacheKey; // If set, KSGameData holds 1 under it from a long press until the next press.
    bool m_Triggered = false;
};
