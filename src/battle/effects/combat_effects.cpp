/*
 * Plays effects and camera shakes in answer to the events of the battle simulation. Show() finds
 * the view of the event's unit and hands both to ShowUnitEvent(), which picks the response by the
 * event's kind. One-time effects go straight to PlayAt(). Persistent ones hang on the unit's
 * effect point under a name, so nothing is stored here: a later event builds the same name from
 * the buff's serial or the effect's path and finds the child again. The serial of a buff or skill
 * also selects the effect agents that are launched beside the built-in effects.
 */
#include "battle/effects/combat_effects.h"

#include "app/content/cast.h"
#include "battle/effects/battle_effect.h"
#include "battle/scene/battle_scene.h"
#include "battle/scene/view_space.h"
#include "coreobjects/records/battle/buffs.h"
#include "datacenters/data_center.h"
#include "engine/core/vectors.h"
#include "simulation/battle_simulation.h"

namespace CombatEffects {

namespace {

using Launch = KSIPlayEffectAgent::LAUNCH_TYPE;

// On the crowded field, effects of full size would hide the units.
float EffectSize(const UnitView& view) { return view.TakesTurns() ? 1 : 0.45f; }

// Persistent effects are children of the unit's effect point, named after the buff or state that owns them.
std::string NameOfBuffEffect(std::int64_t buff) { return "Buff" + std::to_string(buff); }
// The part after the last slash: "effects/curse" gives "curse". Without a slash, rfind() returns
// npos, adding 1 wraps to 0, and the whole path is the name. Paths that differ only in their
// folder therefore share one name.
std::string NameOfStateEffect(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }

void StartPersistentEffect(const BattleScene& scene, UnitView& view, const Asset<Template>& effect,
                           const std::string& name)
{
    SceneObject& point = view.Point(UnitModel::EffectPoint);
    // A child of that name means the effect is running already, so a repeated start adds no second
    // one. Start() may also return null, and then there is nothing to name.
    if (SceneObject* const started = point.Find(name) ? nullptr : scene.Effects().Start(effect, &point))
        started->Name(name);
}

void StopPersistentEffect(UnitView& view, const std::string& name)
{
    if (SceneObject* const effect = view.Point(UnitModel::EffectPoint).Find(name)) {
        // The name goes first, so that a start right after this stop doesn't find the dying effect
        // and skip its own, even if the object remains a child for a while.
        effect->Name({});
        Destroy(effect);
    }
}

void StartBuff(const BattleScene& scene, UnitView& view, std::int64_t serial)
{
    if (const auto* const buff = ResolveID<CoreObjects::Buff>({"Buff", serial}))
        StartPersistentEffect(scene, view, Cast::BuffEffect(*buff), NameOfBuffEffect(serial));
    // Runs even if no buff record was found, as the agents are looked up by the serial alone.
    scene.Effects().CheckPlayEffectAgent(serial, Launch::FIRST_DO, &view);
}

void AnnounceBuff(const BattleScene& scene, const UnitView& view, std::int64_t serial)
{
    // A buff that is missing from the battle's tables, or of a type other than these two, is shown
    // without an announcement.
    const BuffData* const buff = view.Unit().Battle.Tables.Skills.FindBuff(serial);
    if (buff && buff->Type == BUFF_TYPE::REMOVABLE_DEBUFF)
        scene.Effects().PlayAt("effects/curse", view.Position(), EffectSize(view));
    else if (buff && buff->Type == BUFF_TYPE::REMOVABLE_BUFF)
        scene.Effects().PlayAt("effects/boost", view.Position(), EffectSize(view));
}

void EndBuff(const BattleScene& scene, UnitView& view, std::int64_t serial)
{
    // The same buff can be on the unit more than once, but its copies share one persistent effect.
    // The effect stays until no copy is left that isn't dissolving.
    const auto isAnother = [serial](const KSWLBuff* buff) { return buff->Data.Serial == serial && !buff->Dissolve(); };
    if (std::ranges::none_of(view.Unit().Buffs.List(), isAnother))
        StopPersistentEffect(view, NameOfBuffEffect(serial));
    // Stop before FINAL_DO, so that the stop can't cut off what the end of the buff starts.
    scene.Effects().StopPlayEffectAgent(serial, &view);
    scene.Effects().CheckPlayEffectAgent(serial, Launch::FINAL_DO, &view);
}

void ShowHit(const BattleScene& scene, const UnitView& victim, const BattleEvent& event)
{
    const UnitView* const attacker = scene.ViewOf(event.Other);
    const bool isCritical = event.Value != 0;
    // Read from the attacker's state at the time the event is shown, so the event has to be
    // handled while that state lasts.
    const bool isSpecial = event.Other && event.Other->State() == StateID::PERFORM_ATTACK_N2F;
    // Towards the camera, or the bodies would hide it.
    const Vec3 body = victim.GetModelHitPoint();
    // Three radii from the hit point: a victim of radius 0.5 gets the effect 1.5 units nearer to
    // the camera.
    const Vec3 point = body + Normalized(scene.battleCamera().Object().WorldPosition() - body) * victim.Radius() * 3.0f;
    const float size = EffectSize(victim);
    // An attacker without a view counts as Element::Blow. On the crowded field a critical hit has
    // the size 0.45 * 1.6 = 0.72 and a plain one 0.45 * 1.2 = 0.54.
    scene.Effects().PlayAt(Cast::HitEffect(attacker ? attacker->AttackElement() : Element::Blow), point,
                           size * (isCritical || isSpecial ? 1.6f : 1.2f));
    if (isCritical)
        scene.Effects().PlayAt("effects/critical", point, size);
    // With many units fighting at once, the screen would shake constantly.
    if (victim.TakesTurns())
        scene.CameraMgr().Shake(isCritical ? 1 : isSpecial ? 0.6f : 0.25f);
}

void ShowCast(const BattleScene& scene, const UnitView& caster, const BattleEvent& event)
{
    const KSWardlineAI& unit = caster.Unit();
    const SkillData* const skill = unit.Battle.Tables.Skills.FindSkill(event.Serial);
    if (!skill)
        return;
    // Null if the unit doesn't have the skill itself; only the last branch needs it, and checks.
    const KSUnitSkill* const own = unit.Skills.GetSkill(*skill);
    // The order matters: an area skill that fires a projectile shows only the muzzle effect here.
    if (skill->Projectile) {
        scene.Effects().PlayAt(Cast::MuzzleEffect(caster.AttackElement()), caster.GetModelProjectPoint(),
                               EffectSize(caster));
    } else if (skill->ScopeType == SKILL_SCOPE::AREA) {
        scene.Effects().PlayAt(Cast::AreaEffect(caster.AttackElement()), ToVec3(event.Position),
                               0.7f * EffectSize(caster));
    } else if (skill->Trigger == SKILL_TRIGGER::TRIGGER_ACTION && skill->ScopeType == SKILL_SCOPE::SPECIFIC_TARGET &&
               own && own->Scope.Pos == unit.Battle.Field.Range(unit.EnemySide()) &&
               !scene.Effects().HasAgents(event.Serial))
    { // It hits the whole other team and has no effect of its own.
        scene.Effects().PlayAt(Cast::AreaEffect(caster.AttackElement()), ToVec3(own->Scope.Pos), 1.5f);
    }
}

void ShowUnitEvent(const BattleScene& scene, UnitView& view, const BattleEvent& event)
{
    using enum BattleEvent::Kind;
    KSBattleEffect& effects = scene.Effects();
    switch (event.Type) {
    case Hit:
        return ShowHit(scene, view, event);
    case Healed:
        // A heal that restored nothing stays invisible.
        if (event.Value > 0)
            effects.PlayAt("effects/heal", view.Position(), EffectSize(view));
        return;
    case ShieldAbsorbed:
        effects.PlayAt("effects/shield", view.Position(), EffectSize(view));
        return;
    case UnitDied:
        if (event.Unit->IsGoal())
            scene.CameraMgr().Shake(1.3f);
        return;
    case CommandTaken:
        if (event.Value == static_cast<int>(SKILL_TRIGGER::TRIGGER_ACTION))
            effects.PlayAt("effects/charge", view.Position());
        return;
    case ActionHit:
        // Values 1 to 3 become DO_LOGIC1 to DO_LOGIC3, so 2 gives DO_LOGIC1 + 1 = DO_LOGIC2. This
        // needs the three enumerators to stay consecutive. Other values launch nothing.
        if (event.Value >= 1 && event.Value <= 3) {
            const auto hit = static_cast<Launch>(static_cast<int>(Launch::DO_LOGIC1) + event.Value - 1);
            KSIPlayEffectAgent::PlayAll(view.Model(), hit, &view);
        }
        return;
    case SkillCast:
        return ShowCast(scene, view, event);
    case PlayEffect:
        // A nonzero value asks for an effect that lasts until a StopEffect event whose path ends
        // in the same name; zero plays it once.
        if (event.Value != 0)
            StartPersistentEffect(scene, view, LoadAsset<Template>(event.Name), NameOfStateEffect(event.Name));
        else
            effects.PlayAt(event.Name, view.Position());
        return;
    case StopEffect:
        return StopPersistentEffect(view, NameOfStateEffect(event.Name));
    case ForcedMove:
        // Only the viewing side's units switch this effect: a nonzero value turns it on at the
        // event's position, zero turns it off.
        if (view.IsOfViewingSide() && event.Value != 0)
            effects.EnableBossRushEffect(ToVec3(event.Position));
        else if (view.IsOfViewingSide())
            effects.DisableBossRushEffect();
        return;
    case BuffStarted:
        AnnounceBuff(scene, view, event.Serial);
        return StartBuff(scene, view, event.Serial);
    case BuffReset:
    case BuffAccumulated:
        // A reset or another stack is announced like a new buff, but the persistent effect is left
        // running, and the agents get their own launch type instead of FIRST_DO.
        AnnounceBuff(scene, view, event.Serial);
        return effects.CheckPlayEffectAgent(
            event.Serial, event.Type == BuffReset ? Launch::BUFF_RESET : Launch::BUFF_ACCUMULATE, &view);
    case BuffEnded:
        return EndBuff(scene, view, event.Serial);
    default:
        return;
    }
}

} // namespace

void Show(const BattleScene& scene, const BattleEvent& event)
{
    UnitView* const view = scene.ViewOf(event.Unit);
    if (view)
        ShowUnitEvent(scene, *view, event);
    // Outside the check for a view, since a cast may come without a visible unit. The agents then
    // get a null view and have only the position to go by.
    if (event.Type == BattleEvent::Kind::SkillCast) {
        scene.Effects().CheckPlayEffectAgent(event.Serial, Launch::FIRST_DO, view, ToVec3(event.Position));
    } else if (event.Type == BattleEvent::Kind::ProjectileArrived && !event.Unit) { // that of a spell
        scene.Effects().PlayAt(Cast::AreaEffect(Element::Fire), ToVec3(event.Position));
        scene.CameraMgr().Shake();
    }
}

void ShowPersistentBuffs(const BattleScene& scene, UnitView& view)
{
    // Uses StartBuff() without AnnounceBuff(), so a new view gets the lasting effects but no burst
    // of curses and boosts for old buffs.
    for (const KSWLBuff* const buff : view.Unit().Buffs.List())
        StartBuff(scene, view, buff->Data.Serial);
}

void StopPersistentBuffs(const BattleScene& scene, UnitView& view)
{
    // Stops only what the agents started. The named effects are children of the view's effect
    // point, and FINAL_DO isn't launched because the buffs themselves go on.
    for (const KSWLBuff* const buff : view.Unit().Buffs.List())
        scene.Effects().StopPlayEffectAgent(buff->Data.Serial, &view);
}

} // namespace CombatEffects
