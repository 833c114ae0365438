#include "engine/effects/ribbon.h"

#include "engine/core/clock.h"
#include "engine/core/vectors.h"

REGISTER_COMPONENT(LineRenderer, "Line");
REGISTER_COMPONENT(TrailRenderer, "Trail");

Ribbon::Ribbon()
{
    Shader = ::Shader::Unlit;
    Blend = ::Blend::Alpha;
}

void Ribbon::Face(const Camera& camera) { m_Eye = camera.Object().WorldPosition(); }

void Ribbon::DrawThrough(std::vector<Vec3> points, bool closed, std::vector<DrawItem>& items)
{
    if (closed && !points.empty())
        points.push_back(points.front());
    points.erase(std::unique(points.begin(), points.end()), points.end());
    float length = 0;
    for (std::size_t i = 1; i < points.size(); ++i)
        length += glm::distance(points[i - 1], points[i]);
    if (length <= 0)
        return;

    std::vector<Vertex>& vertices = m_Mesh.ChangeVertices();
    std::vector<std::uint32_t>& indices = m_Mesh.ChangeIndices();
    vertices.clear();
    indices.clear();
    const std::size_t last = points.size() - 1;
    const float halfWidth = Width * MaxScale(Object().ToWorld()) / 2;
    float covered = 0;
    for (std::size_t i = 0; i <= last; ++i) {
        const Vec3 point = points[i];
        const Vec3 before = points[i > 0 ? i - 1 : closed ? last - 1 : 0];
        const Vec3 after = points[i < last ? i + 1 : closed ? 1 : last];
        if (i > 0)
            covered += glm::distance(before, point);
        const float along = covered / length;
        const Vec3 normal = Flat ? Vec3(0, 1, 0) : Normalized(m_Eye - point);
        const Vec3 tangent = Normalized(point - before) + Normalized(after - point);
        const Vec3 side = Normalized(glm::cross(tangent, normal)) * (halfWidth * WidthAlong.At(along));
        const std::uint32_t color = PackColor(Colors.At(along));
        const auto next = static_cast<std::uint32_t>(vertices.size());
        vertices.push_back({point + side, normal, {along, 0}, color});
        vertices.push_back({point - side, normal, {along, 1}, color});
        if (i > 0)
            indices.insert(indices.end(), {next - 2, next, next + 1, next - 2, next + 1, next - 1});
    }
    items.push_back({.Mesh = &m_Mesh, .Material = &ShownMaterial()});
}

void LineRenderer::Draw(std::vector<DrawItem>& items)
{
    std::vector<Vec3> points = Points;
    if (!InWorld)
        for (Vec3& point : points)
            point = Object().ToWorld() * Vec4(point, 1);
    DrawThrough(std::move(points), Closed, items);
}

void TrailRenderer::OnDisable()
{
    Ribbon::OnDisable();
    Clear();
}

void TrailRenderer::OnLateUpdate()
{
    const Vec3 position = Object().WorldPosition();
    if (m_Samples.empty() || glm::distance(m_Samples.front().Position, position) >= MinDistance)
        m_Samples.push_front({position, Time::Now()});

    // The tail slides towards the next point instead of vanishing a segment at a time.
    const double oldest = Time::Now() - Lifetime;
    while (m_Samples.size() > 1 && m_Samples[m_Samples.size() - 2].Time <= oldest)
        m_Samples.pop_back();
    if (Sample& tail = m_Samples.back(); tail.Time < oldest) {
        const Sample next = m_Samples.size() > 1 ? m_Samples[m_Samples.size() - 2] : Sample{position, Time::Now()};
        tail.Position +=
            (next.Position - tail.Position) * static_cast<float>((oldest - tail.Time) / (next.Time - tail.Time));
        tail.Time = oldest;
    }
}

void TrailRenderer::Draw(std::vector<DrawItem>& items)
{
    std::vector<Vec3> points{Object().WorldPosition()};
    for (const Sample& sample : m_Samples)
        points.push_back(sample.Position);
    DrawThrough(std::move(points), false, items);
}
