// The player's avatar on the map. It interpolates from one position fix to the next, enforces the speed limits, and has
// the zones around it that map objects react to.
#pragma once

#include "geo/lat_lng.h"
#include "kit/coroutines.h"
#include "kit/tools/exponential_moving_average.h"

class Animator;
class KSAvatarLure;

// Circles around the avatar.
struct AgentZones
{
    bool Circle = false;       // Interaction range.
    bool View = false;         // Aliens and branches fetch their data. Off above the speed limit.
    bool Supply = false;       // Supply points fetch theirs. Off above the speed limit.
    bool AlienCulling = false; // Aliens can be seen.

    friend bool operator==(const AgentZones&, const AgentZones&) = default;
};

class KSMoveAvatar final : public Component
{
public:
    enum class EAnimationState
    {
        Ready,
        Move,
        Run
    };

    static void Describe(auto& type)
    {
        type.Field("Lure", &KSMoveAvatar::m_AvatarLure);
        type.Field("Figure", &KSMoveAvatar::m_AvatarFigure);
        type.Field("Stand", &KSMoveAvatar::m_Stand);
        type.Field("Circle", &KSMoveAvatar::m_CircleMarker);
        type.Field("AlienCulling", &KSMoveAvatar::m_AlienCulling);
        type.Field("MoveValue", &KSMoveAvatar::MoveValue);
        type.Field("DurationTime", &KSMoveAvatar::m_DurationTime);
        type.Field("WaitTime", &KSMoveAvatar::m_WaitTime);
        type.Field("MovingCutOffThreshold", &KSMoveAvatar::m_MovingCutOffThreshold);
        type.Field("MovingCutOffTime", &KSMoveAvatar::m_MovingCutOffTime);
    }

    Vec3 Position() const { return Object().Position(); }
    LatLng CurrentLatLng() const { return m_CurrentLatLng; } // Its destination.
    bool IsMoveing() const { return m_Move.isInvoking(); }
    EAnimationState AnimationState() const { return m_AnimationState; }
    bool IsOverSpeed() const { return m_IsOverSpeed; } // Above the hard limit: nothing is found.
    const Ref<KSAvatarLure>& Lure() const { return m_AvatarLure; }

    // Radii, in metres.
    float AgentCircle() const { return m_AgentCircle; }
    void AgentCircle(float radius); // The view radius scales with it.
    void AgentSupply(float radius) { m_AgentSupply = radius; }
    float AgentViewRadius() const { return m_AgentView; }

    float DistanceTo(Vec3 point) const; // Horizontal distance.
    AgentZones ZonesAt(Vec3 point) const;
    // A random point between two fractions of the agent circle.
    Vec3 RandomPositionAround(float inner, float outer) const;

    // Dresses the character in the account's outfit.
    void RefreshFigure();

    void OnMove(LatLng position);
    void OnEstimatedSpeed(double kilometresPerHour);

    int MoveValue = 30;                      // It runs while its target is farther away than this.
    bool EverConfirmPassengerNotice = false; // Not persisted: each run asks once.

    void OnFirstFrame() override;
    void OnUpdate() override;

private:
    Routine CoMove(Vec3 start, Vec3 target, float seconds);
    Routine CoSlowDownWhenStill();
    void Play(EAnimationState state);

    Ref<KSAvatarLure> m_AvatarLure;
    Ref<SceneObject> m_AvatarFigure; // Faces the walking direction; the model is its child.
    Ref<SceneObject> m_CircleMarker; // Has a radius of 1.
    Ref<SceneObject> m_Stand;        // Lifts the character onto a roof.
    float m_AlienCulling = 200;
    float m_DurationTime = 5; // Assumed between the first two fixes.
    float m_WaitTime = 1.5f;  // The delay from the end of a move to the idle clip.
    // A move shorter than the threshold takes the given duration.
    float m_MovingCutOffThreshold = 10, m_MovingCutOffTime = 3;

    Ref<Animator> m_Model;
    float m_AgentCircle = 0, m_AgentView = 0, m_AgentSupply = 0;
    LatLng m_CurrentLatLng;
    EAnimationState m_AnimationState = EAnimationState::Ready;
    ExponentialMovingAverage m_EmaDeltaTime{0.33};
    std::optional<double> m_LastMoveTime;
    int m_ConsecutivelyOverspeedCallbackCount = 0;
    bool m_IsOverSpeed = false;
    KSObjectCoroutine m_Move{*this}, m_SlowDown{*this};
};
