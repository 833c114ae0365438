/*
 * Translates a position type into a parent or a place for an effect. The two public functions
 * share the work: for a FOLLOW_ type GetEffectParent() supplies the moving point and
 * SetEffectTransform() does nothing, while for the others there is no parent and the place is set
 * once. Units and projectiles each have a PlaceFor() that resolves the type, and an empty result
 * leaves the effect where it is. Several tests compare ranges of POSITION_TYPE, so the order of
 * its enumerators matters here.
 */
#include "battle/effects/effect_placement.h"

#include "battle/scene/battle_scene.h"
#include "battle/scene/projectile_view.h"
#include "battle/scene/view_space.h"
#include "kit/tools/scene_tools.h"
#include "simulation/battle_simulation.h"

namespace EffectPlacement {

namespace {

using Type = KSIPlayEffectAgent::POSITION_TYPE;

// The point of a model that the type names; empty for other types.
std::string_view PointName(Type type)
{
    using enum KSIPlayEffectAgent::POSITION_TYPE;
    // The AT_, AT_TARGET_ and FOLLOW_ forms of a point share its name; whose point it is gets
    // decided by the callers.
    switch (type) {
    case AT_HIT_POSITION:
    case AT_TARGET_HIT_POSITION:
    case FOLLOW_HIT_POSITION:
        return UnitModel::HitPoint;
    case AT_PROJECT_POSITION:
    case AT_TARGET_PROJECT_POSITION:
    case FOLLOW_PROJECT_POSITION:
        return UnitModel::ProjectPoint;
    case AT_HEAD_POSITION:
    case FOLLOW_HEAD_POSITION:
        return UnitModel::HeadPoint;
    case AT_SUMMON_POSITION_1:
    case AT_TARGET_SUMMON_POSITION_1:
    case FOLLOW_SUMMON_POSITION_1:
        return "SummonPoint";
    case AT_SUMMON_POSITION_2:
    case AT_TARGET_SUMMON_POSITION_2:
    case FOLLOW_SUMMON_POSITION_2:
        return "SummonPoint2";
    case AT_SUMMON_POSITION_3:
    case AT_TARGET_SUMMON_POSITION_3:
    case FOLLOW_SUMMON_POSITION_3:
        return "SummonPoint3";
    default:
        return {};
    }
}

bool Follows(Type type)
{
    return type == Type::FOLLOW_AI_TRANSFORM || type == Type::FOLLOW_HIT_POSITION ||
           type == Type::FOLLOW_PROJECT_POSITION || type == Type::FOLLOW_HEAD_POSITION ||
           (type >= Type::FOLLOW_SUMMON_POSITION_1 && type <= Type::FOLLOW_SUMMON_POSITION_3);
}

bool IsAtTarget(Type type)
{
    // Both ranges rely on the target types being neighbours in the enum. AT_SKILL_TARGET_POSITION
    // lies outside them, as it is a given position and not a unit's.
    return (type >= Type::AT_TARGET_POSITION && type <= Type::AT_TARGET_PROJECT_POSITION) ||
           (type >= Type::AT_TARGET_SUMMON_POSITION_1 && type <= Type::AT_TARGET_SUMMON_POSITION_3);
}

std::optional<Vec3> PointOfUnit(const UnitView* unit, Type type)
{
    // A target may be missing or have no view; the empty result passes through to
    // SetEffectTransform().
    if (!unit)
        return std::nullopt;
    // AT_TARGET_POSITION has no named point and means the unit's own position.
    return type == Type::AT_TARGET_POSITION ? unit->Position() : unit->Point(PointName(type)).WorldPosition();
}

std::optional<Vec3> RangeAnchor(const UnitView* owner, Type type)
{
    if (!owner)
        return std::nullopt;
    const KSWardlineAI& unit = owner->Unit();
    // Ally and enemy are seen from the owner, so the same type gives opposite ends for units of
    // the two sides.
    return ToVec3(unit.Battle.Field.Range(type == Type::AT_ALLY_RANGE_POSITION ? unit.Side() : unit.EnemySide()));
}

std::optional<Vec3> PlaceFor(const UnitView& view, Type type)
{
    const KSWardlineAI& unit = view.Unit();
    // The two range types are the last enumerators, so this covers just them. A type added after
    // them would be taken for a range too.
    if (type >= Type::AT_ALLY_RANGE_POSITION)
        return RangeAnchor(&view, type);
    if (type == Type::AT_FUSION_CORE_CENTER) {
        const FieldData& field = unit.Battle.Field;
        const int player = unit.PlayerID.Index();
        // The midpoint between the player's two towers: x of 2 and 6 gives 4.
        return ToVec3(field.FusionLeftTowerPos[player] + field.FusionRightTowerPos[player]) / 2.0f;
    }
    if (!IsAtTarget(type))
        return PointOfUnit(&view, type);
    const BattleScene& scene = *view.Object().GetInParents<BattleScene>();
    // HiTarget() takes precedence, and Target() counts only without it.
    return PointOfUnit(scene.ViewOf(unit.HiTarget() ? unit.HiTarget() : unit.Target()), type);
}

std::optional<Vec3> PlaceFor(const ProjectileView& projectile, Type type)
{
    // A projectile has no side of its own here; its owner decides, and without an owner there is
    // no place.
    if (type >= Type::AT_ALLY_RANGE_POSITION)
        return RangeAnchor(projectile.Owner().Get(), type);
    if (type == Type::AT_FUSION_CORE_CENTER)
        return std::nullopt;
    // Aimed at a spot instead of a unit. This must come before the test below, which would find no
    // unit and give no place.
    if (type == Type::AT_TARGET_POSITION && !projectile.Target())
        return projectile.TargetPoint();
    if (IsAtTarget(type))
        return PointOfUnit(projectile.Target().Get(), type);
    // Hit and head mean the projectile where it is now. The remaining types, its project and
    // summon points, mean where it was launched.
    const bool isOnBody = type == Type::AT_HIT_POSITION || type == Type::AT_HEAD_POSITION;
    return isOnBody ? projectile.Object().WorldPosition() : projectile.StartPosition();
}

} // namespace

SceneObject* GetEffectParent(Type type, Component* acting)
{
    if (!acting || !Follows(type))
        return nullptr;
    if (const auto* const unit = dynamic_cast<UnitView*>(acting))
        return type == Type::FOLLOW_AI_TRANSFORM ? &unit->Model() : &unit->Point(PointName(type));
    // Works for any component, while the named points below are looked up only on projectiles.
    if (type == Type::FOLLOW_AI_TRANSFORM)
        return &acting->Object();
    if (!dynamic_cast<ProjectileView*>(acting))
        return nullptr;
    // The minimum turns FOLLOW_SUMMON_POSITION_2 and 3 into 1, so all three look for
    // "SummonPoint". The other FOLLOW_ types come earlier in the enum and stay unchanged.
    SceneObject* const point = KSCoreTools::GetChildByEquals(
        acting->Object(), PointName(std::min(type, Type::FOLLOW_SUMMON_POSITION_1))); // It has one summon point.
    // A projectile without that child is followed itself.
    return point ? point : &acting->Object();
}

void SetEffectTransform(SceneObject& effect, Type type, Component* acting, Vec3 position)
{
    // Comes before the test for an acting object, because the position is given and needs none.
    if (type == Type::AT_SKILL_TARGET_POSITION)
        return effect.Position(position);
    // A followed effect is placed by its parent; a world position set here would pull it off that
    // point.
    if (!acting || Follows(type))
        return;

    std::optional<Vec3> place;
    // Covers the types that need only the acting object's transform, so they work for any
    // component. FOLLOW_AI_TRANSFORM is in this range too but has returned above.
    if (type <= Type::AT_AI_POSITION_XY) {
        place = acting->Object().WorldPosition();
        // Only AT_AI_TRANSFORM also takes over the rotation. The XY type keeps the effect's own z,
        // so its depth stays as authored.
        if (type == Type::AT_AI_TRANSFORM)
            effect.Rotation(acting->Object().WorldRotation());
        else if (type == Type::AT_AI_POSITION_XY)
            place->z = effect.Position().z;
    } else if (const auto* const unit = dynamic_cast<UnitView*>(acting)) {
        place = PlaceFor(*unit, type);
    } else if (const auto* const projectile = dynamic_cast<ProjectileView*>(acting)) {
        place = PlaceFor(*projectile, type);
    }
    if (place)
        effect.Position(*place);
}

} // namespace EffectPlacement
