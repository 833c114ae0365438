/*
 * Builds the conditions that decide whether a skill fires. CreateUnitTriggerCond picks a factory
 * by trigger from a table, and CreateCardTriggerCond picks one by the code in column 1. The
 * factories read the columns once and capture the values in a callable, so a battle doesn't parse
 * them again. What changes between checks is kept in the TriggerState that is passed in. Chance
 * rolls use the battle's random numbers, so reordering the tests changes later draws too.
 */
#include "simulation/units/skills/trigger_condition.h"

#include "base/format.h"
#include "simulation/units/scopes/unit_search.h"
#include "simulation/units/skills/columns.h"
#include "simulation/units/skills/comparison.h"

namespace {

using Condition = KSSkillTriggerCond;

bool AlwaysFires(KSSkill&, TriggerState&) { return true; }

Condition Always(Columns&) { return {AlwaysFires}; }
// The empty condition, which factories below also return when the columns give no valid one.
Condition Never(Columns&) { return {}; }

FInt32 CooldownOf(const Columns& columns) { return FInt32(columns.Row<CoreObjects::Skill>().CD()); }
int OptionalInt(Columns& columns, int column) { return columns.Text(column).empty() ? 0 : columns.Int(column); }

// Counts the living units of a player in a list that are accepted.
template <class Accept> int CountUnits(const UnitList& units, WLBattlePlayerID player, const Accept& accept)
{
    // The lists passed in are chosen by side, so the player is compared here as well.
    return static_cast<int>(std::ranges::count_if(units, [&](const KSWardlineAI* unit) {
        return unit->PlayerID == player && !unit->IsDeadOrWillDestroy() && accept(*unit);
    }));
}

// The final test of a move or kill condition: a chance roll, and optionally a unit in range.
class LaunchTest
{
public:
    // Column 3 switches the range test on, 4 is the range and 5 the side to search. Column 2 is
    // left to the condition that owns this test.
    explicit LaunchTest(const Columns& columns)
        : m_Chance(columns.Row<CoreObjects::Skill>().TiggerProb()), m_NeedsRange(columns.IntOrZero(3) != 0),
          m_Range(columns.RealOrZero(4)), m_Side(columns.Side(5))
    {
    }

    // Stored remembers a launch that won its roll but found nobody in range. The callers then skip
    // their timing or count test and try again at the next check, though the chance is rolled anew
    // each time. A lost roll returns early and leaves Stored as it was.
    bool Passes(KSSkill& skill, TriggerState& state) const
    {
        if (!skill.Battle.NextProb(m_Chance))
            return false;
        if (!m_NeedsRange)
            return true;
        // The opponent is drawn only if the own player has nobody there.
        state.Stored =
            m_Side == TARGET_SIDE_TYPE::LOCAL_AND_RANDOM_OPP
                ? !IsAnyInRange(skill, TARGET_SIDE_TYPE::LOCAL) && !IsAnyInRange(skill, TARGET_SIDE_TYPE::RANDOM_OPP)
                : !IsAnyInRange(skill, m_Side);
        return !state.Stored;
    }

private:
    // The range is measured from the owner, so the skill must have one. Flying units count only if
    // the skill's AirFire is 1; ground units and the core count regardless.
    bool IsAnyInRange(KSSkill& skill, TARGET_SIDE_TYPE side) const
    {
        using namespace KSGlobalEnum;
        const KSWLAIManager& units = skill.Battle.Units;
        const auto inRange = [&](const auto& unit) { return CheckTargetInRange(unit, skill.OwnAI->Position, m_Range); };
        return std::ranges::any_of(
            ChoosePlayers(skill.Battle, skill.PlayerID, side, skill.Battle.Random), [&](WLBattlePlayerID player) {
                const auto has = [&](const UnitList& list) { return CountUnits(list, player, inRange) > 0; };
                return (skill.Data.HitsFlying() && has(units.OfMoveType(player.Side, UNIT_MOVE_TYPE::FLY))) ||
                       has(units.OfMoveType(player.Side, UNIT_MOVE_TYPE::GROUND)) ||
                       has(units.OfType(player.Side, UNIT_TYPE::CORE));
            });
    }

    int m_Chance;
    bool m_NeedsRange;
    FInt32 m_Range;
    TARGET_SIDE_TYPE m_Side;
};

// An empty column 2 gives 0 as the second value, where most other conditions with such a value
// pass the CD.
Condition KSActionSkillPassiveCond(Columns& columns) { return {AlwaysFires, OptionalInt(columns, 2)}; }

Condition KSActionSkillCond(Columns& columns)
{
    // With a CD of 5 and 2 in column 2 the values are 5 and 3; with an empty column both are 5.
    return {AlwaysFires, CooldownOf(columns), CooldownOf(columns) - OptionalInt(columns, 2)};
}

Condition KSMoveSkillCond(Columns& columns)
{
    return {[time = columns.RealOrZero(2), launch = LaunchTest(columns)](KSSkill& skill, TriggerState& state) {
        const KSWardlineAI& owner = *skill.OwnAI;
        // The launch test stands last, so no chance is rolled before the move is long enough. With
        // a time of 2, a MoveTime of 1.5 rolls nothing. A stored launch skips the time but still
        // needs the unit to be in SEARCH_MOVE.
        return owner.State() == StateID::SEARCH_MOVE && (state.Stored || owner.MoveTime >= time) &&
               launch.Passes(skill, state);
    }};
}

Condition KSKillSkillCond(Columns& columns)
{
    return {[every = columns.IntOrZero(2), launch = LaunchTest(columns)](KSSkill& skill, TriggerState& state) {
        const int kills = skill.OwnAI->TotalKillCount;
        // With `every` at 3 this holds at 3, 6 and 9 kills. Testing `every` first avoids a
        // division by zero, and testing `kills` keeps 0 from counting as a multiple. A stored
        // launch can still go off at 4 kills.
        return (state.Stored || (every > 0 && kills > 0 && kills % every == 0)) && launch.Passes(skill, state);
    }};
}

Condition KSKilledSkillCond(Columns& columns)
{
    const bool onlyRiding = columns.Int(2) == 1;
    const int chance = columns.Row<CoreObjects::Skill>().TiggerProb();
    return {[=](KSSkill& skill, TriggerState&) {
        // The chance is rolled only once the riding test has passed, so a unit that fails it uses
        // up no random number.
        return (!onlyRiding || skill.OwnAI->IsPassenger) && skill.Battle.NextProb(chance);
    }};
}

Condition KSAreaCheckSkillCond(Columns& columns)
{
    enum Counted
    {
        WithBuff = 0,
        Ground = 1,
        Flying = 2 // any other value: all units
    };
    const FInt32 radius = columns.Real(2);
    const TARGET_SIDE_TYPE side = columns.Side(3);
    const int counted = columns.Int(4);
    // The layout depends on column 4: with 0, column 5 is the buff and 6 the threshold; otherwise
    // column 5 is already the threshold. The filter is in column 7 either way.
    const int buff = counted == WithBuff ? columns.Int(5) : 0;
    const int threshold = columns.Int(counted == WithBuff ? 6 : 5); // below 0: there must be nobody
    // The callable captures just the pointer, so the filter must outlive the condition.
    const KSScopeExcluded* const excluded = columns.Excluded(columns.Text(7));

    return {[=](KSSkill& skill, TriggerState&) {
        using KSGlobalEnum::UNIT_MOVE_TYPE;
        const auto counts = [&](const KSWardlineAI& unit) {
            // The centre is the skill's TargetPos, not its owner's position, so the caller must
            // set it before the check. This also lets card skills use the condition.
            return CheckTargetInRange(unit, skill.TargetPos, radius) && !IsExcluded(excluded, unit) &&
                   (counted != WithBuff || unit.Buffs.HasBuff(buff));
        };
        // The count is a sum over all chosen players, not a test of each.
        int count = 0;
        for (const WLBattlePlayerID player : ChoosePlayers(skill.Battle, skill.PlayerID, side, skill.Battle.Random)) {
            if (counted != Flying)
                count += CountUnits(skill.Battle.Units.OfMoveType(player.Side, UNIT_MOVE_TYPE::GROUND), player, counts);
            if (counted != Ground)
                count += CountUnits(skill.Battle.Units.OfMoveType(player.Side, UNIT_MOVE_TYPE::FLY), player, counts);
        }
        // A threshold of -1 holds only for a count of 0, a threshold of 0 holds for any count, and
        // 3 needs at least three units.
        return threshold < 0 ? count == 0 : count >= threshold;
    }};
}

Condition KSSelfHPSkillCond(Columns& columns)
{
    if (!columns.Require(2, 4, "[KSSelfHPSkillCond::Initial] trigger condition {0} not found"))
        return {};
    const int code = columns.Int(2);
    const int config = columns.Int(3); // 0: in hit points, 1: in percent
    const int value = columns.Int(4);
    // An unknown comparison code ends in the empty condition, so Compare only gets codes that
    // passed this test.
    if (!IsComparison(code))
        return {};
    const auto check = [=](KSSkill& skill, TriggerState&) {
        const KSAttribute<int>& hp = skill.OwnAI->HP;
        // The cast to float comes before the multiplication, which avoids integer overflow and
        // truncation. The result is rounded: 50 of 120 is 41.67 and counts as 42 percent, and 1 of
        // 300 counts as 0.
        const int percent = RoundToInt(static_cast<float>(hp.Current) * 100 / static_cast<float>(hp.Maxmal));
        return Compare(config == 0 ? hp.Current : config == 1 ? percent : 0, code, value);
    };
    return {check, CooldownOf(columns), CooldownOf(columns)};
}

// Which buffs trigger a skill that reacts to them.
std::function<bool(const BuffData&)> ParseBuffTest(Columns& columns)
{
    enum EConfig
    {
        BuffClass,
        BuffID,
        AllBuff,
        AllDebuff
    };
    // Column 4 is read both as a serial and as text, because the config decides which one matters:
    // BuffClass compares the text and BuffID the serial. The last two configs ignore it, and a
    // config outside the four matches no buff.
    return [config = columns.Int(3), value = columns.Serial(4), text = columns.Text(4)](const BuffData& buff) {
        return (config == BuffClass && buff.Class == text) || (config == BuffID && buff.Serial == value) ||
               (config == AllBuff && buff.IsBuff()) || (config == AllDebuff && buff.IsDebuff());
    };
}

// Serves both the attacking and the attacked side, which differ only in the message for a missing
// column.
Condition ResultCond(Columns& columns, std::string_view missingColumn)
{
    enum ETrigger
    {
        Critical,
        BindBuff,
        OwnBuff
    };
    constexpr int CDZeroN = 10; // casts between two counts without a cooldown: such skills can trigger each other

    if (!columns.Require(2, 2, missingColumn))
        return {};
    const int trigger = columns.Int(2);
    // A critical hit needs no further columns; the buff triggers also need 3 and 4 to describe the
    // buff.
    if (trigger != Critical && !columns.Require(3, 4, missingColumn))
        return {};
    // For Critical this is an empty function, and calling one would throw; the check below calls
    // it only on the branch for the other triggers.
    const auto buffTest = trigger == Critical ? nullptr : ParseBuffTest(columns);
    const FInt32 cooldown = CooldownOf(columns);

    const auto check = [=](KSSkill&, TriggerState& state) {
        const AttackResult& result = state.Result;
        // A trigger outside the enum gives null here and so never matches.
        const BuffData* const buff = trigger == BindBuff  ? result.BindBuff
                                     : trigger == OwnBuff ? result.OwnBuff
                                                          : nullptr;
        const bool matches = trigger == Critical ? result.IsCritical : buff && buffTest(*buff);
        // The limit applies only to a CD of 0: the skill still fires with Times at 9, but not at
        // 10.
        if (!matches || (cooldown == 0 && state.Times >= CDZeroN))
            return false;
        // The verdict is already taken, so whatever Reset changes in the state that `result`
        // refers to can't affect it.
        state.Reset();
        return true;
    };
    return {check, cooldown, cooldown};
}

Condition KSAttackResultSkillCond(Columns& columns)
{
    return ResultCond(columns, "[KSAttackTriggerSkillCond::Initial] trigger condition {0} not found");
}

Condition KSUnderAttackResultSkillCond(Columns& columns)
{
    return ResultCond(columns, "[KSUnderAttackResultSkillCond::Initial] trigger condition {0} not found");
}

// A trigger needs an entry here, or CreateUnitTriggerCond reports a fault. TRIGGER_FIELD is listed
// with Never, so its rows get the empty condition without one.
constexpr std::pair<SKILL_TRIGGER, Condition (*)(Columns&)> TriggerKinds[] = {
    {SKILL_TRIGGER::TRIGGER_CD, KSActionSkillPassiveCond},
    {SKILL_TRIGGER::TRIGGER_MOVE, KSMoveSkillCond},
    {SKILL_TRIGGER::TRIGGER_KILLED, KSKilledSkillCond},
    {SKILL_TRIGGER::TRIGGER_FIELD, Never},
    {SKILL_TRIGGER::TRIGGER_AREA_CHECK, KSAreaCheckSkillCond},
    {SKILL_TRIGGER::TRIGGER_KILL, KSKillSkillCond},
    {SKILL_TRIGGER::TRIGGER_ATTACK, Always},
    {SKILL_TRIGGER::TRIGGER_PARTNER_DEATH, Always},
    {SKILL_TRIGGER::TRIGGER_LINK_AI_DEATH, Always},
    {SKILL_TRIGGER::TRIGGER_UNLOAD_RIDE, Always},
    {SKILL_TRIGGER::TRIGGER_CANCEL_LINK_AI, Always},
    {SKILL_TRIGGER::TRIGGER_CAPTURE, Always},
    {SKILL_TRIGGER::TRIGGER_ACTION, KSActionSkillCond},
    {SKILL_TRIGGER::TRIGGER_NONE, Always},
    {SKILL_TRIGGER::TRIGGER_SELF_HP, KSSelfHPSkillCond},
    {SKILL_TRIGGER::TRIGGER_ATTACK_RESULT, KSAttackResultSkillCond},
    {SKILL_TRIGGER::TRIGGER_UNDERATTACK_RESULT, KSUnderAttackResultSkillCond},
};

} // namespace

KSSkillTriggerCond KSCDSkillCond(Columns& columns)
{
    return {[firstDelay = columns.RealOrZero(2), cooldown = CooldownOf(columns),
             launch = LaunchTest(columns)](KSSkill& skill, TriggerState& state) {
        constexpr FInt32 OnlyOnce = 3600;
        // The removal waits for the check after the last firing, so the skill is still in the
        // table while that cast runs.
        if (state.CanRemoveNextTime) {
            skill.OwnAI->Skills.RemoveSkill(&skill.Data);
            return false;
        }
        // The countdown stands still while a launch is stored, so the next cooldown only runs once
        // the skill has fired.
        if (!state.Stored) {
            // Each check takes off one frame, so this must be called once a frame. The first
            // countdown starts from column 2, the later ones from the CD. Adding the cooldown
            // instead of assigning it keeps the overshoot: -0.01 with a CD of 5 leaves 4.99.
            state.TimeLeft = state.TimeLeft.value_or(firstDelay) - KSGlobalDefine::GAME_FRAME_FIXED_SECONDS;
            if (*state.TimeLeft > 0)
                return false;
            *state.TimeLeft += cooldown;
        }
        // If the roll fails, nothing is stored, and the skill waits a whole cooldown for its next
        // chance.
        const bool fires = launch.Passes(skill, state);
        // A cooldown of 3600 or more makes this firing the last, while 3599 still repeats.
        state.CanRemoveNextTime = fires && cooldown >= OnlyOnce;
        return fires;
    }};
}

KSSkillTriggerCond CreateUnitTriggerCond(SKILL_TRIGGER trigger, Columns& columns)
{
    if (const auto make = FindKind(TriggerKinds, static_cast<int>(trigger)))
        return make(columns);
    columns.Fault(Format("KSUnitSkill SkillData[{0}] TiggerCond1[{1}] Miss...",
                         columns.Row<CoreObjects::Skill>().SerialNumber(), columns.Text(1)));
    return {};
}

KSSkillTriggerCond CreateCardTriggerCond(Columns& columns)
{
    using CoreObjects::SKILL_TYPE;
    enum Code
    {
        Direct,
        AreaCheck,
        SelfDevilHP
    };

    // Rows of other types use these columns in their own ways; a card can still cast one directly.
    const auto& row = columns.Row<CoreObjects::Skill>();
    // For these rows any column 1 but 0 gives the empty condition, without the fault that a card
    // row gets below.
    if (row.SkillType() != static_cast<int>(SKILL_TYPE::CARD))
        return columns.TryInt(1) == Direct ? Always(columns) : Never(columns);

    const int code = columns.Int(1);
    if (code == Direct)
        return Always(columns);
    if (code == AreaCheck)
        return KSAreaCheckSkillCond(columns);
    // Both messages end in the empty condition; SelfDevilHP only has its own wording.
    columns.Fault(Format(code == SelfDevilHP
                             ? "KSCardSkill SkillData[{0}] TiggerCond1[{1}] SELF_DEVIL_HP not Implement..."
                             : "KSCardSkill SkillData[{0}] TiggerCond1[{1}] Miss...",
                         row.SerialNumber(), code));
    return {};
}
