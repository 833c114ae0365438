// The fixed-step loop: turns time into frames of 1/32 s and, in a match, keeps a buffer of confirmed turns.
#pragma once

#include "coreobjects/global_define.h"

#include <functional>

class BattleRunner;

class BattleLoop
{
public:
    // `followsServer`: turns may come late, and a backlog of frames runs without waiting.
    BattleLoop(BattleRunner& runner, bool followsServer);

    // Runs the frames that are due, calling back after each.
    void Advance(float seconds, const std::function<void()>& afterFrame);

    // The backlog is so large that it should be run unseen, by FastForward().
    bool IsFarBehind() const;
    void FastForward();

    // No frame runs until allowPendingTurns() turns are buffered: at the start, and after a turn was missed.
    bool IsBuffering() const { return m_IsBuffering; }
    int allowPendingTurns() const { return m_AllowPendingTurns; }

    // The interpolation factor from the last frame to the next, from 0 to 1.
    float Blend() const;

private:
    bool HasPendingFrames() const;

    BattleRunner& m_Runner;
    bool m_FollowsServer;
    bool m_IsBuffering;
    float m_AccumTime = 0;
    int m_AllowPendingTurns = KSGlobalDefine::GAME_ALLOW_PENDING_TURNS;
};
