/*
 * Holds triangle data together with what depends on it: a revision that counts requests for write
 * access, and a bounding sphere that is computed when asked for and dropped when the vertices may
 * change.
 */
#include "engine/graphics/mesh.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <limits>

std::uint32_t PackColor(const Color& color)
{
    // Clamping comes first, or a part above 1 would spill into the next byte. Red 1, green 0.5,
    // blue 0, alpha 1 packs to 0xff0080ff.
    const auto byte = [](float part) {
        return static_cast<std::uint32_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255));
    };
    return byte(color.R) | byte(color.G) << 8 | byte(color.B) << 16 | byte(color.A) << 24;
}

Color UnpackColor(std::uint32_t packed)
{
    const auto part = [packed](int shift) { return static_cast<float>(packed >> shift & 255) / 255; };
    return {part(0), part(8), part(16), part(24)};
}

std::vector<Vertex>& Mesh::ChangeVertices()
{
    // Counted when the reference is handed out, not when it is written to, so ask again for later
    // edits.
    ++m_Revision;
    m_Bounds.reset();
    return m_Vertices;
}

const SphereBounds& Mesh::BoundingSphere() const
{
    if (!m_Bounds) {
        // Without vertices the two extremes cancel out, which leaves a sphere of radius 0 at the
        // origin.
        Vec3 low(std::numeric_limits<float>::max()), high = -low;
        for (const Vertex& vertex : m_Vertices) {
            low = glm::min(low, vertex.Position);
            high = glm::max(high, vertex.Position);
        }
        // The centre is the middle of the bounding box, not the smallest sphere's; the radius then
        // reaches the farthest vertex.
        m_Bounds = SphereBounds{(low + high) / 2.0f};
        float squared = 0;
        for (const Vertex& vertex : m_Vertices) {
            const Vec3 offset = vertex.Position - m_Bounds->Center;
            squared = std::max(squared, glm::dot(offset, offset));
        }
        m_Bounds->Radius = std::sqrt(squared);
    }
    return *m_Bounds;
}

std::vector<std::uint32_t>& Mesh::ChangeIndices()
{
    ++m_Revision;
    return m_Indices;
}
