// All triangles of a canvas in one mesh, in the order of its tree. A graphic that changes is written anew in its own
// place.
#pragma once

#include "engine/ui/canvas_node.h"
#include "engine/ui/graphic.h"

#include <map>

class CanvasMesh
{
public:
    // Begins anew: everything that shows is to be added again, in the order of the tree.
    void Clear();
    void Add(Graphic& graphic, const CanvasLook& look);

    // False when it has no place yet, or none that is large enough: all must be merged anew.
    bool Update(Graphic& graphic, const CanvasLook& look);
    void Hide(Graphic& graphic);

    void Draw(std::vector<DrawItem>& items, const Mat4& toWorld);
    Graphic* At(Vec2 point) const;

private:
    struct Slot
    {
        Ref<Graphic> Owner;
        std::uint32_t FirstVertex, VertexRoom, FirstIndex, IndexRoom;
        bool Shown = false;   // A hidden object keeps its place.
        bool Visible = false; // It has triangles there, and they aren't all transparent.
        Asset<Texture> Picture;
        CanvasLook Look;
        Rect Bounds; // Of its triangles, in canvas units.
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
    bool m_BatchesStale = false;
};
