// The battle camera: its pose for the viewing side, the shots of the opening, of skills and of the winners, and shake.
// It is attached to the camera's object.
#pragma once

#include "engine/animation/ease.h"
#include "engine/core/scene_object.h"
#include "engine/graphics/drawing.h"

#include <map>

class KSWardlineAI;
struct UnitCameraClips;

class KSCameraManager final : public Component
{
public:
    // The camera's pose, as an orbit around a point. Authored for side 0, and rotated by 180 degrees for side 1.
    struct Pose
    {
        static void Describe(auto& type)
        {
            type.Field("At", &Pose::At);
            type.Field("Pitch", &Pose::Pitch);
            type.Field("Yaw", &Pose::Yaw);
            type.Field("Distance", &Pose::Distance);
        }
        Pose ForSide(int side) const;

        Vec3 At{0};
        float Pitch = 0, Yaw = 0;
        float Distance = 10;
    };
    struct Shot
    {
        static void Describe(auto& type)
        {
            type.Field("From", &Shot::From);
            type.Field("To", &Shot::To);
            type.Field("Seconds", &Shot::Seconds);
        }
        Pose From, To;
        float Seconds = 1;
    };
    enum class Framing
    {
        TwoTeams,
        FourTeams,
        Field
    };

    static void Describe(auto& type)
    {
        type.Field("Ready", &KSCameraManager::m_Ready);
        type.Field("ReadyWide", &KSCameraManager::m_ReadyWide);
        type.Field("ReviewViews", &KSCameraManager::m_ReviewViews);
        type.Field("Opening", &KSCameraManager::m_Opening);
        type.Field("BattleStart", &KSCameraManager::m_BattleStart);
        type.Field("NearAttack", &KSCameraManager::m_NearAttack);
        type.Field("FarAttack", &KSCameraManager::m_FarAttack);
        type.Field("Win", &KSCameraManager::m_Win);
    }

    Camera& GetCamera() const { return *Object().Get<Camera>(); }
    // The pose for the whole field is authored for one of 30 rows.
    void SetUp(int viewingSide, Framing framing, int rows);
    bool IsReady() const { return m_IsReady && m_Elapsed >= m_Move.Seconds; }

    // For replays and spectators: the next of the views.
    void NextView();

    // A weaker shake doesn't interrupt a stronger one. 1 is the strength of a critical hit.
    void Shake(float strength = 1);

    Routine PlayOpening();
    Routine PlayBattleStart1() { return CoPlay(m_BattleStart, 0); }
    Routine PlayBattleStart2() { return CoPlay(m_BattleStart, 1); }

    void AddClips(std::int64_t unit, const UnitCameraClips& clips); // A unit keeps those that it got first.

    // These hold the camera until it recovers.
    void LeanTowards(Vec3 attacker, Vec3 target);
    // Keeps the attacker and all whom its skill reaches in view.
    void PlayImmediate(const KSWardlineAI& unit, Vec3 attacker, const std::vector<Vec3>& reached);
    void Recover();
    void RecoverImmediate();

    void FrameWinners(const std::vector<Vec3>& places);
    Routine PlayBattleResult(int side);

    void OnUpdate() override;

private:
    Pose ReadyPose() const;
    // Moves sideways and back until all places are in view.
    Pose Including(Pose pose, const std::vector<Vec3>& places) const;
    void Move(const Pose& from, const Pose& to, float seconds, Ease ease = Ease::OutCubic);
    void Place();
    Routine CoPlay(Shot shot, int side);

    std::vector<Pose> m_Ready;       // By Framing.
    std::vector<Pose> m_ReadyWide;   // The same, for windows that are wider than high.
    std::vector<Pose> m_ReviewViews; // Added to the ready pose; their distance is a factor.
    Pose m_Opening;                  // Where the flight to the ready pose starts.
    Shot m_BattleStart;
    // Around the target, or the midpoint of the attack; the yaw is relative to the attack's direction.
    Pose m_NearAttack, m_FarAttack;
    Shot m_Win; // Around the middle of the winners; the distance grows with their spread.
    std::map<std::pair<std::int64_t, bool>, Pose> m_UnitClips; // By unit, and whether for its plain attack.

    int m_ViewingSide = 0;
    Framing m_Framing = Framing::TwoTeams;
    float m_FieldSize = 1;
    bool m_IsWide = false;
    std::size_t m_CurrentReviewIndex = 0;
    Vec3 m_WinnersCenter{0};
    float m_WinnersSpread = 0;

    Pose m_Pose;
    Shot m_Move{{}, {}, 0};
    Ease m_Ease = Ease::OutCubic;
    float m_Elapsed = 0;
    bool m_IsReady = false; // At the ready pose, or moving there.
    float m_ShakeStrength = 0;
};

// On a model: the unit's own poses, in place of the camera's for near and far attacks. A distance of 0 means none.
struct UnitCameraClips final : Component
{
    static void Describe(auto& type)
    {
        type.Field("Attack", &UnitCameraClips::Attack);
        type.Field("Special", &UnitCameraClips::Special);
    }

    KSCameraManager::Pose Attack{.Distance = 0}, Special{.Distance = 0};
};
