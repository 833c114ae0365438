/*
 * Runs the alien as a chain of timed actions. Each action sets a status, plays a clip and names
 * its successor through Perform or After; FixedStep counts the time and calls that successor.
 * ChooseAction is the hub, to which yelling, attacking, idling and jumping return. The attack bar
 * fills alongside in the same step, and hits reach it through the alien's EVTHit.
 */
#include "capture/actors/alien_behaviour.h"

#include "capture/actors/alien.h"
#include "capture/capture_guide.h"
#include "capture/capture_world.h"
#include "capture/hud/capture_hud.h"
#include "engine/animation/animator.h"
#include "kit/chance.h"
#include "kit/content_names.h"
#include "kit/event_bus.h"

REGISTER_COMPONENT(KSSimpleBehaviour, "AlienBehaviour");

namespace {

constexpr float CyclePause = 0.1f;
// One roll serves both: 0 to 19 idles, 20 to 29 jumps, and 30 to 99 does neither. With the guide
// on, the idle limit is 0, so 0 to 29 jumps.
constexpr int IdleThreshold = 20, JumpThreshold = 30; // Thresholds of the roll.
constexpr float SetbackPerHit = 0.2f;                 // A fraction of the bar.

int IdleLimit() { return CaptureGuide::IsOn() ? 0 : IdleThreshold; }

// The body's height in the clip body/jump, at scale 1.
float JumpHeight(float seconds)
{
    // A parabola that is above ground from 0.12 to 0.56 seconds. At 0.45 it is halfway down in
    // time, and the height is 0.8 * (1 - 0.25) = 0.6.
    constexpr float Peak = 0.34f, HalfFlight = 0.22f, Height = 0.8f;
    const float fromPeak = (seconds - Peak) / HalfFlight;
    return Height * std::max(1 - fromPeak * fromPeak, 0.0f);
}

} // namespace

void KSSimpleBehaviour::Start(KSAlien& alien, Animator& animation)
{
    m_Alien = alien;
    m_Animation = animation;
    m_Random.seed(Chance::Generator()());
    alien.EVTHit.Add(*this, [this](int) { ApplyBarSetback(); });
    Yell();
}

// The alien is hidden while AR looks for a floor, and reappears.
void KSSimpleBehaviour::OnEnable()
{
    // Replaces whatever was pending, so an interrupted action isn't resumed. Before Start there is
    // no alien, and nothing happens.
    if (m_Alien && m_Status != EStatus::DEATH)
        After(0, &KSSimpleBehaviour::Yell);
}

void KSSimpleBehaviour::FixedStep(float seconds)
{
    if (!m_Next)
        return;
    FillBar(seconds);
    m_Waited += seconds;
    // When a yell is pending after AR has interrupted a jump, the status is still JUMP though the
    // body no longer jumps.
    m_Alien->LiftWeakSpots(m_Status == EStatus::JUMP && m_Next != &KSSimpleBehaviour::Yell ? JumpHeight(m_Waited) : 0);
    // A death during a yell or an attack waits for the clip to end, where ChooseAction finds it.
    // The successor is cleared before the call, because the action sets the next one itself.
    if (!m_Alien->IsAlive() && CanFire(m_Status))
        Die();
    else if (m_Waited >= m_Wait)
        (this->*std::exchange(m_Next, nullptr))();
}

void KSSimpleBehaviour::After(float seconds, Action next)
{
    m_Waited = 0;
    m_Wait = seconds;
    m_Next = next;
}

void KSSimpleBehaviour::Perform(EStatus status, std::string_view clip, Action next)
{
    Status(status);
    // If the clip can't be played the wait is 0, and the chain goes on at the next step instead of
    // stalling.
    After(m_Animation->Play(clip) ? m_Animation->PlayingClip()->Length() : 0, next);
}

void KSSimpleBehaviour::Status(EStatus status)
{
    if (std::exchange(m_Status, status) == status)
        return;
    EVTStatusChanged(status);
    KSEventManager::SendEvent(EGameEvent::CAPTURE_STATUS_CHANGED);
}

// The loop

void KSSimpleBehaviour::Yell()
{
    Perform(EStatus::BIRTH, KSGlobalDefine::ANIMATION_BIRTH, &KSSimpleBehaviour::StartBar);
    m_Alien->YellSound.Trigger();
}

void KSSimpleBehaviour::StartBar()
{
    // The status is still that of the action just ended. After a yell the bar keeps its fill, so
    // an attack that AR cut short is made again.
    if (m_Status == EStatus::ATTACK)
        m_BarStart = m_BarElapsed = 0;
    m_IsBarRunning = true;
    ChooseAction();
}

void KSSimpleBehaviour::ChooseAction()
{
    if (!m_Alien->IsAlive())
        return Die();
    // A full bar is kept while the agent is dead, and the alien goes on with its READY cycle.
    if (CanBattle() && KSCaptureWorld::Instance->Avatar().IsAlive())
        return Attack();
    Status(EStatus::READY);
    if (!m_Animation->Playing(KSGlobalDefine::ANIMATION_READY))
        m_Animation->Play(KSGlobalDefine::ANIMATION_READY);
    m_Roll = static_cast<int>(m_Random() % 100);
    After(CyclePause, &KSSimpleBehaviour::MaybeIdle);
}

// The clip's event throws the projectile.
void KSSimpleBehaviour::Attack()
{
    Perform(EStatus::ATTACK, KSGlobalDefine::ANIMATION_ATTACK, &KSSimpleBehaviour::StartBar);
}

void KSSimpleBehaviour::MaybeIdle()
{
    if (m_Roll < IdleLimit())
        Perform(EStatus::IDLE, KSGlobalDefine::ANIMATION_IDLE_1, &KSSimpleBehaviour::EndIdle);
    else
        After(CyclePause, &KSSimpleBehaviour::MaybeJump);
}

void KSSimpleBehaviour::EndIdle()
{
    // The status stays IDLE during this pause; ChooseAction changes it and finds the clip already
    // playing.
    m_Animation->Play(KSGlobalDefine::ANIMATION_READY);
    After(CyclePause, &KSSimpleBehaviour::ChooseAction);
}

void KSSimpleBehaviour::MaybeJump()
{
    const bool isFirstTarget = CaptureGuide::IsOn() && m_Alien->HPCurrent() == m_Alien->HPMax();
    if (m_Roll >= JumpThreshold || isFirstTarget) // The first guided shot must hit.
        return ChooseAction();
    Perform(EStatus::JUMP, KSGlobalDefine::ANIMATION_JUMP, &KSSimpleBehaviour::ChooseAction);
    m_Alien->JumpSound.Trigger();
}

void KSSimpleBehaviour::Die()
{
    KSCaptureWorld::UI().EventAlienDeath();
    Perform(EStatus::DEATH, KSGlobalDefine::ANIMATION_DEATH, nullptr);
}

// The attack bar

void KSSimpleBehaviour::FillBar(float seconds)
{
    if (!m_IsBarRunning || m_ActionPoint <= 0)
        return;
    m_BarElapsed = std::min(m_BarElapsed + seconds, m_ActionPoint);
    // After a setback the bar starts higher but still takes the full time: with an ActionPoint of
    // 2 and a start of 1.1, it shows 1.55 after one second.
    const float value = std::lerp(m_BarStart, m_ActionPoint, m_BarElapsed / m_ActionPoint);
    KSCaptureWorld::UI().AlienActionBar->UpdateBar(value, m_ActionPoint, false);
}

void KSSimpleBehaviour::ApplyBarSetback()
{
    // A full bar is spared, so a hit can't cancel an attack that is due. Otherwise the time
    // restarts at 0, and the attack comes a whole ActionPoint after the last hit. A first hit at
    // 1.5 of 2 leaves a start of 1.5 - 0.4 = 1.1.
    if (!CanBattle() && !Tough)
        m_BarStart = std::max(std::exchange(m_BarElapsed, 0.0f) - SetbackPerHit * m_ActionPoint, 0.0f);
}
