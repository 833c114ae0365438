#include "battle/hud/world_mark.h"

#include "engine/ui/rect_transform.h"
#include "engine/ui/screen_point.h"

#include <glm/common.hpp>

REGISTER_COMPONENT(WorldMark, "WorldMark");

void WorldMark::Follow(Ref<SceneObject> target)
{
    m_Target = target;
    Refresh();
}

void WorldMark::StayAt(Vec3 worldPosition)
{
    m_WorldPosition = worldPosition;
    Follow(nullptr);
}

void WorldMark::Refresh()
{
    if (m_Target)
        m_WorldPosition = m_Target->WorldPosition();
    const auto point = PointOn(*Object().Parent(), Scene().ScreenPointOf(m_WorldPosition));
    if (!point)
        return;
    // Rounded to whole units: a mark that barely moves doesn't dirty the canvas.
    RectTransform& rect = RectTransform::Ensure(Object());
    if (const Vec2 position = glm::round(*point + m_OffsetPos); position != rect.AnchoredPosition())
        rect.AnchoredPosition(position);
}
