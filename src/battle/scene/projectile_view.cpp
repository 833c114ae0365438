#include "battle/scene/projectile_view.h"

#include "app/content/cast.h"
#include "base/numbers.h"
#include "battle/components/projectile_parts.h"
#include "battle/effects/battle_effect.h"
#include "battle/scene/battle_scene.h"
#include "battle/scene/view_space.h"
#include "coreobjects/records/battle/skills.h"
#include "datacenters/data_center.h"
#include "engine/core/vectors.h"
#include "engine/core/world.h"
#include "simulation/units/skills/projectile.h"
#include "simulation/units/unit.h"

ProjectileView& ProjectileView::Launch(const BattleScene& scene, const KSProjectile& projectile, SceneObject& parent)
{
    constexpr float BodyHeight = 1;
    constexpr int Lobbed = 1;
    const KSSkill& skill = projectile.Skill();
    ProjectileView& view = World::Current().Create("Projectile", &parent).Add<ProjectileView>();
    view.m_Owner = scene.ViewOf(skill.OwnAI);
    view.m_Target = scene.ViewOf(projectile.Target());
    view.m_TargetPoint = ToVec3(projectile.TargetPos());

    // A projectile that bounces off a victim doesn't start at the muzzle.
    const Vec3 start = ToVec3(projectile.StartPos());
    const bool leavesOwner = view.m_Owner && glm::distance(ToVec3(skill.OwnAI->Position), start) < 1;
    view.m_Start = leavesOwner ? view.m_Owner->GetModelProjectPoint() : start + Vec3(0, BodyHeight, 0);
    view.m_StartOffset = view.m_Start - start;
    view.m_End = view.m_Target ? view.m_Target->GetModelHitPoint()
                               : view.m_TargetPoint + Vec3(0, skill.OwnAI ? BodyHeight : 0, 0);
    const auto* const row = ResolveID<CoreObjects::Projectile>({"Projectile", projectile.Data().Serial});
    view.m_FliesInArc = row && row->ShowType() == Lobbed;
    view.m_Previous = view.m_Current = view.m_Start;
    view.Object().Position(view.m_Start);

    const Element element = view.m_Owner ? view.m_Owner->AttackElement() : Element::Fire;
    if (const Asset<Template> model = scene.Effects().Keep(Cast::Projectile(element))) {
        SceneObject& shown = Instantiate(*model, &view.Object());
        shown.Scale(Vec3(skill.Data.Trigger == SKILL_TRIGGER::TRIGGER_ATTACK ? 1.1f : 1.7f));
        KSIPlayEffectAgent::PlayAll(shown, KSIPlayEffectAgent::LAUNCH_TYPE::FIRST_DO, &view, view.m_TargetPoint);
        view.ScatterParticles(scene, projectile, shown);
    }
    return view;
}

// They outlast the projectile.
void ProjectileView::ScatterParticles(const BattleScene& scene, const KSProjectile& projectile, SceneObject& model)
{
    const auto* const skill = ResolveID<CoreObjects::Skill>({"Skill", projectile.Skill().Data.Serial});
    const std::optional<double> radius = skill ? Numbers::ParseReal(skill->ScopeCond(3)) : std::nullopt;
    if (!radius)
        return;
    for (ParticleProjectile* const burst : model.GetInChildren<ParticleProjectile>()) {
        burst->Object().Parent(&scene.Effects().Object(), true);
        burst->Object().Add<KSAutoDestoryEffect>();
        burst->OneShot(m_Start, m_End, static_cast<float>(*radius), projectile.Data().Speed.ToFloat());
    }
}

void ProjectileView::Sample(const KSProjectile& projectile, int frame)
{
    if (std::exchange(m_SampledFrame, frame) == frame)
        return;
    const Vec3 from = ToVec3(projectile.StartPos()), to = ToVec3(projectile.TargetPos()),
               at = ToVec3(projectile.Position());
    const float length = glm::distance(from, to);
    const float progress = length > 0 ? std::min(1.0f, glm::distance(from, at) / length) : 1;
    const float arc = m_FliesInArc ? length * progress * (1 - progress) : 0;
    const bool isOnWayBack = to != m_TargetPoint && projectile.Data().Type == ProjectileData::Kind::Boomerang;
    if (m_Target)
        m_End = m_Target->GetModelHitPoint();
    const Vec3 offset = glm::mix(m_StartOffset, m_End - m_TargetPoint, isOnWayBack ? 1 - progress : progress);
    m_Previous = std::exchange(m_Current, at + offset + Vec3(0, arc, 0));
}

void ProjectileView::Interpolate(float blend)
{
    Object().Position(glm::mix(m_Previous, m_Current, blend));
    FaceAlong(Object(), m_Current - m_Previous);
    for (KSBeam* const beam : Object().GetInChildren<KSBeam>())
        beam->ShootBeamInDir(m_Start, m_End);
}

void ProjectileView::Arrive()
{
    for (std::size_t child = 0; child < Object().ChildCount(); ++child) {
        SceneObject& model = Object().Child(child);
        KSIPlayEffectAgent::StopAll(model, this);
        KSIPlayEffectAgent::PlayAll(model, KSIPlayEffectAgent::LAUNCH_TYPE::FINAL_DO, this, m_TargetPoint);
        model.Active(false);
    }
}

void ProjectileView::Remove() { Destroy(&Object()); }
