#include "engine/graphics/framing.h"

#include "engine/core/scene_object.h"

#include <glm/common.hpp>
#include <glm/gtc/quaternion.hpp>

#include <algorithm>
#include <cmath>

bool FrameInView(Camera& camera, const std::vector<Drawable*>& bodies, float aspect, float fill)
{
    std::vector<DrawItem> items;
    for (Drawable* body : bodies)
        if (!body->ScreenOrder())
            body->Draw(items);

    const Quat rotation = camera.Object().WorldRotation();
    const Mat4 toCamera = glm::mat4_cast(glm::conjugate(rotation));
    std::vector<Vec3> places;
    Vec3 low(INFINITY), high(-INFINITY);
    for (const DrawItem& item : items) {
        const Mesh* mesh = item.Mesh;
        while (mesh->Coarser) // The coarsest LOD is accurate enough.
            mesh = mesh->Coarser.get();
        const Mat4 toView = toCamera * item.ToWorld;
        for (const Vertex& vertex : mesh->Vertices()) {
            const Vec3 place = places.emplace_back(toView * Vec4(vertex.Position, 1));
            low = glm::min(low, place);
            high = glm::max(high, place);
        }
    }
    if (places.empty())
        return false;

    const Vec3 middle = (low + high) / 2.0f;
    const float up = std::tan(glm::radians(camera.FieldOfView / 2)) * fill, right = up * aspect;
    float distance = 0;
    for (const Vec3 place : places) {
        const Vec3 from = place - middle;
        distance = std::max({distance, std::abs(from.x) / right - from.z, std::abs(from.y) / up - from.z});
    }
    camera.Object().WorldPosition(rotation * (middle - Vec3(0, 0, distance)));
    camera.Far = std::max(camera.Far, distance * 2);
    return true;
}
