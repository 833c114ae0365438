// A battle as one device runs it: the simulation, its lockstep turns, and the players whose input comes from here.
// It knows no clock: the caller decides how many frames to run.
//
//     BattleRunner runner(tables, setup, {.RecordEvents = true});
//     runner.AddOpponent(enemy, 0, 10);
//     runner.Turns.AddAction(KSLSAction::CreateAuto(me, true));
//     while (timeIsLeft && runner.RunFrame()) {}
#pragma once

#include "simulation/battle_simulation.h"
#include "simulation/cards/card_controller.h"
#include "simulation/lockstep/lockstep_manager.h"

class WLNPCAI;

class BattleRunner
{
public:
    struct Options
    {
        KSLSManager::Mode Mode = KSLSManager::Mode::Single;
        KSLSManager::Send Send{};
        bool RecordEvents = false;
    };

    BattleRunner(const BattleTables& tables, const BattleSetup& setup, Options options);
    ~BattleRunner();

    const BattleSimulation& Battle() const { return m_Battle; }
    void TakeEvents(std::vector<BattleEvent>& events) { m_Battle.TakeEvents(events); }

    CardController& Controller(WLBattlePlayerID player);

    // The AI plays that player's hand from this device, with the strategies between the two levels.
    void AddOpponent(WLBattlePlayerID player, int minAILevel, int maxAILevel);

    // False when nothing ran: the battle is over, or its next turn isn't confirmed yet. While catching up on old turns,
    // the AI opponents are paused: their words are among those turns.
    bool RunFrame(bool catchingUp = false);

    // Tells the server that the battle is over here.
    void SendMatchOver();

private:
    BattleSimulation m_Battle;
    int m_Seed;
    std::vector<std::unique_ptr<CardController>> m_Controllers;
    std::vector<std::unique_ptr<WLNPCAI>> m_Opponents;

public:
    KSLSManager Turns;
};
