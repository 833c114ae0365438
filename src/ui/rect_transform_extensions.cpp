#include "ui/rect_transform_extensions.h"

#include <glm/common.hpp>

Rect RectTransformExtensions::GetWorldRect(const RectTransform* transform)
{
    if (!transform)
        return {};
    const Rect& area = transform->Area();
    Vec2 low(INFINITY), high(-INFINITY);
    for (const Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(1, 1)}) {
        const Vec2 at(transform->Object().ToWorld() * Vec4(area.Min + area.Size * corner, 0, 1));
        low = glm::min(low, at);
        high = glm::max(high, at);
    }
    return {low, high - low};
}
