/*
 * Drives a battle frame by frame: the words due are run first, then the simulation advances, and
 * then reports, controllers and AI opponents queue words for later turns.
 */
#include "simulation/lockstep/battle_runner.h"

#include "coreobjects/global_define.h"
#include "simulation/units/opponent/opponent_ai.h"

BattleRunner::BattleRunner(const BattleTables& tables, const BattleSetup& setup, Options options)
    : m_Battle(tables, setup, options.RecordEvents), m_Seed(setup.Seed),
      Turns(
          options.Mode, [this](KSLSAction action) { m_Battle.Do(action); }, std::move(options.Send))
{
    for (int index = 0; index < m_Battle.PlayerCount(); ++index) {
        m_Controllers.push_back(std::make_unique<CardController>(
            m_Battle, WLBattlePlayerID::FromIndex(index), [this](KSLSAction action) { Turns.AddAction(action); }));
    }
}

// Defined here because deleting the opponents needs the complete WLNPCAI.
BattleRunner::~BattleRunner() = default;

CardController& BattleRunner::Controller(WLBattlePlayerID player) { return *m_Controllers.at(player.Index()); }

void BattleRunner::AddOpponent(WLBattlePlayerID player, int minAILevel, int maxAILevel)
{
    // The product is computed before the XOR, so each player's AI has its own seed, which is the
    // same in every run of the battle.
    const int seed = m_Seed ^ (player.Index() + 1) * 0x1b873593;
    m_Opponents.push_back(std::make_unique<WLNPCAI>(m_Battle, Controller(player), minAILevel, maxAILevel, seed));
}

bool BattleRunner::RunFrame(bool catchingUp)
{
    if (m_Battle.IsOver())
        return false;
    // An unconfirmed turn returns before the simulation advances, so the next call tries the same
    // turn again.
    if (m_Battle.GameFrame() % KSGlobalDefine::GAME_TURN_FRAMES != 0)
        Turns.SendAction();
    else if (!Turns.LockStepTurn())
        return false;
    m_Battle.DoGameTurn();

    // Taken even while catching up, when they are dropped instead of queued.
    const std::vector<KSLSAction> reports = m_Battle.TakeReports();
    if (catchingUp)
        return true;
    for (const KSLSAction report : reports)
        Turns.AddAction(report);
    for (const auto& controller : m_Controllers)
        controller->DoGameTurn();
    for (const auto& opponent : m_Opponents)
        opponent->Work();
    return true;
}

void BattleRunner::SendMatchOver()
{
    // Words still waiting must not go out with the final one. Syncing ends last, because without
    // it AddAction wouldn't queue the word.
    Turns.ClearUserAction();
    Turns.AddAction(KSLSAction::CreateMatchOver());
    Turns.SendAction();
    Turns.SyncActions = false;
}
