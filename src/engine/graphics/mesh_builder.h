// Builds meshes in code, with vertex colours: one mesh and one draw call can hold a whole street of houses.
//
//   MeshBuilder town;
//   town.AddFace(roofCorners, {0, 1, 0}, roofColor);
//   town.Append(*ShapeMesh(Shape::Cone), Compose(treePosition, {1, 0, 0, 0}, treeSize), leafColor);
//   renderer.Show(town.Build());
#pragma once

#include "engine/graphics/mesh.h"

#include <span>

class MeshBuilder
{
public:
    // Returns the vertex's index.
    std::uint32_t Add(Vec3 position, Vec3 normal, Vec2 uv = {0, 0}, const Color& color = {});

    // Wound so that the front is where the normals point. Degenerate triangles are skipped.
    void AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c);
    void AddQuad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d);

    // A convex, flat-shaded polygon with vertices of its own.
    void AddFace(std::span<const Vec3> corners, Vec3 normal, const Color& color);

    // A transformed copy of another mesh, its vertex colours multiplied by the tint.
    void Append(const Mesh& mesh, const Mat4& transform, const Color& tint = {});

    bool Empty() const { return m_Indices.empty(); }
    std::shared_ptr<Mesh> Build(); // Leaves the builder empty.

private:
    std::vector<Vertex> m_Vertices;
    std::vector<std::uint32_t> m_Indices;
};
