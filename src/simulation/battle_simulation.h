// One battle, without scene, clock or singletons. It changes only by Do() and DoGameTurn(), so the client, the server
// and a replay that feed it the same action words in the same frames get the same result.
//
//     BattleSimulation battle(tables, setup);
//     while (!battle.IsOver())
//         battle.PlayTurn(wordsOfTheNextTurn);
//
// BattleRunner adds the lockstep turns and the AI opponents. Read-only observers take it as const.
#pragma once

#include "net/protocol/turn_lists.h"
#include "simulation/battle_events.h"
#include "simulation/battle_grid.h"
#include "simulation/battle_setup.h"
#include "simulation/battle_tables.h"
#include "simulation/cards/card_system.h"
#include "simulation/cards/crystals.h"
#include "simulation/units/battle_random.h"
#include "simulation/units/path/pathfinding.h"
#include "simulation/units/skills/skill_runtime.h"
#include "simulation/units/unit_manager.h"

struct BattlePlayer
{
    WLBattlePlayerID PlayerID;
    KSGlobalEnum::RACE_TYPE Race{};
    bool IsAI = false;
    bool IsAuto = false;                 // Its units choose their commands automatically.
    KSWardlineAI* FocusTarget = nullptr; // the enemy that its units prefer
    int MissedTurns = 0;                 // Since it last did something.
};

// Why a command word would be ignored.
enum class CommandCheck
{
    Accepted,
    WrongTurn,
    NoSuchSkill,
    Silenced,
    NoTargets,
    NotReady
};

class BattleSimulation
{
public:
    // Creates the starting units. The tables must outlive the battle. Throws unless there are 2 or 4 players and the
    // stage exists. With `recordEvents` the caller must drain TakeEvents() regularly.
    BattleSimulation(const BattleTables& tables, const BattleSetup& setup, bool recordEvents = false);
    BattleSimulation(const BattleSimulation&) = delete;

    // Runs an action word. A word is ignored if its subject doesn't exist, isn't the sender's or is unaffordable.
    void Do(KSLSAction action);
    // Advances by one frame of 1/32 s.
    void DoGameTurn();
    // One lockstep turn: its words, then its eight frames.
    void PlayTurn(const KSLSActionList& turn = {});

    int GameFrame() const { return m_GameFrame; }
    FInt32 AccGameTime() const { return KSGlobalDefine::GAME_FRAME_FIXED_SECONDS * m_GameFrame; }
    std::uint64_t Hash() const;

    // A side scores for each of the other side's starting units that is gone. The first to get them all wins.
    int Goal(int side) const { return m_Goal[side]; }
    int GoalFinal(int side) const { return m_GoalFinal[side]; }
    std::optional<int> Winner() const { return m_Winner; }
    bool IsBattleFinish() const { return m_Winner.has_value(); } // decided; the last action may still be running
    bool IsOver() const { return m_IsOver; }                     // and all units have settled; or a draw

    // Replaces the list by the events since the last call.
    void TakeEvents(std::vector<BattleEvent>& events);
    void Emit(const BattleEvent& event)
    {
        if (m_RecordEvents)
            m_Events.push_back(event);
    }

    int PlayerCount() const { return static_cast<int>(m_Players.size()); }
    BattlePlayer& Player(WLBattlePlayerID id) { return m_Players[id.Index()]; }
    const BattlePlayer& Player(WLBattlePlayerID id) const { return m_Players[id.Index()]; }

    // Whether the player's unit that has the turn could take the command now. Changes nothing.
    CommandCheck CheckCommand(WLBattlePlayerID player, CoreObjects::SKILL_TRIGGER command) const;

    // For a unit's command. Half as long after a missed turn, so that nobody waits long for a player who is away.
    FInt32 TimeToChoose(WLBattlePlayerID player) const;

    // Internal: called from inside a frame.
    bool NextProb(int chance) { return Random.NextProb(chance); }
    // At the position truncated to whole units, ready to act.
    KSWardlineAI& CreateSummonUnit(WLBattlePlayerID player, const UnitData& unit, int level, int maxLevel,
                                   FVector3 position);
    void ScoreGoal(const KSWardlineAI& fallen);
    // Reports a cheating or desynced word to the server.
    void ReportInvalid(WLBattlePlayerID player, KSLSAction::InvSig reason);
    std::vector<KSLSAction> TakeReports() { return std::exchange(m_Reports, {}); }

    const BattleTables& Tables;
    const FieldData& Field;
    const FInt32 CommandTimeout; // At first: see TimeToChoose().
    const FInt32 TimeLimit;

    KSRandom Random;
    KSRandom SecondRandom; // for critical hits and the seeds of scopes
    KSBattleGrid Grid;
    AStar::Pathfinding Paths;
    WLBattleCostSystem Cost;
    WLBattleCardSystem Cards;
    SkillRuntime Skills;
    KSWLAIManager Units;

private:
    void CreateCoreUnit(int side);
    void DoCommand(KSLSAction action);
    void DoControl(KSLSAction action);
    void DoCardPlay(KSLSAction action);
    void DoRaceCast(KSLSAction action);
    void DoGuardianCast(KSLSAction action);
    void CheckGoal(int side);

    std::vector<BattlePlayer> m_Players;
    int m_GameFrame = 0;
    std::array<int, 2> m_Goal{};
    std::array<int, 2> m_GoalFinal{};
    std::optional<int> m_Winner;
    int m_DecidedFrame = 0;
    bool m_HasStarted = false; // Both teams have spawned, so the goals are known.
    bool m_IsOver = false;

    bool m_RecordEvents;
    std::vector<BattleEvent> m_Events;
    std::vector<KSLSAction> m_Reports;
};
