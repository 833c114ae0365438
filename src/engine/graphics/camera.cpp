#include "engine/graphics/drawing.h"

#include "engine/core/scene_object.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/matrix.hpp>

REGISTER_COMPONENT(Camera, "Camera");

// The view matrix ignores the scale of the camera's parents.
Mat4 Camera::ToView() const
{
    return ViewOffset * glm::inverse(Compose(Object().WorldPosition(), Object().WorldRotation(), Vec3(1)));
}

Mat4 Camera::ToClip(float aspect) const
{
    const float up = OrthographicHeight / 2;
    const Mat4 toClip = up > 0 ? glm::orthoLH_NO(-up * aspect, up * aspect, -up, up, Near, Far)
                               : glm::perspectiveLH_NO(glm::radians(FieldOfView), aspect, Near, Far);
    const float zoom = aspect < MinAspect ? aspect / MinAspect : 1;
    return glm::scale(Mat4(1), Vec3(zoom, zoom, 1)) * toClip;
}

Camera::Ray Camera::RayThrough(Vec2 point, float aspect) const
{
    const Mat4 toWorld = glm::inverse(ToClip(aspect) * ToView());
    const auto at = [&](float depth) {
        const Vec4 place = toWorld * Vec4(point.x * 2 - 1, 1 - point.y * 2, depth, 1);
        return Vec3(place) / place.w;
    };
    const Vec3 origin = at(-1);
    return {origin, glm::normalize(at(1) - origin)};
}

Vec2 Camera::PointOf(Vec3 worldPosition, float aspect) const
{
    const Vec4 clip = ToClip(aspect) * ToView() * Vec4(worldPosition, 1);
    return {(clip.x / clip.w + 1) / 2, (1 - clip.y / clip.w) / 2};
}
