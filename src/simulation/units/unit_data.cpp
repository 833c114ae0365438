/*
 * Compiles a row of the unit sheet, with its body and skills, into the UnitData that a battle
 * reads. Plain values come first, then the skills and the body, and last the state machine, which
 * needs the body's clips and the knowledge of whether the unit attacks. The machine is built from
 * named sets of logic rows, where a later set replaces the states it shares with an earlier one.
 * Bad data throws std::runtime_error here, before a unit can enter a battle with it.
 */
#include "simulation/units/unit_data.h"

#include "base/format.h"
#include "base/strings.h"
#include "coreobjects/records/battle/unit_bodies.h"
#include "datacenters/data_center.h"
#include "simulation/units/logic/logic_kinds.h"
#include "simulation/units/skills/skill_book.h"

#include <stdexcept>

namespace {

using CoreObjects::UnitBody;
using CoreObjects::UnitLogic;

// The message names both the text and its kind, such as "'JUMPP' is no state".
template <class T> T Parsed(std::optional<T> value, std::string_view text, std::string_view what)
{
    if (!value)
        throw std::runtime_error(Format("'{0}' is no {1}", text, what));
    return *value;
}

StateID ReadState(std::string_view name) { return Parsed(ParseStateID(name), name, "state"); }

// "name=length@mark,mark …"
UnitClip FindClip(std::string_view clips, const std::string& name)
{
    UnitClip clip{name, 0, {}};
    for (const std::string_view entry : Strings::Split(clips, ' ')) {
        // The "=" belongs to the comparison, so "run" does not match an entry "run2=1".
        if (!entry.starts_with(name + "="))
            continue;
        const std::vector<std::string_view> parts = Strings::Split(entry.substr(name.size() + 1), '@');
        clip.Length = FInt32::Parse(parts[0]);
        if (parts.size() > 1) {
            for (const std::string_view mark : Strings::Split(parts[1], ','))
                clip.Marks.push_back(FInt32::Parse(mark));
        }
    }
    return clip;
}

LogicData CompileLogic(const UnitLogic& row, const LogicKind& kind)
{
    LogicData logic;
    logic.Make = kind.Make;
    // Each state leads to itself by default, so callers can look up a redirect without asking
    // whether there is one.
    for (std::size_t state = 0; state < StateCount; ++state)
        logic.Redirect[state] = static_cast<StateID>(state);
    // Kept in a local because the views from Split() point into it.
    const std::string redirects = row.Redirect();
    for (const std::string_view redirect : Strings::Split(redirects, ' ')) {
        if (redirect.empty())
            continue;
        const std::vector<std::string_view> states = Strings::Split(redirect, '>');
        // "A>B" sends the logic to B wherever it would lead to A. An entry without ">" has the
        // same front and back, and so maps a state to itself.
        logic.Redirect[static_cast<std::size_t>(ReadState(states.front()))] = ReadState(states.back());
    }
    logic.FaceingToTarget = row.FaceingToTarget();
    if (!row.Event().empty())
        logic.Event = Parsed(ParseCondType(row.Event()), row.Event(), "event");
    if (!row.NextState().empty())
        logic.NextState = ReadState(row.NextState());
    logic.Match = row.Match();
    logic.Clip = row.Clip();
    logic.Effect = row.Effect();
    return logic;
}

// Builds the states of one unit. Call AddSet() for each set in order, then Check() once. m_Kinds
// runs parallel to the Logics of each state, index for index, because Check() needs facts about a
// logic's kind that LogicData does not keep.
class StateMachineCompiler
{
public:
    StateMachineCompiler(UnitData& unit, std::string clips) : m_Unit(unit), m_Clips(std::move(clips)) {}

    void AddSet(std::string_view set)
    {
        // Starts afresh for each set: the first row for a state discards what earlier sets gave
        // it, and further rows of the same set add to it. If one set gives a state two logics and
        // the next gives it one, one remains.
        std::array<bool, StateCount> isReplaced{};
        for (const UnitLogic* const row : SheetRows<UnitLogic>()) {
            try {
                if (row->Set() == set)
                    AddRow(*row, isReplaced);
            } catch (const std::exception& error) {
                // Adds the row's id, since the errors from below name only the faulty text.
                throw std::runtime_error(row->ID().CombinedID() + ": " + error.what());
            }
        }
        // Each row of the set marks its state, GLOBAL included, so no mark means that no row
        // matched, as with a misspelled set name.
        if (std::ranges::count(isReplaced, true) == 0)
            throw std::runtime_error(Format("no UnitLogic is of the set '{0}'", set));
    }

    // A machine that leads to a state that it lacks, or an attack that never hits, could stall a battle for ever.
    void Check(bool attacks) const
    {
        // The unit's own code enters these without any logic leading there: POP is the initial
        // state, Birth() and AdvanceBirth() use the next two, and lethal damage leads to DEATH.
        for (const StateID state : {StateID::POP, StateID::BIRTH, StateID::SEARCH_MOVE, StateID::DEATH})
            Require(state);
        for (std::size_t index = 0; index < StateCount; ++index) {
            const StateData& state = m_Unit.States[index];
            for (std::size_t i = 0; i < state.Logics.size(); ++i) {
                const LogicData& logic = state.Logics[i];
                // Checked after the redirect, so a unit may lack a state that its logic normally
                // leads to, provided the redirect points to one it has.
                for (const StateID next : m_Kinds[index][i]->LeadsTo)
                    Require(logic.Redirect[static_cast<std::size_t>(next)]);
                if (logic.NextState)
                    Require(*logic.NextState);
                if (attacks && m_Kinds[index][i]->Strikes)
                    CheckHits(state.Clip);
            }
        }
    }

private:
    void AddRow(const UnitLogic& row, std::array<bool, StateCount>& isReplaced)
    {
        const LogicKind* const kind = FindLogicKind(row.Logic());
        if (!kind)
            throw std::runtime_error("'" + row.Logic() + "' is no logic");
        const StateID id = ReadState(row.State());
        const auto index = static_cast<std::size_t>(id);
        StateData& state = m_Unit.States[index];
        // The global state is the exception: every set adds to it.
        if (!std::exchange(isReplaced[index], true) && id != StateID::GLOBAL) {
            // This drops the old clip along with the logics. m_Kinds must be cleared with them, or
            // its indices would no longer match.
            state = {};
            m_Kinds[index].clear();
        }
        state.Logics.push_back(CompileLogic(row, *kind));
        m_Kinds[index].push_back(kind);
        if (!row.Clip().empty() && id != StateID::GLOBAL)
            state.Clip = FindClip(m_Clips, row.Clip());
        // Must follow FindClip(), which would overwrite the length. A clip of 0.9 with a Time of 2
        // lasts 2, while its marks stay where they were.
        if (row.Time() > 0)
            state.Clip.Length = FInt32(row.Time());
    }

    void Require(StateID state) const
    {
        // A state counts as present only if it has a logic, the same test as HasState(), without
        // which ChangeState() refuses to enter it.
        if (m_Unit.State(state).Logics.empty())
            throw std::runtime_error(Format("its logics lack the state {0}", StateName(state)));
    }

    static void CheckHits(const UnitClip& clip)
    {
        if (clip.Length <= 0)
            throw std::runtime_error("the clip '" + clip.Name + "' has no length");
        if (clip.Marks.empty())
            throw std::runtime_error("the clip '" + clip.Name + "' has no hit time");
        // A mark exactly at the end is allowed. The check for empty marks has to come first, as
        // max_element would have nothing to point to.
        if (*std::ranges::max_element(clip.Marks) > clip.Length)
            throw std::runtime_error("a hit time lies beyond the clip '" + clip.Name + "'");
    }

    UnitData& m_Unit;
    std::string m_Clips;
    std::array<std::vector<const LogicKind*>, StateCount> m_Kinds; // of the unit's logics
};

void CompileValues(UnitData& unit, const CoreObjects::Unit& row)
{
    unit.Serial = row.SerialNumber();
    unit.UnitType = static_cast<KSGlobalEnum::UNIT_TYPE>(row.UnitType());
    unit.Race = static_cast<KSGlobalEnum::CARD_RACE>(row.Race());
    unit.SubType = row.SubType();
    unit.Characteristic = static_cast<KSGlobalEnum::UNIT_CHARACTERISTIC>(row.Characteristic());
    unit.FlyUnit = static_cast<KSGlobalEnum::UNIT_MOVE_TYPE>(row.FlyUnit());
    unit.AirFire = static_cast<KSGlobalEnum::UNIT_ATTACK>(row.AirFire());
    unit.TargetsType = static_cast<KSGlobalEnum::UNIT_TARGET>(row.TargetsType());
    unit.Weight = row.Weight();
    unit.Phantom = row.Phantom() == 1;
    unit.MinHP = row.MinHP();
    unit.HpMultiplier = FInt32(row.HpMultiplier());
    unit.MinExistTime = row.MinExistTime();
    unit.MaxExistTime = row.MaxExistTime();
    unit.Defence = FInt32(row.Defence());
    unit.Critical = FInt32(row.Critical());
    unit.Speed = FInt32(row.Speed());
    unit.HitSpeed = FInt32(row.HitSpeed());
    unit.MinRange = FInt32(row.MinRange());
    unit.MaxRange = FInt32(row.MaxRange());
    unit.AlertRange = FInt32(row.AlertRange());
    unit.Value = row.Value();
    unit.Threat = row.Threat();
    // Both sides must be positive; otherwise the unit keeps the default footprint.
    if (row.GridWidth() > 0 && row.GridHeight() > 0)
        unit.Footprint = KSGridComponent{row.GridWidth(), row.GridHeight(), FVector3::Parse(row.GridOffset())};
}

const UnitBody& BodyOf(std::int64_t serial)
{
    const UnitBody* body = UnitBody::Resolve(serial);
    // A unit without a body of its own falls back to the default record of the category.
    if (!body)
        body = CoreObjectManager::Current().getDefaultCoreObject<UnitBody>(UnitBody::Category);
    if (!body)
        throw std::runtime_error("it has no UnitBody");
    return *body;
}

} // namespace

UnitData UnitData::Compile(const CoreObjects::Unit& row, const SkillBook& skills)
{
    UnitData unit;
    CompileValues(unit, row);
    if (unit.MinHP < 1)
        throw std::runtime_error("it has no HP");

    for (const int serial : row.Skills()) {
        // A serial that the book does not know is skipped without an error. If that was the only
        // attack skill, the check below catches it.
        if (const SkillData* const skill = skills.FindSkill(serial))
            unit.Skills.push_back(skill);
    }
    // A range of 0 marks a unit that never attacks, which needs neither an attack skill nor hit
    // times.
    const bool attacks = unit.UnitType != KSGlobalEnum::UNIT_TYPE::EMPTY && unit.MaxRange != 0;
    if (attacks && !std::ranges::count(unit.Skills, SKILL_TRIGGER::TRIGGER_ATTACK, &SkillData::Trigger))
        throw std::runtime_error("it has no attack skill");

    const UnitBody& body = BodyOf(unit.Serial);
    unit.Radius = FInt32(body.Radius());
    unit.MountPoints = body.MountPoints();
    for (int point = 0; point < 3; ++point) {
        // The record numbers its points from 1, the array from 0. An empty text leaves the point
        // unset, and KSWardlineAI::SummonPoint() then returns nullopt.
        if (const std::string text = body.SummonPoint(point + 1); !text.empty())
            unit.SummonPoints[point] = FVector3::Parse(text);
    }

    StateMachineCompiler states(unit, body.Clips());
    const std::string sets = row.Logics();
    // The order in the row matters: in "A B", the states of B replace those of A, except GLOBAL,
    // which collects both.
    for (const std::string_view set : Strings::Split(sets, ' '))
        states.AddSet(set);
    // Waits for the last set, because a logic may lead to a state that only a later set supplies.
    states.Check(attacks);
    return unit;
}
