#include "tests/engine/ui/canvas_fixture.h"

REGISTER_COMPONENT(Letters, "Letters");

Vec2 Letters::PreferredSize(float width) const
{
    const int perLine = width > 0 ? std::max(static_cast<int>(width / 10), 1) : m_Count;
    const int lines = (m_Count + perLine - 1) / perLine;
    return {10 * std::min(m_Count, perLine), 20 * lines};
}

void Letters::Build(GraphicMesh& mesh)
{
    ++s_Builds;
    for (int i = 0; i < m_Count; ++i)
        mesh.AddQuad(Transform().Area(), {{0, 0}, {1, 1}}, Tint());
}
