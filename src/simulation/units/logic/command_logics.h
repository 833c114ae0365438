// The command set: each unit fills a gauge, queues, and acts when its turn comes, one unit at a time.
//
//     SEARCH_MOVE (gauge) > WAITING_ATTACK (choice) > [JUMP] > PERFORM_ATTACK > [CAMERA] > [JUMP back] > SEARCH_MOVE
//
// The turn ends when the unit enters any other state than these: see KSWardlineAI::ChangeState().
#pragma once

#include "simulation/units/logic/unit_state.h"

class KSSkill;

// Fills the gauge while nobody has the turn.
class KSActionWaitLogic final : public KSWLBaseLogic
{
public:
    void FirstDo() override;
    void DoLogic() override;
    void FinalDo() override;
};

// Takes the turn at the head of the queue, and waits for a command.
class KSActionCommandLogic final : public KSWLBaseLogic
{
public:
    void DoLogic() override;

private:
    bool TakeTurn();
    KSWardlineAI* StandardSearchTarget();
    bool ShouldAutoSelect();
    void TakeCommand();
};

// Lasts as long as the jump's clip. Only the model moves.
class KSJumpLogic final : public KSWLBaseLogic
{
public:
    void FirstDo() override;
    void DoLogic() override;
};

// Casts the command's skill at the clip's first hit time, and combo skills at the others.
class KSActionPerformLogic final : public KSWLBaseLogic
{
public:
    void FirstDo() override;
    void DoLogic() override;
    void FinalDo() override;

private:
    void Strike();

    std::size_t m_Hits = 0;
    KSSkill* m_PreSkill = nullptr; // cast at the last hit
    FInt32 m_MissileLength;        // The next turn waits for the projectile.
    bool m_HasCamera = false;
};

// Gives the camera time to return from a skill's shot; on every device, whether it shows the shot or not.
class CameraWaitLogic final : public KSWLBaseLogic
{
public:
    void DoLogic() override;
};
