// AR mode: the fight on a real floor. Switches between the two cameras, scans for the floor while the player points
// down, puts the alien there, and pauses the fight when the player walks away. The device's side is ARSession.
#pragma once

#include "engine/graphics/drawing.h"
#include "engine/physics/collider.h"
#include "kit/coroutines.h"
#include "kit/iks_singleton.h"

class KSARManager final : public IKSSingleton<KSARManager>
{
public:
    static void Describe(auto& type)
    {
        type.Field("Camera", &KSARManager::m_ARCamera);
        type.Field("GunPoint", &KSARManager::m_GunPoint);
        type.Field("AgentCollider", &KSARManager::m_AgentCollider);
        type.Field("Weapon", &KSARManager::m_Weapon);
        type.Field("AimMarker", &KSARManager::m_Lookup);
        type.Field("RangeMarker", &KSARManager::m_Range);
    }

    static constexpr float MaxDistance = 5; // Metres from where the floor was scanned.

    static bool IsSupported();
    static bool IsEnabled(); // By the player's setting.
    static bool Inited() { return Instance && Instance->m_Inited; }

    // The camera permission
    static bool CheckPermissionRaw();
    static bool CheckPermission() { return IsEnabled() && CheckPermissionRaw(); }
    static bool CheckPermissionDenied();
    static bool ShouldAskPermission();
    static bool RequestPermissions(); // After a refusal the player isn't asked again.
    static void CheckResetPermissionDeniedState();
    static void OpenSetting();

    Camera& ARCamera() const { return *m_ARCamera; }
    Collider& AgentCollider() const { return *m_AgentCollider; }

    void OnSwitchCamera();
    void Reposition(); // Puts the alien in front of where the player is now.
    void PauseARSession(bool pause);

    void OnUpdate() override;

private:
    // An object that AR mode moves out of its place in the 3D scene.
    struct CRoot
    {
        explicit CRoot(SceneObject& root);
        void Restore() const;

        Ref<SceneObject> Root, Parent;
        Vec3 Position, Scale;
        Quat Rotation;
    };

    void Init() override { StartTask(CoSetUp()); }
    Routine CoSetUp();
    void Enter();
    void Leave();
    void Scanning(bool scanning);
    float AngleFromStraightDown() const;
    void Scan();
    Routine CoAdjustPosition();
    void Paused(bool paused);
    void RemoveAnchors();

    Ref<Camera> m_ARCamera;
    Ref<SceneObject> m_GunPoint, m_Weapon, m_Lookup, m_Range;
    Ref<Collider> m_AgentCollider;

    std::vector<CRoot> m_Roots;
    std::vector<Ref<SceneObject>> m_Anchors;
    // The camera's position at the scan, and the vector from there to the hit.
    Vec3 m_Start{0, 0, 0}, m_ToFloor{0, 0, 0};
    KSObjectCoroutine m_Adjust{*this};
    bool m_Inited = false, m_IsScanning = false;
};
