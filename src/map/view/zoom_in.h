// Flies the map's camera onto an object and back. Meanwhile the lobby's controls are hidden and the map ignores taps.
#pragma once

#include "engine/animation/ease.h"
#include "engine/graphics/drawing.h"
#include "kit/coroutines.h"

// Attached to the map's camera.
class KSZoomIn final : public IKSSingleton<KSZoomIn>
{
public:
    static void Describe(auto& type)
    {
        type.Field("Duration", &KSZoomIn::m_Duration);
        type.Field("MoveEase", &KSZoomIn::m_MoveEase);
        type.Field("AimHeight", &KSZoomIn::m_AimHeight);
    }

    struct Flight
    {
        Ref<SceneObject> Target; // Turns to face the camera.
        float Distance = 0;      // The camera stops this far short of it,
        float OffsetY = 0;       // and this much higher.
        std::optional<float> Duration = {};
        // These aren't called once the target is destroyed.
        std::function<void()> OnArrived = {}, OnLeaving = {}, OnReturned = {};
    };

    void In(Flight flight);

    // Does nothing unless it is zoomed in. It also runs automatically when no window is open, so that a window that
    // failed to open can't leave the player without controls.
    void Out();

    bool IsIdle() const { return m_Stage == Stage::Out; }

    // Hides every other map object, until the camera flies back.
    void HideGameObjectByLayer(SceneObject& shown);
    void ShowGameObjectByLayer();

    // The object whose tap is being handled; others ignore theirs meanwhile.
    Ref<Component> ZoomInFlag;

    void OnUpdate() override;
    void OnDisable() override;

private:
    enum class Stage
    {
        Out,
        FlyingIn,
        In,
        FlyingOut
    };

    Routine CoIn();
    Routine CoOut();
    Routine CoFly(Vec3 position, Quat rotation);
    void Enter(Stage stage);
    void Notify(const std::function<void()>& callback) const;

    float m_Duration = 2;
    Ease m_MoveEase = Ease::InOutCubic;
    float m_AimHeight = 0; // Above the target's feet.

    Stage m_Stage = Stage::Out;
    Flight m_Flight;
    KSObjectCoroutine m_Move{*this};
    Vec3 m_SavedPosition{0, 0, 0};
    Quat m_SavedRotation{1, 0, 0, 0};
    Ref<SceneObject> m_HideObject;
    bool m_HidesOthers = false;
    float m_SecondsWithoutWindow = 0;
};

// Tells whether the map is zoomed in. Also attached to the camera.
class KSZoomStatus final : public IKSSingleton<KSZoomStatus>
{
public:
    enum class ZoomStatus
    {
        IN,
        OUT,
        UNKNOWN
    };

    ZoomStatus GetStatus() const;
    Event<bool> OnZoomStatusChanged; // True when it is zoomed in now.

    void OnUpdate() override;

private:
    ZoomStatus m_LastZoomStatus = ZoomStatus::OUT;
};
