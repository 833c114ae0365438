// One projectile on the screen. The simulation flies along the ground; the view lifts that to the shooter's muzzle and
// the target's body.
#pragma once

#include "engine/core/scene_object.h"

#include <optional>

class BattleScene;
class KSProjectile;
class UnitView;

class ProjectileView final : public Component
{
public:
    static ProjectileView& Launch(const BattleScene& scene, const KSProjectile& projectile, SceneObject& parent);

    void Sample(const KSProjectile& projectile, int frame);
    void Interpolate(float blend);
    void Arrive();
    void Remove();

    // For effect agents.
    Vec3 StartPosition() const { return m_Start; }
    Vec3 TargetPoint() const { return m_TargetPoint; }
    const Ref<UnitView>& Owner() const { return m_Owner; }
    const Ref<UnitView>& Target() const { return m_Target; }

private:
    void ScatterParticles(const BattleScene& scene, const KSProjectile& projectile, SceneObject& model);

    Ref<UnitView> m_Owner, m_Target;
    Vec3 m_TargetPoint{0};     // In the simulation.
    Vec3 m_Start{0}, m_End{0}; // On the screen. The end follows a target that walks on.
    Vec3 m_StartOffset{0};     // From the simulation's start.
    bool m_FliesInArc = false;
    Vec3 m_Previous{0}, m_Current{0};
    int m_SampledFrame = -1;
};
