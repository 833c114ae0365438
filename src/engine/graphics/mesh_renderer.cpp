/*
 * Adds at most one draw item, which borrows the mesh and the material, so both must outlive it.
 */
#include "engine/graphics/mesh_renderer.h"

#include "engine/core/scene_object.h"

REGISTER_COMPONENT(MeshRenderer, "Mesh");

void MeshRenderer::Shape(::Shape shape)
{
    m_Shape = shape;
    m_Mesh = ShapeMesh(shape);
}

void MeshRenderer::Draw(std::vector<DrawItem>& items)
{
    if (m_Mesh)
        items.push_back({.Mesh = m_Mesh.get(), .Material = &ShownMaterial(), .ToWorld = Object().ToWorld()});
}
