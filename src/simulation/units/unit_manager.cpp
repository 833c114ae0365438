#include "simulation/units/unit_manager.h"

#include "simulation/battle_simulation.h"
#include "simulation/stable_sort.h"

namespace {

using KSGlobalEnum::UNIT_TYPE;

// The values of a Skill's HideMode.
enum class EHideMode
{
    AllHide = 0,
    AllShow = 1,
    AttackHideAttackedShow = 2,
    AttackShowAttackedHide = 3
};

template <class Lists, class Key> auto* ListAt(Lists& lists, Key key)
{
    const auto index = static_cast<std::size_t>(key);
    return index < lists.size() ? &lists[index] : nullptr;
}

const UnitList NoUnits;

bool IsIdle(const KSWardlineAI* unit)
{
    using enum StateID;
    const StateID state = unit->State();
    return state == SEARCH_MOVE || state == WAITING_ATTACK || state == READY || state == RIDE ||
           state == RIDE_WAITING_ATTACK || state == FROZEN;
}

} // namespace

FInt32 KSWLAIManager::ConvertLevelRatio(int level, int maxLevel)
{
    return maxLevel > 1 && level < maxLevel ? FInt32::FromDivide(level - 1, maxLevel - 1) : FInt32::One;
}

KSWardlineAI& KSWLAIManager::Create(const UnitData& data, const KSWardlineAI::Origin& origin)
{
    KSWardlineAI& unit = *m_Units.emplace_back(std::make_unique<KSWardlineAI>(m_Battle, data, origin, Count()));
    // Reserved so that frames without spawns don't allocate.
    m_Alive.reserve(m_Units.capacity());
    m_Dying.reserve(m_Units.capacity());
    m_ActionWaitQueue.reserve(m_Units.capacity());

    m_NewAlive.push_back(&unit);
    AddAIToMap(unit, data.Weight);
    m_Battle.Emit({.Type = BattleEvent::Kind::UnitCreated, .Unit = &unit});
    unit.Initial();
    return unit;
}

void KSWLAIManager::LetActFirst(int side)
{
    StableSort(m_NewAlive, [=](const KSWardlineAI* unit, const KSWardlineAI* other) {
        return unit->Side() == side && other->Side() != side;
    });
}

void KSWLAIManager::DoGameTurn()
{
    m_AllBorn = m_Unborn == 0;
    m_Alive.insert(m_Alive.end(), m_NewAlive.begin(), m_NewAlive.end());
    m_NewAlive.clear();
    // By index: a summon may reallocate the list.
    for (std::size_t i = 0; i < m_Alive.size(); ++i) {
        if (!m_Alive[i]->WillDestroy)
            m_Alive[i]->Work();
    }
    if (!m_Dying.empty())
        AgeDying();
}

void KSWLAIManager::AgeDying()
{
    using namespace KSGlobalDefine;
    for (AIWithTimer& dying : m_Dying) {
        if (dying.ElpasedTime == 0)
            std::erase(m_Alive, dying.AI);
        const bool wasShown = dying.ElpasedTime < GAME_UNIT_DESTROY_DELAY;
        dying.ElpasedTime += GAME_FRAME_FIXED_SECONDS;
        if (wasShown && dying.ElpasedTime >= GAME_UNIT_DESTROY_DELAY)
            m_Battle.Emit({.Type = BattleEvent::Kind::UnitHidden, .Unit = dying.AI});
        if (dying.ElpasedTime >= GAME_UNIT_DESTROY_DELAY + OLD_PREDIC_TIME) {
            dying.AI->IsDestroyed = true;
            m_Battle.Emit({.Type = BattleEvent::Kind::UnitDestroyed, .Unit = dying.AI});
        }
    }
    std::erase_if(m_Dying, [](const AIWithTimer& dying) { return dying.AI->IsDestroyed; });
}

std::array<UnitList*, 2> KSWLAIManager::ListsOf(const KSWardlineAI& unit)
{
    Side& side = m_Sides[unit.Side()];
    UnitList* const ofType = ListAt(side.ByType, unit.Data.UnitType);
    return {ofType, ofType ? ListAt(side.ByMoveType, unit.Data.FlyUnit) : nullptr};
}

void KSWLAIManager::AddAIToMap(KSWardlineAI& unit, int weight)
{
    if (unit.Weight == weight || unit.WillDestroy)
        return;
    RemoveAIFromMap(unit);
    unit.Weight = weight;
    for (UnitList* const list : ListsOf(unit)) {
        if (list)
            list->insert(list->begin(), &unit);
    }
}

void KSWLAIManager::RemoveAIFromMap(KSWardlineAI& unit)
{
    unit.Weight.reset();
    for (UnitList* const list : ListsOf(unit)) {
        if (list)
            std::erase(*list, &unit);
    }
}

void KSWLAIManager::MarkDeadAI(KSWardlineAI& unit, bool recycle)
{
    if (unit.WillDestroy)
        return;
    // Before its death casts anything: of two last units, the one that dies first loses.
    if (unit.IsGoal())
        m_Battle.ScoreGoal(unit);
    if (recycle)
        unit.WillBeDestroy();
    else
        unit.Death();
    RemoveAIFromMap(unit);
    m_Dying.push_back({&unit, 0});
    std::erase(m_NewAlive, &unit);
}

const UnitList& KSWLAIManager::OfType(int side, UNIT_TYPE type) const
{
    const UnitList* const list = ListAt(m_Sides[side].ByType, type);
    return list ? *list : NoUnits;
}

const UnitList& KSWLAIManager::OfMoveType(int side, KSGlobalEnum::UNIT_MOVE_TYPE type) const
{
    const UnitList* const list = ListAt(m_Sides[side].ByMoveType, type);
    return list ? *list : NoUnits;
}

void KSWLAIManager::GetAllUnit(int side, UnitList& units) const
{
    for (const UNIT_TYPE type : {UNIT_TYPE::BUILDING, UNIT_TYPE::ARMY})
        units.insert(units.end(), OfType(side, type).begin(), OfType(side, type).end());
}

int KSWLAIManager::GetAlives(int side) const
{
    return static_cast<int>(OfType(side, UNIT_TYPE::BUILDING).size() + OfType(side, UNIT_TYPE::ARMY).size());
}

bool KSWLAIManager::CompleteAction() const
{
    for (const int side : {0, 1}) {
        if (!std::ranges::all_of(OfType(side, UNIT_TYPE::BUILDING), IsIdle) ||
            !std::ranges::all_of(OfType(side, UNIT_TYPE::ARMY), IsIdle))
            return false;
    }
    return true;
}

void KSWLAIManager::StartTurn(KSWardlineAI& unit)
{
    std::erase(m_ActionWaitQueue, &unit);
    m_CommandWait = &unit;
    unit.Skills.PreDoScope();
    m_Battle.Emit({.Type = BattleEvent::Kind::TurnStarted, .Unit = &unit, .Player = unit.PlayerID});
}

void KSWLAIManager::ReleaseTurn(KSWardlineAI& unit)
{
    std::erase(m_ActionWaitQueue, &unit);
    if (m_CommandWait != &unit)
        return;
    m_CommandWait = nullptr;
    unit.CommandGive = SKILL_TRIGGER::TRIGGER_NONE;
    unit.Skills.PostDoScope();
    m_Battle.Emit({.Type = BattleEvent::Kind::TurnEnded, .Unit = &unit, .Player = unit.PlayerID});
}

std::vector<const KSWardlineAI*> KSWLAIManager::UnitsHiddenBy(const KSWardlineAI& attacker, const UnitList& targets,
                                                              int hideMode) const
{
    const auto mode = static_cast<EHideMode>(hideMode);
    UnitList units;
    if (mode != EHideMode::AllShow && mode != EHideMode::AttackShowAttackedHide)
        GetAllUnit(attacker.Side(), units);
    if (mode != EHideMode::AllShow && mode != EHideMode::AttackHideAttackedShow)
        GetAllUnit(attacker.EnemySide(), units);
    std::erase_if(units,
                  [&](const KSWardlineAI* unit) { return unit == &attacker || std::ranges::count(targets, unit); });
    return {units.begin(), units.end()};
}

std::vector<const KSWardlineAI*> KSWLAIManager::UnitInSkillRange(int side, FVector3 point, FInt32 radius) const
{
    std::vector<const KSWardlineAI*> reached;
    for (const UnitList& list : m_Sides[side].ByType) {
        for (const KSWardlineAI* const unit : list) {
            const FInt32 reach = radius + unit->MaxColliderEdge();
            if (radius > 0 && FVector3::DistanceSquXZ(point, unit->Position) <= reach * reach)
                reached.push_back(unit);
        }
    }
    return reached;
}

void KSWLAIManager::AddToHash(StateHash& hash) const
{
    hash.Add(Count(), m_Dying.size(), m_CommandWait ? m_CommandWait->SID : -1);
    for (const KSWardlineAI* const unit : m_ActionWaitQueue)
        hash.Add(unit->SID);
    for (const UnitList* const list : {&m_Alive, &m_NewAlive}) {
        for (const KSWardlineAI* const unit : *list)
            unit->AddToHash(hash);
    }
}
