// The alien's behaviour in an encounter: it yells, then waits, fidgets and jumps until its attack bar is full, attacks,
// and waits again, until it dies.
//
// It runs in the fixed step of the physics, like the projectiles, so that a fight is the same at every frame rate.
#pragma once

#include "engine/core/event.h"
#include "engine/physics/collider.h"

#include <random>

class Animator;
class KSAlien;

class KSSimpleBehaviour final : public Component, public OnFixedStep
{
public:
    enum class EStatus
    {
        BIRTH,
        ATTACK,
        JUMP,
        DEATH,
        READY,
        IDLE
    };

    // Whether the agent may shoot at an alien in this status.
    static bool CanFire(EStatus status)
    {
        return status == EStatus::JUMP || status == EStatus::READY || status == EStatus::IDLE;
    }

    void Start(KSAlien& alien, Animator& animation);

    EStatus Status() const { return m_Status; }
    Event<EStatus> EVTStatusChanged;

    // Seconds that the attack bar takes to fill. With 0 the alien never attacks.
    float ActionPoint() const { return m_ActionPoint; }
    void ActionPoint(float seconds) { m_ActionPoint = seconds; }
    bool Tough = false; // Hits don't set the bar back.

    void OnEnable() override;
    void FixedStep(float seconds) override;

private:
    using Action = void (KSSimpleBehaviour::*)();

    void Yell();
    void StartBar();
    void ChooseAction();
    void Attack();
    void MaybeIdle();
    void EndIdle();
    void MaybeJump();
    void Die();

    void After(float seconds, Action next);
    void Perform(EStatus status, std::string_view clip, Action next); // `next` follows at the clip's end.
    void Status(EStatus status);
    void FillBar(float seconds);
    void ApplyBarSetback();
    bool CanBattle() const { return m_ActionPoint > 0 && m_BarElapsed >= m_ActionPoint; }

    Ref<KSAlien> m_Alien;
    Ref<Animator> m_Animation;
    EStatus m_Status = EStatus::BIRTH;
    Action m_Next = nullptr;
    float m_Waited = 0, m_Wait = 0;
    std::minstd_rand m_Random; // Its own, since effects draw from the shared one at the frame rate.
    int m_Roll = 0;            // Of this READY cycle, from 0 to 99.

    float m_ActionPoint = 0;
    float m_BarStart = 0, m_BarElapsed = 0; // It fills from its start to ActionPoint in ActionPoint seconds.
    bool m_IsBarRunning = false;
};
