/*
 * Moves words from m_ToSend into numbered turns and runs them when their turn comes. In single
 * mode SendAction itself files the collected words as the next confirmed turn. In multiple mode
 * they go to the server and run only once RecvAction has brought them back. A turn's number is its
 * index in m_Confirmed, so turns must arrive complete and in order.
 */
#include "simulation/lockstep/lockstep_manager.h"

#include "base/format.h"
#include "base/log.h"
#include "coreobjects/global_define.h"

KSLSManager::KSLSManager(Mode mode, Run run, Send send) : m_Mode(mode), m_Run(std::move(run)), m_Send(std::move(send))
{
    m_Confirmed.reserve(1440); // six minutes
}

bool KSLSManager::LockStepTurn()
{
    if (m_Mode == Mode::Multiple && SyncActions && PendingCount() <= 0)
        return false;
    ++m_CLSTurn;
    // With two pending turns, turn 5 runs the words confirmed as turn 3; turns 0 and 1 give
    // negative numbers, which RunTurn ignores.
    RunTurn(m_Mode == Mode::Single ? m_CLSTurn - KSGlobalDefine::GAME_ALLOW_PENDING_TURNS : m_CLSTurn);
    SendAction();
    return true;
}

void KSLSManager::RunTurn(int turn)
{
    if (turn < 0 || turn > SLSTurn())
        return;
    for (const KSLSAction action : m_Confirmed[turn].ActionList)
        m_Run(action);
}

void KSLSManager::SendAction()
{
    if (BlockEvents)
        return;
    if (m_Mode == Mode::Single) {
        // Between turns both counters are equal, so words keep waiting. If several turns are due
        // after a block, the first takes all the words and the others stay empty.
        while (SLSTurn() < m_CLSTurn)
            m_Confirmed.push_back(std::exchange(m_ToSend, {}));
    } else if (!m_ToSend.ActionList.empty()) {
        // The index runs on across lists, so each word is transformed with its own number in
        // sending order.
        for (KSLSAction& action : m_ToSend.ActionList)
            action = action.Transform(m_LSIndex++);
        const KSLSActionList words = std::exchange(m_ToSend, {});
        if (m_Send)
            m_Send(words);
    }
}

void KSLSManager::AddAction(KSLSAction action)
{
    if (BlockEvents)
        return;
    // Offline there is nobody to wait for, so a skill choice skips the input delay.
    const bool isChoice =
        action.ActionType() == KSLSAction::Type::Command || action.ActionType() == KSLSAction::Type::Control;
    if (m_Mode == Mode::Single && (isChoice || !SyncActions))
        return m_Run(action);
    m_ToSend.ActionList.push_back(action);
    if (!SyncActions)
        SendAction();
}

void KSLSManager::ClearUserAction()
{
    std::erase_if(m_ToSend.ActionList, [](KSLSAction action) {
        return action.ActionType() != KSLSAction::Type::MatchOver && action.ActionType() != KSLSAction::Type::CoreDeath;
    });
}

void KSLSManager::RecvAction(const KSLSActionList& turn)
{
    if (m_Mode == Mode::Single)
        return Log::Error("KSLSSingleState.ReceiveAction: Should not been here");
    if (!SyncActions) {
        // Without syncing, words run on arrival and no turn is stored.
        std::ranges::for_each(turn.ActionList, m_Run);
        return;
    }
    if (SLSTurn() < m_CLSTurn)
        Log::Error(Format("CLSTurn({0}) > SLSTurn({1})", m_CLSTurn, SLSTurn()));
    m_Confirmed.push_back(turn);
}

void KSLSManager::RecvMultiAction(const KSMultiLSActionList& turns)
{
    for (const KSLSActionList& turn : turns.MultiActionList)
        RecvAction(turn);
}
