#include "engine/graphics/mesh.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <limits>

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
    m_Around.reset();
    return m_Vertices;
}

const Ball& Mesh::Around() const
{
    if (!m_Around) {
        Vec3 low(std::numeric_limits<float>::max()), high = -low;
        for (const Vertex& vertex : m_Vertices) {
            low = glm::min(low, vertex.Position);
            high = glm::max(high, vertex.Position);
        }
        m_Around = Ball{(low + high) / 2.0f};
        for (const Vertex& vertex : m_Vertices)
            m_Around->Radius = std::max(m_Around->Radius, glm::distance(m_Around->Middle, vertex.Position));
    }
    return *m_Around;
}

std::vector<std::uint32_t>& Mesh::ChangeIndices()
{
    ++m_Revision;
    return m_Indices;
}
