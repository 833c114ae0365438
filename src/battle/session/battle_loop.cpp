/*
 * Adds up elapsed time and runs the runner's frames as they fall due. If a frame can't run, the
 * loop buffers until enough turns are pending. When it follows the server, a backlog above that
 * allowance runs without waiting for time.
 */
#include "battle/session/battle_loop.h"

#include "simulation/lockstep/battle_runner.h"

using KSGlobalDefine::GAME_FRAME_SECONDS;

BattleLoop::BattleLoop(BattleRunner& runner, bool followsServer)
    : m_Runner(runner), m_FollowsServer(followsServer), m_IsBuffering(followsServer)
{
}

void BattleLoop::Advance(float seconds, const std::function<void()>& afterFrame)
{
    if (m_IsBuffering && m_Runner.Turns.SyncActions && m_Runner.Turns.PendingCount() < m_AllowPendingTurns)
        return;
    m_IsBuffering = false;

    m_AccumTime += seconds;
    while (!m_Runner.Battle().IsOver() && (m_AccumTime > GAME_FRAME_SECONDS || HasPendingFrames())) {
        if (!m_Runner.RunFrame()) {
            // Each stall enlarges the buffer, so that later jitter is absorbed.
            m_IsBuffering = true;
            m_AccumTime = 0;
            m_AllowPendingTurns = std::min(m_AllowPendingTurns + 2, KSGlobalDefine::GAME_ALLOW_PENDING_MAX_TURNS);
            return;
        }
        // A backlog frame may run before its time has accumulated; the clamp keeps that from
        // becoming a debt.
        m_AccumTime = std::max(0.0f, m_AccumTime - GAME_FRAME_SECONDS);
        afterFrame();
    }
}

bool BattleLoop::HasPendingFrames() const
{
    return m_FollowsServer && m_Runner.Turns.PendingCount() > m_AllowPendingTurns;
}

bool BattleLoop::IsFarBehind() const
{
    constexpr int MaxTurnsShown = 4; // a second's worth
    return m_FollowsServer && m_Runner.Turns.PendingCount() > m_AllowPendingTurns + MaxTurnsShown;
}

void BattleLoop::FastForward()
{
    std::vector<BattleEvent> unseen;
    while (HasPendingFrames() && m_Runner.RunFrame(true))
        m_Runner.TakeEvents(unseen);
}

// A stall resets the accumulated time, which would throw the view back to the last frame's start;
// 1 holds it at the end.
float BattleLoop::Blend() const { return m_IsBuffering ? 1 : std::min(1.0f, m_AccumTime / GAME_FRAME_SECONDS); }
