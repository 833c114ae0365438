// The desktop's ARSession: a room with a floor, for testers. Dragging turns the camera, and W, A, S and D walk.
#include "app/module_manager.h"
#include "capture/ar/ar_session.h"
#include "engine/core/assets/templates.h"
#include "engine/core/input.h"
#include "engine/graphics/screen.h"
#include "engine/ui/touches.h"
#include "kit/tools/scene_tools.h"

#include <glm/gtc/quaternion.hpp>

namespace {

class SimulatedRoom final : public System, public ARSession
{
public:
    static constexpr Phase RunsIn = Phase::Contacts;

    State SystemState() const override
    {
        if (!WLModuleManager::Instance || !WLModuleManager::Settings().SimulateARRoom)
            return State::Unsupported;
        return m_Room && !m_IsPaused ? State::Tracking : State::Ready;
    }

    Permission CheckPermission() const override { return m_Permission; }
    Permission RequestPermission() override { return m_Permission = Permission::Granted; }
    void OpenSettings() override { m_Permission = Permission::Granted; } // As a tester would there.

    void Start(SceneObject& camera) override
    {
        m_Camera = camera;
        m_Room = Instantiate(*NeedAsset<Template>("capture/room"), camera.Parent());
        KSCoreTools::SetLayer(*m_Room, camera.Layer());
        camera.Position({0, EyeHeight, 0});
        camera.Euler({0, 0, 0});
        m_IsPaused = false;
    }
    void Stop() override { Destroy(std::exchange(m_Room, nullptr).Get()); }
    void Pause(bool pause) override { m_IsPaused = pause; }

    void DetectPlanes(bool detect) override { SetActive(m_Room ? m_Room->Find("Plane") : nullptr, detect); }

    std::optional<Vec3> Raycast(Vec3 origin, Vec3 direction) const override
    {
        if (!m_Room || direction.y >= 0)
            return std::nullopt;
        const Vec3 floor = m_Room->WorldPosition();
        const Vec3 point = origin + direction * ((floor.y - origin.y) / direction.y);
        const bool isInside = std::abs(point.x - floor.x) <= HalfWidth && std::abs(point.z - floor.z) <= HalfWidth;
        return isInside ? std::optional(point) : std::nullopt;
    }

    SceneObject& AddAnchor(Vec3 position, const Quat& rotation) override
    {
        SceneObject& anchor = World::Current().Create("Anchor");
        anchor.Position(position);
        anchor.Rotation(rotation);
        anchor.Parent(m_Camera->Parent(), true);
        return anchor;
    }

    // In real time: walking back is what ends the pause.
    void Frame() override
    {
        constexpr float DegreesPerScreen = 120, WalkingSpeed = 2;
        if (!m_Room || m_IsPaused)
            return;
        Vec3 angles = m_Camera->Euler();
        if (const auto& touches = Touches::Current().All(); !touches.empty() && !touches[0].OverInterface)
            angles += Vec3(touches[0].Delta.y, touches[0].Delta.x, 0) * (DegreesPerScreen / Screen::Size().y);
        m_Camera->Euler({std::clamp(angles.x, -80.0f, 89.0f), angles.y, 0});

        const Input& input = World::Current().Get<Input>();
        const Vec3 step(input.IsHeld('D') - input.IsHeld('A'), 0, input.IsHeld('W') - input.IsHeld('S'));
        const Vec3 position =
            m_Camera->Position() + FromEuler({0, angles.y, 0}) * step * WalkingSpeed * Time::UnscaledDelta();
        m_Camera->Position(glm::clamp(position, Vec3(0.5f - HalfWidth), Vec3(HalfWidth - 0.5f)));
    }

private:
    static constexpr float EyeHeight = 1.5f, HalfWidth = 8;

    Ref<SceneObject> m_Camera, m_Room;
    Permission m_Permission = Permission::ShouldAsk;
    bool m_IsPaused = false;
};

REGISTER_SYSTEM(SimulatedRoom);

} // namespace

ARSession& ARSession::Current() { return World::Current().Get<SimulatedRoom>(); }
