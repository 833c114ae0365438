// The decoration of an arena, with the effects of a promotion: template arenas/decoration.
#pragma once

#include "engine/audio/sound.h"
#include "engine/ui/image.h"

// Holds an arena's emblem together with the promotion effect, whose active state also decides
// which of two sounds is played. Set the effect before the object is enabled, since OnEnable picks
// the sound at that moment.
class UIArenaPrefab final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Emblem", &UIArenaPrefab::m_Emblem);
        type.Field("UpEffect", &UIArenaPrefab::m_UpEffect);
        type.Field("Sound", &UIArenaPrefab::m_Sound);
        type.Field("UpSound", &UIArenaPrefab::m_UpSound);
        type.Field("PlaysSound", &UIArenaPrefab::m_PlaysSound);
    }

    void Assign(int arena, bool isLocked = false);

    // Despite its name, this overload only reads; a decoration without the effect object counts as
    // off.
    bool SetUpEffect() const { return m_UpEffect && m_UpEffect->Active(); }
    void SetUpEffect(bool show) { SetActive(m_UpEffect, show); }
    const Asset<Sound>& audioChip() const { return SetUpEffect() ? m_UpSound : m_Sound; }

    void OnEnable() override;

private:
    Ref<Image> m_Emblem;
    Ref<SceneObject> m_UpEffect;
    Asset<Sound> m_Sound, m_UpSound;
    bool m_PlaysSound = false; // Whenever it appears.
};
