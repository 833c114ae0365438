// A supply point: ready, or on cooldown after the player has picked it up.
#pragma once

#include "map/playable/playable.h"

class KSPlayableSupply final : public KSPlayable
{
public:
    static void Describe(auto& type)
    {
        KSPlayable::Describe(type);
        type.Field("Animator", &KSPlayableSupply::m_Animator);
        type.Field("Supply", &KSPlayableSupply::m_Supply);
        type.Field("InReach", &KSPlayableSupply::m_VFX1);
        type.Field("OutOfReach", &KSPlayableSupply::m_VFX2);
    }

    std::int64_t LaunchTime() const; // When it is ready again, in epoch seconds.
    bool Launch() const;             // Whether it is on cooldown.

private:
    void Refresh(const AgentZones& before) override;
    bool IsValid() override;
    void EVTPointerUp() override;
    void OnCompleteByZoomIn() override;
    static Routine CoShowWindow(Ref<KSPlayableSupply> supply);
    void OnStartByZoomOut() override;
    void OnCompleteByZoomOut() override { m_IsZoomed = false; }

    Ref<Animator> m_Animator;        // Has the bool parameters "ToStart", being opened, and "ToLaunch", picked up.
    Ref<SceneObject> m_Supply;       // The model, which is greyed during the cooldown.
    Ref<SceneObject> m_VFX1, m_VFX2; // Shown while it is ready.
    bool m_IsZoomed = false;
    float m_Shade = 0;
};
