#include "engine/ui/layout/row_column.h"

#include <cmath>

REGISTER_COMPONENT(Row, "Row");
REGISTER_COMPONENT(Column, "Column");

Vec2 LineLayout::MeasureChildren(const std::vector<CanvasNode*>& children, Vec2 room) const
{
    return Total(Sizes(children, room));
}

void LineLayout::ArrangeChildren(const std::vector<CanvasNode*>& children, const Rect& room) const
{
    const std::vector<Vec2> sizes = Sizes(children, room.Size);
    const Vec2 align = PointOf(Align);
    const Vec2 rest = room.Size - Total(sizes);
    const Vec2 corner(room.Min.x, room.Max().y); // The top left corner: both directions start there.
    float along = m_Axis == 0 ? rest.x * align.x : rest.y * (1 - align.y);
    for (std::size_t i = 0; i < children.size(); ++i) {
        const Vec2 size = sizes[i];
        const Vec2 offset = m_Axis == 0 ? Vec2(along, (room.Size.y - size.y) * (1 - align.y))
                                        : Vec2((room.Size.x - size.x) * align.x, along);
        children[i]->PlaceAt({corner + Vec2(offset.x, -offset.y - size.y), size});
        along += size[m_Axis] + Spacing[m_Axis];
    }
}

// Widths come first, since the height of a text depends on its width.
std::vector<Vec2> LineLayout::Sizes(const std::vector<CanvasNode*>& children, Vec2 room) const
{
    std::vector<Vec2> sizes(children.size(), Vec2(0));
    std::vector<SizeRequest> wishes(children.size());
    for (int axis = 0; axis < 2; ++axis) {
        for (std::size_t i = 0; i < children.size(); ++i)
            wishes[i] = children[i]->RequestedSize(sizes[i].x);
        if (axis == m_Axis) {
            const std::vector<float> shares = Share(children, wishes, room[axis]);
            for (std::size_t i = 0; i < children.size(); ++i)
                sizes[i][axis] = shares[i];
            continue;
        }
        for (std::size_t i = 0; i < children.size(); ++i) {
            const SizeRequest& wish = wishes[i];
            const bool fills =
                std::isfinite(room[axis]) && (Mode(axis) == ChildSize::Stretched || wish.Flexible[axis] > 0);
            sizes[i][axis] = Mode(axis) == ChildSize::Fixed ? children[i]->Transform.SizeDelta()[axis]
                             : fills                        ? room[axis]
                                     : std::max(std::min(wish.Preferred[axis], room[axis]), wish.Min[axis]);
        }
    }
    return sizes;
}

// Distributes the space along the line.
std::vector<float> LineLayout::Share(const std::vector<CanvasNode*>& children, const std::vector<SizeRequest>& wishes,
                                     float room) const
{
    const std::size_t count = children.size();
    const ChildSize mode = Mode(m_Axis);
    std::vector<float> sizes(count);
    for (std::size_t i = 0; i < count; ++i)
        sizes[i] = mode == ChildSize::Fixed ? children[i]->Transform.SizeDelta()[m_Axis] : wishes[i].Preferred[m_Axis];
    if (mode == ChildSize::Fixed || !std::isfinite(room) || count == 0)
        return sizes;
    room -= Spacing[m_Axis] * static_cast<float>(count - 1);

    if (mode == ChildSize::Stretched) {
        // Children that need more than their share get their minimum first; the others share the rest.
        std::vector<bool> settled(count, false);
        for (bool again = true; again;) {
            again = false;
            float left = room, weights = 0;
            for (std::size_t i = 0; i < count; ++i) {
                left -= settled[i] ? sizes[i] : 0;
                weights += settled[i] ? 0 : std::max(wishes[i].Flexible[m_Axis], 1.0f);
            }
            for (std::size_t i = 0; i < count; ++i) {
                if (settled[i])
                    continue;
                sizes[i] = left * std::max(wishes[i].Flexible[m_Axis], 1.0f) / weights;
                if (sizes[i] < wishes[i].Min[m_Axis]) {
                    sizes[i] = wishes[i].Min[m_Axis];
                    settled[i] = again = true;
                }
            }
        }
        return sizes;
    }

    float used = 0, flexible = 0, spare = 0;
    for (std::size_t i = 0; i < count; ++i) {
        used += sizes[i];
        flexible += wishes[i].Flexible[m_Axis];
        spare += sizes[i] - wishes[i].Min[m_Axis];
    }
    const float rest = room - used;
    for (std::size_t i = 0; i < count; ++i) {
        if (rest > 0 && flexible > 0)
            sizes[i] += rest * wishes[i].Flexible[m_Axis] / flexible;
        else if (rest < 0 && spare > 0)
            sizes[i] -= std::min(-rest / spare, 1.0f) * (sizes[i] - wishes[i].Min[m_Axis]);
    }
    return sizes;
}

Vec2 LineLayout::Total(const std::vector<Vec2>& sizes) const
{
    Vec2 total(0);
    for (const Vec2 size : sizes) {
        total[m_Axis] += size[m_Axis] + Spacing[m_Axis];
        total[1 - m_Axis] = std::max(total[1 - m_Axis], size[1 - m_Axis]);
    }
    if (!sizes.empty())
        total[m_Axis] -= Spacing[m_Axis];
    return total;
}
