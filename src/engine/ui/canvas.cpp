#include "engine/ui/canvas.h"

#include "engine/core/guard.h"
#include "engine/graphics/screen.h"

#include <glm/geometric.hpp>

#include <cmath>

REGISTER_COMPONENT(Canvas, "Canvas");
REGISTER_SYSTEM(Canvases);

void Canvases::Frame()
{
    for (Canvas* canvas : m_All)
        canvas->Rebuild();
}

float Canvas::PixelsPerUnit()
{
    const Vec2 pixels = Screen::Size();
    return std::min(pixels.x / 900, pixels.y / 1600);
}

Canvas* Canvas::Of(const SceneObject& object)
{
    const RectTransform* transform = RectTransform::Of(object);
    return transform ? transform->m_Node->On.Get() : nullptr;
}

// Life cycle

void Canvas::OnCreate() { RectTransform::Ensure(Object()); }

bool Canvas::Nested() const { return Object().Parent() && Object().Parent()->GetInParents<Canvas>(); }

void Canvas::OnEnable()
{
    if (Nested())
        return;
    Drawable::OnEnable();
    World::Current().Get<Canvases>().m_All.push_back(this);
    RectTransform& transform = *RectTransform::Of(Object());
    transform.m_Node->On = this;
    transform.PartsChanged();
    transform.ChildrenChanged();
}

void Canvas::OnDisable()
{
    Drawable::OnDisable();
    if (std::erase(World::Current().Get<Canvases>().m_All, this) && !InWorld)
        Object().Scale(Vec3(1)); // Drops the screen's scale.
}

// Dirty marking

void Canvas::MarkLayout(RectTransform& transform)
{
    CanvasNode& node = *transform.m_Node;
    Canvas* canvas = node.On.Get();
    if (!canvas || node.LayoutMarked)
        return;
    node.LayoutMarked = true;
    canvas->m_LayoutMarks.push_back(transform);
}

void Canvas::MarkLook(RectTransform& transform)
{
    CanvasNode& node = *transform.m_Node;
    Canvas* canvas = node.On.Get();
    if (!canvas || node.LookMarked)
        return;
    node.LookMarked = true;
    canvas->m_LookMarks.push_back(transform);
}

void Canvas::MarkGraphic(Graphic& graphic)
{
    if (const RectTransform* transform = RectTransform::Of(graphic.Object()))
        if (Canvas* canvas = transform->m_Node->On.Get())
            canvas->m_ChangedGraphics.push_back(graphic);
}

void Canvas::Hide(Graphic& graphic)
{
    if (Canvas* canvas = graphic.m_ShownOn.Get())
        canvas->m_Mesh.Hide(graphic);
}

// Layout

void Canvas::Refresh(CanvasNode& node, std::vector<CanvasNode*>& changed)
{
    SceneObject& object = node.Transform.Object();
    if (std::exchange(node.PartsDirty, false)) {
        node.Graphics.clear();
        node.Arranges = nullptr;
        node.Item = nullptr;
        node.Fits = nullptr;
        node.Masks = nullptr;
        node.Groups = nullptr;
        node.Controls = nullptr;
        for (const auto& component : object.Components())
            if (component->Running())
                if (auto* part = dynamic_cast<RectPart*>(component.get()))
                    part->Join(node);
        node.Rearrange = true;
        node.Transform.LookChanged();
    }
    if (!std::exchange(node.ChildrenDirty, false))
        return;
    if (node.Arranges)
        node.Rearrange = true; // What follows a hidden child moves up.
    node.Children.clear();
    for (std::size_t i = 0; i < object.ChildCount(); ++i) {
        RectTransform* transform = RectTransform::Of(object.Child(i));
        if (!transform || !transform->Running())
            continue;
        CanvasNode& child = *transform->m_Node;
        node.Children.push_back(&child);
        if (child.Parent == &node && child.On == this)
            continue;
        child.Unlink();
        child.Parent = &node;
        child.On = this;
        child.PartsDirty = child.ChildrenDirty = true;
        child.InvalidateSizes();
        changed.push_back(&child);
        Refresh(child, changed);
    }
}

void Canvas::PlaceRoot(CanvasNode& node)
{
    if (InWorld) {
        node.Place(Object().Position(), node.Transform.SizeDelta());
        return;
    }
    const float scale = PixelsPerUnit();
    m_Screen = Screen::Size();
    Object().Scale(Vec3(scale));
    node.Place(m_Screen * node.Transform.Pivot(), m_Screen / scale);
}

void Canvas::RebuildLayout()
{
    RectTransform& root = *RectTransform::Of(Object());
    if (!InWorld && m_Screen != Screen::Size())
        root.LayoutChanged();

    // A layout pass may dirty more nodes, which get another pass; what doesn't settle waits for the next frame.
    for (int round = 0; round < 4 && !m_LayoutMarks.empty(); ++round) {
        std::vector<CanvasNode*> changed;
        for (const Ref<RectTransform>& mark : std::exchange(m_LayoutMarks, {})) {
            CanvasNode* node = mark ? mark->m_Node.get() : nullptr;
            if (!node || node->On != this)
                continue;
            node->LayoutMarked = false;
            changed.push_back(node);
            Refresh(*node, changed);
        }
        // Up to the layout root: everything in between depends on what changed.
        for (CanvasNode*& node : changed) {
            node->InvalidateSizes();
            while (node->Arranged()) {
                node = node->Parent;
                node->InvalidateSizes();
                node->Rearrange = true;
            }
        }
        for (CanvasNode* node : changed) {
            if (node->Parent)
                node->PlaceByAnchors();
            else if (&node->Transform == &root)
                PlaceRoot(*node);
        }
    }
}

// Mesh

void Canvas::Rebuild()
{
    RebuildLayout();
    const std::vector<Resized> resized = std::exchange(m_Resized, {});
    for (const Ref<RectTransform>& mark : std::exchange(m_LookMarks, {}))
        if (mark && mark->m_Node->LookMarked && mark->m_Node->On == this)
            ShowBelow(*mark->m_Node);
    for (const Ref<Graphic>& graphic : std::exchange(m_ChangedGraphics, {}))
        if (graphic && graphic->m_Dirty && graphic->Running())
            Show(*graphic, graphic->Transform().m_Node->Look);
    // Text is rasterized again once its scale has settled, not at every step of an animation.
    for (const auto& [graphic, scale] : resized)
        if (graphic && graphic->Running() && graphic->m_Scale == scale) {
            graphic->m_BuiltScale = scale;
            Show(*graphic, graphic->Transform().m_Node->Look);
        }
    if (std::exchange(m_MeshDirty, false)) {
        m_Mesh.Clear();
        MergeBelow(*RectTransform::Of(Object())->m_Node);
    }
}

void Canvas::ShowBelow(CanvasNode& node)
{
    node.LookMarked = false;
    node.Inherit();
    for (Graphic* graphic : node.Graphics)
        Show(*graphic, node.Look);
    for (CanvasNode* child : node.Children)
        ShowBelow(*child);
}

void Canvas::Show(Graphic& graphic, const CanvasLook& look)
{
    if (graphic.SnapsToPixels()) {
        constexpr float MinScale = 0.5f; // Anything smaller is probably scaling in or out.
        const float scale = glm::length(Vec3(look.ToCanvas[0]));
        if (scale >= MinScale && std::abs(scale - graphic.m_Scale) > 0.001f) {
            graphic.m_Scale = scale;
            m_Resized.push_back({graphic, scale});
        }
    }
    const float pixels = PixelsPerUnit() * graphic.m_BuiltScale;
    const bool otherSize = std::exchange(graphic.m_BuiltFor, pixels) != pixels;
    if (std::exchange(graphic.m_Dirty, false) || otherSize) {
        graphic.m_Mesh.Vertices.clear();
        graphic.m_Mesh.Indices.clear();
        Guard(graphic, [&] {
            graphic.Build(graphic.m_Mesh);
            graphic.m_Texture = graphic.Shown();
        });
    }
    graphic.m_ShownOn = this;
    m_MeshDirty = m_MeshDirty || !m_Mesh.Update(graphic, look);
}

void Canvas::MergeBelow(CanvasNode& node)
{
    for (Graphic* graphic : node.Graphics)
        m_Mesh.Add(*graphic, node.Look);
    for (CanvasNode* child : node.Children)
        MergeBelow(*child);
}

void Canvas::Draw(std::vector<DrawItem>& items) { m_Mesh.Draw(items, Object().ToWorld()); }

std::optional<int> Canvas::ScreenOrder() const { return InWorld ? std::nullopt : std::optional(Order); }

SceneObject* Canvas::ObjectAt(Vec2 point) const
{
    const Graphic* graphic = m_Mesh.At(point);
    return graphic ? &graphic->Object() : nullptr;
}
