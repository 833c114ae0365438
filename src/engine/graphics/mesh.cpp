#include "engine/graphics/mesh.h"

#include <algorithm>
#include <cmath>

std::uint32_t PackColor(const Color& color)
{
    const auto byte = [](float part) {
        return static_cast<std::uint32_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255));
    };
    return byte(color.R) | byte(color.G) << 8 | byte(color.B) << 16 | byte(color.A) << 24;
}

std::vector<Vertex>& Mesh::ChangeVertices()
{
    ++m_Revision;
    return m_Vertices;
}

std::vector<std::uint32_t>& Mesh::ChangeIndices()
{
    ++m_Revision;
    return m_Indices;
}
