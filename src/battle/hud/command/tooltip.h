// Press and hold: a tooltip that shows after a while, and a skill button that gives its command on a short press.
#pragma once

#include "engine/core/event.h"
#include "engine/core/scene_object.h"
#include "engine/ui/pointer.h"

// Times are real seconds, whatever the frame rate and the battle's speed.
class KSTooltip : public Component, public OnPointerDown, public OnPointerUp, public OnPointerExit, public OnHold
{
public:
    static void Describe(auto& type)
    {
        type.Field("Tooltip", &KSTooltip::m_Desc);
        type.Field("HoldSeconds", &KSTooltip::m_HoldSeconds);
        type.Field("LingerSeconds", &KSTooltip::m_LingerSeconds);
    }

    bool IsDown() const { return m_IsDown; }

    void PointerDown(PointerEvent& event) override;
    void PointerUp(PointerEvent& event) override;
    void PointerExit(PointerEvent&) override { Release(); }
    void Hold(PointerEvent&) override {} // So that no click follows.
    void OnDisable() override;

protected:
    virtual void OnShortPress() {}

private:
    void Release();
    Routine CoShow();
    Routine CoHide();

    Ref<SceneObject> m_Desc;
    float m_HoldSeconds = 0.5f;
    float m_LingerSeconds = 0; // after the release

    bool m_IsDown = false;
    bool m_IsHeld = false;
};

class KSBattleSkillButton final : public KSTooltip
{
public:
    bool Interactable = true; // A long press works without it.
    Event<> OnTap;

private:
    void OnShortPress() override
    {
        if (Interactable)
            OnTap();
    }
};
