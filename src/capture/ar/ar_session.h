// The device interface of AR mode: the camera permission, tracking, and plane detection.
#pragma once

#include "engine/core/scene_object.h"

#include <memory>
#include <optional>

class ARSession
{
public:
    enum class State // In the order of a session's start-up.
    {
        None,
        Unsupported,
        CheckingAvailability,
        NeedsInstall,
        Installing,
        Ready,
        Initializing,
        Tracking
    };
    enum class Permission
    {
        Denied,
        Granted,
        ShouldAsk
    };

    // The device's session. On a desktop it is unsupported, unless the setting SimulateARRoom is on.
    static ARSession& Current();

    virtual ~ARSession() = default;

    virtual State SystemState() const = 0;
    virtual Permission CheckPermission() const = 0;
    virtual Permission RequestPermission() = 0;
    virtual void OpenSettings() = 0;

    // While it runs, the session moves the camera as the device moves, and shows the room behind what that sees.
    virtual void Start(SceneObject& camera) = 0;
    virtual void Stop() = 0;
    virtual void Pause(bool pause) = 0;

    virtual void DetectPlanes(bool detect) = 0; // Also shows what it has found.
    // The nearest point on a detected plane, within its boundary.
    virtual std::optional<Vec3> Raycast(Vec3 origin, Vec3 direction) const = 0;

    // An object that stays fixed in the room. Destroy it to remove the anchor.
    virtual SceneObject& AddAnchor(Vec3 position, const Quat& rotation) = 0;
};
