/*
 * Collects vertices and indices until Build moves them into a mesh. Faces, quads and appended
 * meshes all end in AddTriangle, which settles the winding by the vertex normals, so callers need
 * correct normals but not a particular turning direction.
 */
#include "engine/graphics/mesh_builder.h"

#include "engine/core/vectors.h"

#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include <utility>

std::uint32_t MeshBuilder::Add(Vec3 position, Vec3 normal, Vec2 uv, const Color& color)
{
    m_Vertices.push_back({position, normal, uv, PackColor(color)});
    return static_cast<std::uint32_t>(m_Vertices.size() - 1);
}

void MeshBuilder::AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c)
{
    const Vec3 origin = m_Vertices[a].Position;
    const Vec3 across = glm::cross(m_Vertices[b].Position - origin, m_Vertices[c].Position - origin);
    // The cross product is twice the triangle's area long. Slivers go here, also the empty half of
    // a quad whose two corners meet in a tip.
    if (glm::dot(across, across) < 1e-12f)
        return;
    // Normals that sum to zero leave the given order as it is.
    if (glm::dot(across, m_Vertices[a].Normal + m_Vertices[b].Normal + m_Vertices[c].Normal) < 0)
        std::swap(b, c);
    m_Indices.insert(m_Indices.end(), {a, b, c});
}

void MeshBuilder::AddQuad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d)
{
    // The corners must go round the outline, since a to c is the diagonal.
    AddTriangle(a, b, c);
    AddTriangle(a, c, d);
}

void MeshBuilder::AddFace(std::span<const Vec3> corners, Vec3 normal, const Color& color)
{
    const auto first = static_cast<std::uint32_t>(m_Vertices.size());
    for (const Vec3& corner : corners)
        Add(corner, normal, {0, 0}, color);
    for (std::uint32_t i = 2; i < corners.size(); ++i)
        AddTriangle(first, first + i - 1, first + i);
}

void MeshBuilder::Append(const Mesh& mesh, const Mat4& transform, const Color& tint)
{
    // A transform flattened to zero volume has no inverse for the normals.
    if (glm::determinant(glm::mat3(transform)) == 0)
        return;
    const auto first = static_cast<std::uint32_t>(m_Vertices.size());
    // The inverse transpose keeps normals perpendicular under uneven scaling: stretching x by 2
    // halves a normal's x. Mirroring needs no special case, because AddTriangle winds each
    // triangle anew.
    const glm::mat3 normalMatrix = glm::transpose(glm::inverse(glm::mat3(transform)));
    for (const Vertex& vertex : mesh.Vertices())
        Add(transform * Vec4(vertex.Position, 1), Normalized(normalMatrix * vertex.Normal), vertex.UV,
            UnpackColor(vertex.Color) * tint);
    const std::vector<std::uint32_t>& indices = mesh.Indices();
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
        AddTriangle(first + indices[i], first + indices[i + 1], first + indices[i + 2]);
}

std::shared_ptr<Mesh> MeshBuilder::Build()
{
    auto mesh = std::make_shared<Mesh>();
    mesh->ChangeVertices() = std::exchange(m_Vertices, {});
    mesh->ChangeIndices() = std::exchange(m_Indices, {});
    return mesh;
}
