// An indexed triangle mesh.
#pragma once

#include "engine/core/reflection/codec.h"
#include "engine/graphics/device_copy.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

struct Vertex
{
    Vec3 Position{0, 0, 0};
    Vec3 Normal{0, 0, 0};
    Vec2 UV{0, 0};                    // 0, 0 is the texture's upper left corner.
    std::uint32_t Color = 0xffffffff; // Red in the lowest byte.
};

std::uint32_t PackColor(const Color& color);
Color UnpackColor(std::uint32_t packed);

struct SphereBounds
{
    Vec3 Center{0, 0, 0};
    float Radius = 0;
};

class Mesh : public HasDeviceCopy
{
public:
    const std::vector<Vertex>& Vertices() const { return m_Vertices; }
    // Three for each triangle; front faces wind clockwise.
    const std::vector<std::uint32_t>& Indices() const { return m_Indices; }

    // Write access; marks the mesh for another upload.
    std::vector<Vertex>& ChangeVertices();
    std::vector<std::uint32_t>& ChangeIndices();
    std::uint32_t Revision() const { return m_Revision; }

    // Computed lazily after a change.
    const SphereBounds& BoundingSphere() const;

    // The next level of detail, used when the mesh's radius on screen is at most this many pixels.
    std::shared_ptr<const Mesh> Coarser;
    float CoarserUpTo = 0;

private:
    std::vector<Vertex> m_Vertices;
    std::vector<std::uint32_t> m_Indices;
    std::uint32_t m_Revision = 0;
    mutable std::optional<SphereBounds> m_Bounds;
};

// Primitives of one metre, centred on the origin. Meshes are shared.
enum class Shape
{
    Box,
    Sphere,
    Capsule,
    Cylinder,
    Cone,
    Torus,
    Plane,
    Gem,
    Quad,  // Upright, seen from -z: for billboards.
    Block, // A box with rounded edges.
    Dome,
    Bell,  // A cone cut off at the top.
    Drop,  // Tip up; flattened it is a leaf or a feather.
    Horn,  // A cone whose tip curves one metre towards +z.
    Ring,  // A thin torus.
    Shard, // An octahedron.
    Rock,
    Star // Faces +z.
};
inline EnumNames Names(Shape)
{
    return {"Box",   "Sphere", "Capsule", "Cylinder", "Cone", "Torus", "Plane", "Gem",  "Quad",
            "Block", "Dome",   "Bell",    "Drop",     "Horn", "Ring",  "Shard", "Rock", "Star"};
}
std::shared_ptr<const Mesh> ShapeMesh(Shape shape);
