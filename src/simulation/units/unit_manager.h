// The units of a battle: owns them, steps them, indexes them by side and type, and keeps the turns of the command set.
#pragma once

#include "simulation/units/unit.h"

#include <array>
#include <memory>
#include <vector>

class KSWLAIManager
{
public:
    explicit KSWLAIManager(BattleSimulation& battle) : m_Battle(battle) {}

    // 0 at level 1, 1 at max level and above.
    static FInt32 ConvertLevelRatio(int level, int maxLevel);

    // Of two new units whose gauges fill in the same frame, the one of that side acts first.
    void LetActFirst(int side);

    // Sets a unit up and registers it. It is updated from the next frame on.
    KSWardlineAI& Create(const UnitData& data, const KSWardlineAI::Origin& origin);

    void DoGameTurn();

    // Re-indexes the unit, at the head of its lists, unless it has that weight already.
    void AddAIToMap(KSWardlineAI& unit, int weight);
    void RemoveAIFromMap(KSWardlineAI& unit);
    // Starts the unit's removal. A recycled one is removed without dying.
    void MarkDeadAI(KSWardlineAI& unit, bool recycle = false);

    // Living units, the newest first. These lists change when a unit is created or dies: iterate over a copy while
    // casting. A unit that is UNDER_GROUND is found by its type only, and an EMPTY one not at all.
    const UnitList& OfType(int side, KSGlobalEnum::UNIT_TYPE type) const;
    const UnitList& OfMoveType(int side, KSGlobalEnum::UNIT_MOVE_TYPE type) const;

    // Appends the side's buildings, then its armies.
    void GetAllUnit(int side, UnitList& units) const;
    int GetAlives(int side) const;

    const UnitList& AliveAIs() const { return m_Alive; } // the oldest first
    // Every unit that was ever created, by SID.
    int Count() const { return static_cast<int>(m_Units.size()); }
    const KSWardlineAI& Get(int sid) const { return *m_Units[sid]; }
    KSWardlineAI& Get(int sid) { return *m_Units[sid]; }

    bool HasDeathAI() const { return !m_Dying.empty(); }
    bool CompleteAction() const; // Whether no unit is in the middle of an action.
    // Whether all starting units had appeared when this frame began, so that all gauges start in the same frame.
    bool WaitAllBirth() const { return m_AllBorn; }
    void StartBirth() { ++m_Unborn; }
    void EndBirth() { --m_Unborn; }

    // The command set: who has the turn, and whose gauges are full, in the order they filled.
    KSWardlineAI* CommandWait() const { return m_CommandWait; }
    const UnitList& ActionWaitQueue() const { return m_ActionWaitQueue; }
    void ActionWaitQueueAdd(KSWardlineAI& unit) { m_ActionWaitQueue.push_back(&unit); }
    void StartTurn(KSWardlineAI& unit);
    // Takes the unit out of the queue and ends its turn, if it has it.
    void ReleaseTurn(KSWardlineAI& unit);

    // For the view: the units hidden while the camera follows the attacker's command.
    std::vector<const KSWardlineAI*> UnitsHiddenBy(const KSWardlineAI& attacker, const UnitList& targets,
                                                   int hideMode) const;
    // For the view: the units of a side that a spell of that radius would hit.
    std::vector<const KSWardlineAI*> UnitInSkillRange(int side, FVector3 point, FInt32 radius) const;

    void AddToHash(StateHash& hash) const;

private:
    struct AIWithTimer
    {
        KSWardlineAI* AI;
        FInt32 ElpasedTime;
    };
    struct Side
    {
        std::array<UnitList, 3> ByType;
        std::array<UnitList, 2> ByMoveType;
    };

    void AgeDying();
    std::array<UnitList*, 2> ListsOf(const KSWardlineAI& unit);

    BattleSimulation& m_Battle;
    std::vector<std::unique_ptr<KSWardlineAI>> m_Units;
    UnitList m_Alive;
    UnitList m_NewAlive;
    std::vector<AIWithTimer> m_Dying;
    std::array<Side, 2> m_Sides;
    int m_Unborn = 0;
    bool m_AllBorn = false;

    KSWardlineAI* m_CommandWait = nullptr;
    UnitList m_ActionWaitQueue;
};
