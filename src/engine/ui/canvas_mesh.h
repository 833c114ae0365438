// All triangles of a canvas in one mesh, in tree order. A changed graphic is rewritten in its own slot.
#pragma once

#include "engine/ui/canvas_node.h"
#include "engine/ui/graphic.h"

#include <map>

class CanvasMesh
{
public:
    // Everything visible must be added again, in tree order.
    void Clear();
    void Add(Graphic& graphic, const CanvasLook& look);

    // False when it has no slot yet or has outgrown it: the whole mesh must be merged again.
    bool Update(Graphic& graphic, const CanvasLook& look);
    void Hide(Graphic& graphic);

    void Draw(std::vector<DrawItem>& items, const Mat4& toWorld);
    Graphic* At(Vec2 point) const;

private:
    struct Slot
    {
        Ref<Graphic> Owner;
        std::uint32_t FirstVertex, VertexCapacity, FirstIndex, IndexCapacity;
        bool Shown = false;   // A hidden object keeps its slot.
        bool Visible = false; // It has triangles there, and they aren't all transparent.
        Asset<Texture> Picture;
        CanvasLook Look;
        Rect Bounds; // The bounds of its triangles, in canvas units.
    };
    struct Batch
    {
        const ::Material* Material;
        std::optional<Rect> Clip;
        std::uint32_t FirstIndex, IndexCount;
    };
    Slot* SlotOf(const Graphic& graphic);
    void Write(Slot& slot, const Graphic& graphic, const CanvasLook& look);
    void MakeBatches();

    Mesh m_Mesh;
    std::vector<Slot> m_Slots;
    std::vector<Batch> m_Batches;
    std::map<Asset<Texture>, Material> m_Materials;
    bool m_BatchesDirty = false;
};
