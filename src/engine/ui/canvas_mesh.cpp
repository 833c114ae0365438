#include "engine/ui/canvas_mesh.h"

#include "engine/graphics/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls/control.h"
#include "engine/ui/pointer.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include <algorithm>

namespace {

std::uint32_t Tinted(std::uint32_t color, std::uint32_t tint, bool gray)
{
    if (gray) {
        const std::uint32_t light = ((color & 255) * 77 + (color >> 8 & 255) * 151 + (color >> 16 & 255) * 28) >> 8;
        color = (color & 0xff000000) | light * 0x010101;
    }
    if (tint == 0xffffffff)
        return color;
    std::uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8)
        result |= ((color >> shift & 255) * (tint >> shift & 255) + 127) / 255 << shift;
    return result;
}

// A slot that has overflowed once gets spare capacity, so that a counting number doesn't force a merge every frame. It
// is rounded up to whole triangles: a part of one would tear those of the next slots.
void GrowCapacity(std::uint32_t& room, std::size_t needed)
{
    if (needed > room)
        room = static_cast<std::uint32_t>(room == 0 ? needed : (needed + needed / 2 + 2) / 3 * 3);
}

// Pixel snapping. The canvas's origin is the middle of the screen.
Vec3 SnapToPixels(Vec3 place)
{
    const float pixels = Canvas::PixelsPerUnit();
    const Vec2 middle = Screen::Size() * 0.5f;
    const Vec2 snapped = (glm::round(Vec2(place) * pixels + middle) - middle) / pixels;
    return {snapped.x, snapped.y, place.z};
}

// A small control is hit beside its edges, too: in each direction it takes taps on as many canvas units as the 7 mm
// that a finger needs have on a phone.
constexpr float FingerSize = 95;

// How far a point lies beside such a control; nullopt where it doesn't reach.
std::optional<float> DistanceForFinger(const Graphic& graphic, Vec2 point, const Mat4& toCanvas)
{
    const Rect area = graphic.Transform().Area().BoundsIn(toCanvas);
    const Vec2 beside = glm::max(glm::abs(point - area.Center()) - area.Size * 0.5f, Vec2(0));
    const Vec2 reach = glm::max((Vec2(FingerSize) - area.Size) * 0.5f, Vec2(0));
    if (beside.x > reach.x || beside.y > reach.y || !graphic.Object().Get<Control>())
        return std::nullopt;
    return glm::length(beside);
}

// Whether a tap on an object may go to the small control beside it: unless something else would react to it.
bool LeavesTapTo(const SceneObject& control, const SceneObject& hit)
{
    const SceneObject* reacting = &hit;
    while (reacting && !reacting->Get<OnClick>() && !reacting->Get<Control>())
        reacting = reacting->Parent();
    return !reacting || control.IsWithin(*reacting);
}

} // namespace

void CanvasMesh::Clear()
{
    m_Mesh.ChangeVertices().clear();
    m_Mesh.ChangeIndices().clear();
    m_Slots.clear();
    m_BatchesDirty = true;
}

void CanvasMesh::Add(Graphic& graphic, const CanvasLook& look)
{
    GrowCapacity(graphic.m_VertexCapacity, graphic.m_Mesh.Vertices.size());
    GrowCapacity(graphic.m_IndexCapacity, graphic.m_Mesh.Indices.size());
    graphic.m_Slot = static_cast<std::uint32_t>(m_Slots.size());
    Slot& slot = m_Slots.emplace_back();
    slot.Owner = graphic;
    slot.FirstVertex = static_cast<std::uint32_t>(m_Mesh.Vertices().size());
    slot.FirstIndex = static_cast<std::uint32_t>(m_Mesh.Indices().size());
    slot.VertexCapacity = graphic.m_VertexCapacity;
    slot.IndexCapacity = graphic.m_IndexCapacity;
    m_Mesh.ChangeVertices().resize(slot.FirstVertex + slot.VertexCapacity);
    m_Mesh.ChangeIndices().resize(slot.FirstIndex + slot.IndexCapacity);
    Write(slot, graphic, look);
}

bool CanvasMesh::Update(Graphic& graphic, const CanvasLook& look)
{
    Slot* slot = SlotOf(graphic);
    if (!slot || graphic.m_Mesh.Vertices.size() > slot->VertexCapacity ||
        graphic.m_Mesh.Indices.size() > slot->IndexCapacity)
        return false;
    Write(*slot, graphic, look);
    return true;
}

// Its slot is kept for when it shows again.
void CanvasMesh::Hide(Graphic& graphic)
{
    Slot* slot = SlotOf(graphic);
    if (!slot || !slot->Shown)
        return;
    slot->Shown = slot->Visible = false;
    m_BatchesDirty = true;
    const auto first = m_Mesh.ChangeIndices().begin() + slot->FirstIndex;
    std::fill(first, first + slot->IndexCapacity, slot->FirstVertex);
}

CanvasMesh::Slot* CanvasMesh::SlotOf(const Graphic& graphic)
{
    const bool known = graphic.m_Slot < m_Slots.size() && m_Slots[graphic.m_Slot].Owner == &graphic;
    return known ? &m_Slots[graphic.m_Slot] : nullptr;
}

void CanvasMesh::Write(Slot& slot, const Graphic& graphic, const CanvasLook& look)
{
    const std::vector<Vertex>& from = graphic.m_Mesh.Vertices;
    Vertex* to = m_Mesh.ChangeVertices().data() + slot.FirstVertex;
    const Vec3 right = Vec3(look.ToCanvas[0]) * look.Shrink, up = Vec3(look.ToCanvas[1]) * look.Shrink;
    const Vec3 forward = look.ToCanvas[2];
    const std::uint32_t tint = PackColor(look.Tint);
    Vec3 origin = Vec3(look.ToCanvas[3]) * look.Shrink + Vec3(look.Shift, 0);
    const auto asBuilt = [&](Vec3 side, Vec3 way) { return glm::distance(side, way * graphic.m_BuiltScale) < 0.001f; };
    if (graphic.SnapsToPixels() && asBuilt(right, {1, 0, 0}) && asBuilt(up, {0, 1, 0}))
        origin = SnapToPixels(origin);
    Vec2 low(from.empty() ? 0 : INFINITY), high = -low;
    bool visible = false;
    const bool gray = look.Gray || graphic.Gray();
    // The normal carries flags for the shader: a long one desaturates, one that points away is additive.
    const Vec3 normal(0, 0, (gray ? 2 : 1) * (graphic.Additive() ? 1 : -1));
    for (std::size_t i = 0; i < from.size(); ++i) {
        const Vec3 at = from[i].Position;
        to[i] = from[i];
        to[i].Position = right * at.x + up * at.y + forward * at.z + origin;
        to[i].Color = Tinted(from[i].Color, tint, gray);
        to[i].Normal = normal;
        visible = visible || to[i].Color >> 24 != 0;
        low = glm::min(low, Vec2(to[i].Position));
        high = glm::max(high, Vec2(to[i].Position));
    }

    // The rest of the slot is filled with degenerate triangles.
    const std::vector<std::uint32_t>& corners = graphic.m_Mesh.Indices;
    std::uint32_t* index = m_Mesh.ChangeIndices().data() + slot.FirstIndex;
    for (std::size_t i = 0; i < slot.IndexCapacity; ++i)
        index[i] = slot.FirstVertex + (visible && i < corners.size() ? corners[i] : 0);

    const Rect bounds{low, high - low};
    if (slot.Visible != visible || slot.Picture != graphic.m_Texture || slot.Look.Clip != look.Clip ||
        (look.Clip && slot.Bounds != bounds))
        m_BatchesDirty = true;
    slot.Shown = true;
    slot.Visible = visible;
    slot.Picture = graphic.m_Texture;
    slot.Look = look;
    slot.Bounds = bounds;
}

// Batching: neighbours with the same texture and clip rectangle share a draw call. A graphic that is clipped away
// entirely doesn't break the batch.
void CanvasMesh::MakeBatches()
{
    m_BatchesDirty = false;
    m_Batches.clear();
    std::map<Asset<Texture>, Material> unused = std::exchange(m_Materials, {});
    bool gap = false; // A graphic with another clip rectangle was skipped after the last batch.
    for (const Slot& slot : m_Slots) {
        if (!slot.Visible)
            continue;
        if (slot.Look.Clip && slot.Look.Clip->Intersection(slot.Bounds).Empty()) {
            gap = gap || m_Batches.empty() || m_Batches.back().Clip != slot.Look.Clip;
            continue;
        }
        auto material = m_Materials.find(slot.Picture);
        if (material == m_Materials.end()) {
            auto node = unused.extract(slot.Picture); // Reuses the material, which the renderer may have cached.
            if (node.empty()) {
                Material made;
                made.Shader = Shader::UI;
                made.Blend = Blend::Alpha;
                made.Picture = slot.Picture;
                material = m_Materials.emplace(slot.Picture, std::move(made)).first;
            } else {
                material = m_Materials.insert(std::move(node)).position;
            }
        }
        if (gap || m_Batches.empty() || m_Batches.back().Material != &material->second ||
            m_Batches.back().Clip != slot.Look.Clip)
            m_Batches.push_back({&material->second, slot.Look.Clip, slot.FirstIndex, 0});
        m_Batches.back().IndexCount = slot.FirstIndex + slot.IndexCapacity - m_Batches.back().FirstIndex;
        gap = false;
    }
}

void CanvasMesh::Draw(std::vector<DrawItem>& items, const Mat4& toWorld)
{
    if (m_BatchesDirty)
        MakeBatches();
    for (const Batch& batch : m_Batches)
        items.push_back({&m_Mesh, batch.Material, toWorld, batch.FirstIndex, batch.IndexCount, batch.Clip});
}

Graphic* CanvasMesh::At(Vec2 point) const
{
    Graphic* hit = nullptr;
    std::vector<std::pair<float, Graphic*>> beside; // The small controls around the point, with their distances.
    for (auto slot = m_Slots.rbegin(); slot != m_Slots.rend(); ++slot) {
        if (!slot->Shown || !slot->Look.Hits || (slot->Look.Clip && !slot->Look.Clip->Contains(point)))
            continue;
        Graphic* graphic = slot->Owner.Get();
        if (!graphic || !graphic->Running() || !graphic->Hits())
            continue;
        const glm::mat2 toCanvas(Vec2(slot->Look.ToCanvas[0]), Vec2(slot->Look.ToCanvas[1]));
        if (glm::determinant(toCanvas) == 0)
            continue; // Edge-on, or scaled to zero.
        const Vec2 inside = glm::inverse(toCanvas) * (point - Vec2(slot->Look.ToCanvas[3]));
        if (graphic->HitsAt(inside)) {
            hit = graphic;
            break;
        }
        if (const auto distance = DistanceForFinger(*graphic, point, slot->Look.ToCanvas))
            beside.emplace_back(*distance, graphic);
    }
    if (hit)
        std::erase_if(beside, [&](const auto& near) { return !LeavesTapTo(near.second->Object(), hit->Object()); });
    return beside.empty() ? hit : std::ranges::min_element(beside)->second;
}
