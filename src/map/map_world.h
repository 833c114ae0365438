// The map: the player's real surroundings in 3D, with the avatar and the aliens, supplies and branches there. This is
// the root of its scene (the template "Map") and the entry point to a capture encounter.
//
// The world outlives battles and captures, but its scene is active only while there is a lobby.
#pragma once

#include "map/capture_alien.h"
#include "map/location/map_avatar.h"
#include "net/protocol/error_code.h"

class KSCameraController;
class KSClouds;

class KSGameWorld final : public IKSSingleton<KSGameWorld>
{
public:
    static void Describe(auto& type)
    {
        type.Field("Scene", &KSGameWorld::m_Scene);
        type.Field("AlienRoot", &KSGameWorld::m_AlienRoot);
        type.Field("CameraController", &KSGameWorld::m_CameraController);
        type.Field("Figure", &KSGameWorld::m_Figure);
        type.Field("Avatar", &KSGameWorld::m_MoveAvatar);
        type.Field("Clouds", &KSGameWorld::m_Clouds);
    }

    static void CreateIfMissing();

    // Called at the end of each lobby load.
    void StartWorld();
    bool IsStarted() const { return m_IsStarted; } // Whether the map may send requests in this lobby.

    KSMoveAvatar& Avatar() const { return *m_MoveAvatar; }
    SceneObject& AlienRoot() const { return *m_AlienRoot; } // For aliens that belong to no place.
    KSClouds& Clouds() const;
    KSCameraController& CameraController() const;
    void PauseAvatarCameraController(bool pause);

    // Makes the alien the capture target, has the server accept its mission, and loads the capture module.
    void EnterCaptureBattle(MapAlien& alien);
    const CaptureAlien& Alien() const { return m_Alien; } // The last target; empty before the first.

    // Sends the accept request for a target. False, with a message on the screen, when the server refuses.
    static RoutineOf<bool> CoAcceptMission(CaptureAlien target);
    static void ShowMissionAcceptError(WLClient::ErrorCode error);

    // Refetches the branches within reach.
    void ReGetBranchPlace();

    void OnUpdate() override;

private:
    void Init() override;
    Routine CoStartWorld();
    Routine TryOnGUIScan();

    Ref<SceneObject> m_Scene, m_AlienRoot, m_Figure;
    Ref<KSCameraController> m_CameraController;
    Ref<KSMoveAvatar> m_MoveAvatar;
    Ref<KSClouds> m_Clouds;

    CaptureAlien m_Alien;
    bool m_IsStarted = false;
};
