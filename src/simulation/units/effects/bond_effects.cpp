// Effects that bind units to each other: summoning, riding and linking.
#include "simulation/units/effects/effect_kinds.h"

#include <algorithm>

namespace {

// Read straight from a data column, so the numbers must not change. Summoning works with
// POS_ORIGIN and POS_TARGET_POS only; with the other values it creates nothing.
enum class SUMMON_POS_TYPE
{
    POS_ORIGIN = 0,
    POS_BOSS = 1,
    POS_SYMMETRY_AXIS = 2,
    POS_TARGET_POS = 3,
    POS_NONE = 4,
    POS_SCOPE_ORIGIN = 5
};

enum SummonHP
{
    Independent = 0, // full health, and it doesn't occupy its summon point
    SameShare = 1,
    SameHP = 2 // any other value: full health
};

// Rewrites the health of a new unit from its owner's. With SameShare, an owner at 300 of 1200
// gives 0.25, so a unit with a maximum of 800 starts at 200. SameHP replaces the maximum as well.
void InheritHP(KSWardlineAI& summoned, const KSWardlineAI& owner, int rule)
{
    KSAttribute<int>& hp = summoned.HP;
    if (rule == SameHP) {
        hp.Maxmal = owner.HP.Maxmal;
        hp.Current = owner.HP.Current;
    } else if (rule == SameShare) {
        // Divided as floats, since an integer division would give 0 for every wounded owner.
        const float share = static_cast<float>(owner.HP.Current) / static_cast<float>(owner.HP.Maxmal);
        hp.Current = TruncateToInt(share * static_cast<float>(hp.Maxmal));
    }
    // With 0 HP, inherited from a dying owner, it could neither be attacked nor die.
    hp.Current = std::max(std::min(hp.Current, hp.Maxmal), 1);
    // Must follow the last change to the hit points, so that the prediction restarts from the
    // final value.
    summoned.ResetPredictHp();
}

// "" and "1" are the first summon point.
std::optional<int> ParseSummonPoint(Columns& columns, int column)
{
    // The column counts from 1 and the code from 0: "2" gives index 1. A number outside the range
    // gives no point, and then the summon effect does nothing.
    const int number = columns.Text(column).empty() ? 1 : columns.IntOrZero(column);
    return number >= 1 && number <= UnitBonds::SummonPoints ? std::optional(number - 1) : std::nullopt;
}

void CreateSkills(KSWardlineAI& unit, const std::vector<const SkillData*>& skills)
{
    for (const SkillData* const skill : skills)
        unit.Skills.CreateSkill(skill);
}

std::optional<FVector3> UnloadPosition(const KSSkill& skill, SUMMON_POS_TYPE type)
{
    // Without an owner, the scope's position stands in for the origin. The symmetry axis mirrors x
    // only, so (3, 0, 5) becomes (-3, 0, 5). POS_NONE yields no position at all, while an unknown
    // number acts like POS_SCOPE_ORIGIN.
    const KSWardlineAI* const owner = skill.OwnAI;
    const FVector3 origin = owner ? owner->SummonPoint(0).value_or(owner->Position) : skill.Scope.Pos;
    switch (type) {
    case SUMMON_POS_TYPE::POS_ORIGIN:
        return origin;
    case SUMMON_POS_TYPE::POS_BOSS:
        return skill.Battle.Field.DevilStartPos[skill.PlayerID.Index()];
    case SUMMON_POS_TYPE::POS_SYMMETRY_AXIS:
        return FVector3{-origin.x, origin.y, origin.z};
    case SUMMON_POS_TYPE::POS_TARGET_POS:
        return skill.TargetPos;
    case SUMMON_POS_TYPE::POS_NONE:
        return {};
    default:
        return skill.Scope.Pos;
    }
}

} // namespace

KSEffect KSSummonEffect(Columns& columns)
{
    const auto& row = columns.Row<CoreObjects::Effect>();
    const int unitID = columns.Int(1);
    const int chance = columns.Int(2);
    const std::optional<int> point = ParseSummonPoint(columns, 3);
    const auto posType = static_cast<SUMMON_POS_TYPE>(columns.Byte(4));
    const int hpRule = columns.Byte(5);
    const FInt32 firstLevel(row.LevelValue1());
    const FInt32 lastLevel(row.LevelValue2());

    KSEffect effect;
    effect.SummonedUnit = unitID;
    effect.DoEffect = [=](KSSkill& skill, UnitSpan) {
        KSWardlineAI* const owner = skill.OwnAI;
        // The chance is tested first, so the roll is made even if the owner or the point is
        // missing. Another order would change how many rolls the battle makes.
        if (!skill.Battle.NextProb(chance) || !owner || !point)
            return;
        // The unit whose summon point is used. It may be null: the owner may have no target, and
        // the remaining position types have no host.
        const KSWardlineAI* const host = posType == SUMMON_POS_TYPE::POS_ORIGIN       ? owner
                                         : posType == SUMMON_POS_TYPE::POS_TARGET_POS ? owner->Target()
                                                                                      : nullptr;
        const UnitData* const unit = skill.Battle.Tables.FindUnit(unitID);
        if (!unit || !host || !host->Bonds.IsEmptySummonPoint(*point) || !host->SummonPoint(*point))
            return;

        // Interpolates between the two levels and rounds to the nearest: from 2 to 5 at a ratio of
        // 0.5 is 3.5, plus a half is 4.
        const int level = (firstLevel + (lastLevel - firstLevel) * skill.LevelRatio + FInt32::Half).ToInt();
        KSWardlineAI& summoned =
            skill.Battle.CreateSummonUnit(skill.PlayerID, *unit, level, lastLevel.ToInt(), *host->SummonPoint(*point));
        // A unit can already be dead when its creation returns. An Independent one leaves here
        // too, so it also skips the march order below.
        if (hpRule == Independent || summoned.IsDeadOrWillDestroy())
            return;
        InheritHP(summoned, *owner, hpRule);
        // A devil summoned by a devil on the march heads for the same path end as its owner.
        if (unit->Race == KSGlobalEnum::CARD_RACE::DEVIL && owner->Data.Race == unit->Race &&
            owner->State() == StateID::MOVE)
            summoned.Walker.ForceMove(owner->Walker.PathEndPos());
        // Only a point of the owner is recorded as occupied. One on the owner's target is checked
        // above but not recorded here.
        if (host == owner)
            owner->Bonds.SetSummonPoint(*point, summoned);
    };
    return effect;
}

// Columns 1 to 3 name the vehicle's new skills and 4 to 6 those of each passenger.
KSEffect KSRideEffect(Columns& columns)
{
    KSEffect effect;
    effect.NeededScope = SKILL_SCOPE::RIDE;
    effect.DoEffect = [vehicleSkills = NamedSkills(columns, 1, 3),
                       passengerSkills = NamedSkills(columns, 4, 6)](KSSkill& skill, UnitSpan) {
        const KSSkillScope::Ride ride = skill.Scope.Boarding; // a copy: new skills may cast this one again
        const auto isFree = [](const KSWardlineAI* unit) { return !unit->IsDeadOrWillDestroy() && !unit->IsPassenger; };
        // All conditions are checked before anything changes, so boarding happens completely or
        // not at all. The passengers must fill the mount points exactly: two passengers can't
        // board a vehicle with three.
        if (!ride.Vehicle || !isFree(ride.Vehicle) || std::ssize(ride.Passengers) != ride.Vehicle->Data.MountPoints ||
            !std::ranges::all_of(ride.Passengers, isFree))
            return;

        // All are on board before any new skill can interfere.
        int mountPoint = 0;
        // Mount points are given out from 0 in the order of the scope's passenger list.
        for (KSWardlineAI* const passenger : ride.Passengers) {
            passenger->Bonds.Board(*ride.Vehicle, mountPoint++);
            if (ride.PassengerTakesDamage)
                ride.Vehicle->Bonds.SetSubstitute(passenger);
            if (ride.ShowsPassengerShield)
                ride.Vehicle->Bonds.SetFusionSPAI(passenger);
        }
        for (KSWardlineAI* const passenger : ride.Passengers)
            CreateSkills(*passenger, passengerSkills);
        CreateSkills(*ride.Vehicle, vehicleSkills);
    };
    return effect;
}

// Columns 1 to 3 name the skills for group A, 4 to 6 those for group B.
KSEffect KSLinkAIEffect(Columns& columns)
{
    KSEffect effect;
    effect.NeededScope = SKILL_SCOPE::TWO_GROUP;
    effect.DoEffect = [skillsA = NamedSkills(columns, 1, 3), skillsB = NamedSkills(columns, 4, 6)](KSSkill& skill,
                                                                                                   UnitSpan) {
        const auto link = [](const UnitList& group, const UnitList& partners, const auto& skills) {
            for (KSWardlineAI* const unit : group) {
                unit->Bonds.Link(partners);
                CreateSkills(*unit, skills);
            }
        };
        // Copies, because the skills created below may cast this one again and so change its
        // scope. The second call swaps the groups, so that each unit is given the other side as
        // its partners.
        const UnitList groupA = skill.Scope.GroupA;
        const UnitList groupB = skill.Scope.GroupB;
        link(groupA, groupB, skillsA);
        link(groupB, groupA, skillsB);
    };
    return effect;
}

KSEffect KSCancelLinkEffect(Columns& columns)
{
    // The position depends on the skill alone, so all targets of one cast are unloaded with the
    // same one.
    return OnEachTarget([type = static_cast<SUMMON_POS_TYPE>(columns.Byte(1))](KSSkill& skill, KSWardlineAI& target) {
        target.Bonds.UnloadLinkAI(UnloadPosition(skill, type));
    });
}
