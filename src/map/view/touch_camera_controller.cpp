// A free camera over the ground: one finger pans, two zoom and twist. It is attached to a camera and moves the camera's
// parent. The shipped game doesn't use it.
#include "engine/core/scene_object.h"
#include "engine/ui/screen_point.h"
#include "engine/ui/touches.h"

#include <glm/gtc/quaternion.hpp>

class TouchCameraController final : public Component
{
public:
    void OnUpdate() override
    {
        const std::vector<Touch>& touches = Touches::Current().All();
        if (std::ranges::any_of(touches, &Touch::Began)) // The set of fingers changed: the gesture restarts.
            return;
        if (touches.size() == 1)
            Pan(touches[0]);
        else if (touches.size() == 2)
            ZoomAndTwist(Touches::Current().GetPinch());
    }

private:
    static std::optional<Vec3> OnGround(const std::optional<Camera::Ray>& ray)
    {
        if (!ray || ray->Direction.y >= 0)
            return std::nullopt;
        return ray->Origin - ray->Direction * (ray->Origin.y / ray->Direction.y);
    }

    // The ground stays under the finger.
    void Pan(const Touch& touch)
    {
        const Camera& camera = *Object().Get<Camera>();
        const auto from = OnGround(RayOf(camera, touch.Position - touch.Delta)),
                   to = OnGround(RayOf(camera, touch.Position));
        if (SceneObject& rig = *Object().Parent(); from && to)
            rig.Position(rig.Position() + *from - *to);
    }

    // Both pivot on the ground in the middle of the view.
    void ZoomAndTwist(const std::optional<Pinch>& pinch)
    {
        const Vec3 eye = Object().WorldPosition();
        const auto pivot = OnGround(Camera::Ray{eye, Object().WorldRotation() * Vec3(0, 0, 1)});
        if (!pinch || !pivot || pinch->Scale <= 0)
            return;
        SceneObject& rig = *Object().Parent();
        const Vec3 zoomed = rig.Position() + (*pivot - eye) * (1 - 1 / pinch->Scale);
        const Quat turn = FromEuler({0, -pinch->Twist, 0});
        rig.Position(*pivot + turn * (zoomed - *pivot));
        rig.Rotation(turn * rig.Rotation());
    }
};

REGISTER_COMPONENT(TouchCameraController, "TouchCamera");
