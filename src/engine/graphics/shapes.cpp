/*
 * Generates the primitive meshes and shares them through a cache. ShapeMesh calls Make when nobody
 * holds the shape, and Make either assembles faces with a MeshBuilder or has Turned spin an
 * outline, given as strips, about the y axis. Winding is left to the builder, so what the helpers
 * must get right is the normals. The round shapes come as a chain of meshes in which each finer
 * one keeps the next coarser one alive.
 */
#include "engine/graphics/mesh_builder.h"

#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>

#include <array>
#include <cmath>
#include <map>

namespace {

constexpr float Pi = glm::pi<float>();

// A band of a surface of revolution about the y axis, from one ring to the next, with the profile's normals.
struct Strip
{
    struct Ring
    {
        float Radius, Y;
        Vec2 Normal; // Outwards, up.
        bool operator==(const Ring&) const = default;
    };
    Ring Upper, Lower;
};

void AddTurned(MeshBuilder& body, const std::vector<Strip>& strips, int segments, float topY, float height)
{
    const auto addRing = [&](const Strip::Ring& ring) {
        std::vector<std::uint32_t> corners;
        // One corner more than there are segments: the first and last share a place, but u is 0 at
        // one and 1 at the other, so a picture closes without running backwards.
        for (int i = 0; i <= segments; ++i) {
            // A tip belongs to one segment, and takes that segment's normal.
            const float at = static_cast<float>(i) + (ring.Radius > 0 ? 0 : 0.5f);
            const float part = at / static_cast<float>(segments);
            // The seam lies at -z, and a quarter of the way round is +x.
            const float x = std::sin(part * 2 * Pi), z = -std::cos(part * 2 * Pi);
            corners.push_back(body.Add({x * ring.Radius, ring.Y, z * ring.Radius},
                                       {x * ring.Normal.x, ring.Normal.y, z * ring.Normal.x},
                                       {part, (topY - ring.Y) / height}));
        }
        return corners;
    };
    std::vector<std::uint32_t> upper, lower;
    for (const Strip& strip : strips) {
        // A ring is shared only if radius, height and normal all agree. Along an arc they do,
        // which shades it smoothly; where a cylinder's cap meets its side the normals differ, so
        // the rim gets two rings and a hard edge.
        const bool goesOn = &strip != &strips.front() && strip.Upper == (&strip - 1)->Lower;
        upper = goesOn ? std::move(lower) : addRing(strip.Upper);
        lower = addRing(strip.Lower);
        for (int i = 0; i < segments; ++i)
            body.AddQuad(upper[i], upper[i + 1], lower[i + 1], lower[i]);
    }
}

// An arc of the outline: part of a circle around a point beside or on the axis, with smooth normals.
void AddArc(std::vector<Strip>& strips, Vec2 center, float radius, float fromDegrees, float toDegrees, int steps)
{
    // Angles count from straight up: 0 is the top, 90 points outwards, 180 is the bottom.
    const auto ring = [&](int step) {
        const float angle = glm::radians(fromDegrees + (toDegrees - fromDegrees) * static_cast<float>(step) /
                                                           static_cast<float>(steps));
        const Vec2 normal(std::sin(angle), std::cos(angle));
        // Rounding can make the sine at 180 degrees slightly negative. The clamp turns that into
        // exactly 0, which AddTurned recognises as a tip.
        return Strip::Ring{std::max(center.x + normal.x * radius, 0.0f), center.y + normal.y * radius, normal};
    };
    for (int i = 0; i < steps; ++i)
        strips.push_back({ring(i), ring(i + 1)});
}

MeshBuilder Box()
{
    MeshBuilder body;
    for (int axis = 0; axis < 3; ++axis)
        for (const float side : {-0.5f, 0.5f}) {
            Vec3 normal(0), up(0);
            normal[axis] = side * 2;
            // Any direction across the normal would do: z for the top and bottom, y for the sides.
            // Half a metre long, it makes the cross product half a metre too, so middle, right and
            // up lead straight to the corners.
            up[axis == 1 ? 2 : 1] = 0.5f;
            const Vec3 right = glm::cross(normal, up);
            const Vec3 middle = normal * 0.5f;
            // C++ leaves open which argument is evaluated first, but each Add returns its own
            // index, so the quad is right in any order.
            body.AddQuad(body.Add(middle - right + up, normal, {0, 0}), body.Add(middle + right + up, normal, {1, 0}),
                         body.Add(middle + right - up, normal, {1, 1}), body.Add(middle - right - up, normal, {0, 1}));
        }
    return body;
}

MeshBuilder Plane()
{
    MeshBuilder body;
    const Vec3 up(0, 1, 0);
    body.AddQuad(body.Add({-0.5f, 0, 0.5f}, up, {0, 0}), body.Add({0.5f, 0, 0.5f}, up, {1, 0}),
                 body.Add({0.5f, 0, -0.5f}, up, {1, 1}), body.Add({-0.5f, 0, -0.5f}, up, {0, 1}));
    return body;
}

MeshBuilder Quad()
{
    MeshBuilder body;
    // The turn takes the plane's normal from +y to -z and its +z edge to the top, where v is 0.
    body.Append(*Plane().Build(), Compose(Vec3(0), FromEuler({-90, 0, 0}), Vec3(1)));
    return body;
}

// A flat-shaded gem.
MeshBuilder Gem()
{
    constexpr int Sides = 6;
    // Radius and height of each ring, from the flat top down to the point.
    constexpr std::array<Vec2, 4> outline{Vec2(0.2f, 0.5f), Vec2(0.42f, 0.22f), Vec2(0.42f, 0.1f), Vec2(0, -0.5f)};
    MeshBuilder body;
    const auto corner = [&](std::size_t ring, int side) {
        const float angle = 2 * Pi * static_cast<float>(side) / Sides;
        return Vec3(std::sin(angle) * outline[ring].x, outline[ring].y, std::cos(angle) * outline[ring].x);
    };
    const auto face = [&](std::initializer_list<Vec3> corners) {
        const Vec3* at = corners.begin();
        // The first three corners must not lie on one line, or there would be no normal to
        // normalize.
        Vec3 normal = glm::normalize(glm::cross(at[1] - at[0], at[2] - at[0]));
        // The origin lies inside the gem, so a normal that points against the corners' sum points
        // inwards.
        if (glm::dot(normal, at[0] + at[1] + at[2]) < 0)
            normal = -normal;
        std::vector<std::uint32_t> added;
        // Each face adds corners of its own, since shared ones could hold only one normal. The
        // picture is projected along z.
        for (const Vec3& place : corners)
            added.push_back(body.Add(place, normal, {place.x + 0.5f, 0.5f - place.y}));
        for (std::size_t i = 2; i < added.size(); ++i)
            body.AddTriangle(added[0], added[i - 1], added[i]);
    };
    face({corner(0, 0), corner(0, 1), corner(0, 2), corner(0, 3), corner(0, 4), corner(0, 5)});
    for (int side = 0; side < Sides; ++side) {
        face({corner(0, side), corner(0, side + 1), corner(1, side + 1), corner(1, side)});
        face({corner(1, side), corner(1, side + 1), corner(2, side + 1), corner(2, side)});
        face({corner(2, side), corner(2, side + 1), corner(3, 0)});
    }
    return body;
}

// A smooth outline from its radius at each height, which runs from 0 at the top to 1 at the bottom.
void AddProfile(std::vector<Strip>& strips, float (*radius)(float), int steps)
{
    const auto ring = [&](int step) {
        constexpr float Near = 0.002f;
        // With 8 steps the first ring is 0.195 below the top, while the last two are only 0.019
        // apart.
        const float at = std::sin(Pi / 2 * static_cast<float>(step) / static_cast<float>(steps)); // Denser below.
        // Kept within 0 and 1, as the square roots of some outlines have no value outside. At the
        // ends the slope is therefore measured to one side only.
        const float above = std::max(at - Near, 0.0f), below = std::min(at + Near, 1.0f);
        // The normal is the outline's direction turned by a quarter: where the radius grows
        // downwards, it leans up.
        return Strip::Ring{radius(at), 0.5f - at, glm::normalize(Vec2(below - above, radius(below) - radius(above)))};
    };
    for (int i = 0; i < steps; ++i)
        strips.push_back({ring(i), ring(i + 1)});
}

std::shared_ptr<Mesh> Turned(Shape shape, int segments)
{
    std::vector<Strip> strips;
    // A disc from the axis to the rim. Its v is the same everywhere, as v follows height alone.
    const auto cap = [&](float radius, float y, float up) {
        strips.push_back({{0, y, {0, up}}, {radius, y, {0, up}}});
    };
    switch (shape) {
    case Shape::Dome:
        AddProfile(
            strips, [](float at) { return 0.5f * std::sqrt(at * (2 - at)); }, segments / 2);
        cap(0.5f, -0.5f, -1);
        break;
    case Shape::Bell: {
        // The side moves out by 0.2 over a height of 1, so its normal rises 0.2 for each 1
        // outwards. The cone's 0.5 comes about the same way.
        const Vec2 slope = glm::normalize(Vec2(1, 0.2f));
        cap(0.3f, 0.5f, 1);
        strips.push_back({{0.3f, 0.5f, slope}, {0.5f, -0.5f, slope}});
        cap(0.5f, -0.5f, -1);
        break;
    }
    case Shape::Drop:
        AddProfile(
            strips, [](float at) { return 1.3f * at * std::sqrt(1 - at); }, segments / 2);
        break;
    case Shape::Horn:
        AddProfile(
            strips, [](float at) { return 0.5f * std::pow(at, 0.7f); }, segments / 2);
        cap(0.5f, -0.5f, -1);
        break;
    case Shape::Ring:
        // At least four steps, because 8 segments would leave two, a tube without thickness.
        AddArc(strips, {0.47f, 0}, 0.03f, 0, 360, std::max(segments / 4, 4));
        break;
    // A block starts as a sphere and is swollen below, once its vertices exist.
    case Shape::Block:
    case Shape::Sphere:
        AddArc(strips, {0, 0}, 0.5f, 0, 180, segments / 2);
        break;
    case Shape::Capsule:
        // Half spheres of radius 0.25 around y = 0.25 and -0.25 make the capsule 1 high and 0.5
        // wide.
        AddArc(strips, {0, 0.25f}, 0.25f, 0, 90, segments / 4);
        strips.push_back({{0.25f, 0.25f, {1, 0}}, {0.25f, -0.25f, {1, 0}}});
        AddArc(strips, {0, -0.25f}, 0.25f, 90, 180, segments / 4);
        break;
    case Shape::Cylinder:
        cap(0.5f, 0.5f, 1);
        strips.push_back({{0.5f, 0.5f, {1, 0}}, {0.5f, -0.5f, {1, 0}}});
        cap(0.5f, -0.5f, -1);
        break;
    case Shape::Cone: {
        const Vec2 slope = glm::normalize(Vec2(1, 0.5f));
        strips.push_back({{0, 0.5f, slope}, {0.5f, -0.5f, slope}});
        cap(0.5f, -0.5f, -1);
        break;
    }
    default: // The torus.
        AddArc(strips, {0.36f, 0}, 0.14f, 0, 360, segments / 2);
        break;
    }
    MeshBuilder body;
    // The torus is only 0.28 high; with its own height, v still runs from 0 to 1.
    const float half = shape == Shape::Torus ? 0.14f : 0.5f;
    AddTurned(body, strips, segments, half, half * 2);
    std::shared_ptr<Mesh> mesh = body.Build();
    for (Vertex& vertex : mesh->ChangeVertices())
        if (shape == Shape::Block) { // A superellipsoid of the sixth power.
            // On the sphere the normal is the direction from the centre. Dividing by the sixth
            // root of the summed sixth powers leaves the points on the axes at 0.5 and pushes the
            // diagonal ones from 0.289 to 0.416 on each axis. The new normal is the surface's
            // gradient, the fifth powers.
            const Vec3 cubed = vertex.Normal * vertex.Normal * vertex.Normal;
            vertex.Position /= std::cbrt(glm::length(cubed));
            vertex.Normal = glm::normalize(cubed * vertex.Normal * vertex.Normal);
        } else if (shape == Shape::Horn) {
            // The base stays in place and the tip moves by 1. The shift grows by twice the height,
            // which is what the normal's y has to make up for.
            const float height = vertex.Position.y + 0.5f;
            vertex.Position.z += height * height;
            vertex.Normal.y -= 2 * height * vertex.Normal.z;
        }
    return mesh;
}

// The same triangles with flat shading.
std::shared_ptr<Mesh> Faceted(const Mesh& smooth)
{
    MeshBuilder body;
    for (std::size_t i = 0; i < smooth.Indices().size(); i += 3) {
        const auto corner = [&](std::size_t which) { return smooth.Vertices()[smooth.Indices()[i + which]]; };
        const Vec3 origin = corner(0).Position;
        // Points outwards because the source triangles were already wound by their normals, and
        // those without area were dropped.
        const Vec3 normal = glm::normalize(glm::cross(corner(1).Position - origin, corner(2).Position - origin));
        body.AddFace(std::array{origin, corner(1).Position, corner(2).Position}, normal, {});
    }
    return body.Build();
}

std::shared_ptr<Mesh> Rock()
{
    const std::shared_ptr<Mesh> ball = Turned(Shape::Sphere, 8);
    for (Vertex& vertex : ball->ChangeVertices()) {
        const Vec3 at = vertex.Position;
        // The offset depends on the place alone, so vertices that coincide at the seam and the
        // poles move together and no crack opens.
        vertex.Position += 0.07f * Vec3(std::sin(11 * at.y + 7 * at.z), std::sin(13 * at.z + 8 * at.x),
                                        std::sin(9 * at.x + 12 * at.y));
    }
    return Faceted(*ball);
}

std::shared_ptr<Mesh> Star()
{
    MeshBuilder body;
    const auto corner = [&](int index) {
        // Even corners are the five points and odd ones the notches, 36 degrees apart; corner 10
        // is corner 0 again.
        const float angle = Pi * static_cast<float>(index) / 5, radius = index % 2 ? 0.25f : 0.5f;
        return body.Add({std::sin(angle) * radius, std::cos(angle) * radius, 0}, {0, 0, 0}, {0, 0});
    };
    // Two low pyramids share the outline at z = 0. Only the centre has a normal, just enough for
    // AddTriangle to turn each side outwards; Faceted then computes the real ones.
    for (const float side : {-0.5f, 0.5f})
        for (int i = 0; i < 10; ++i)
            body.AddTriangle(body.Add({0, 0, side}, {0, 0, side}, {0, 0}), corner(i), corner(i + 1));
    return Faceted(*body.Build());
}

std::shared_ptr<Mesh> Make(Shape shape)
{
    switch (shape) {
    case Shape::Box:
        return Box().Build();
    case Shape::Plane:
        return Plane().Build();
    case Shape::Quad:
        return Quad().Build();
    case Shape::Gem:
        return Gem().Build();
    case Shape::Shard:
        // Four segments and two steps from pole to pole make an octahedron.
        return Faceted(*Turned(Shape::Sphere, 4));
    case Shape::Rock:
        return Rock();
    case Shape::Star:
        return Star();
    default:
        break;
    }
    // LOD: round shapes get as many segments as it takes to keep their outline within about half a pixel.
    std::shared_ptr<Mesh> mesh = Turned(shape, 8);
    for (const int segments : {16, 32, 64}) {
        std::shared_ptr<Mesh> finer = Turned(shape, segments);
        // The next coarser mesh has half the segments, and its edges cut inside the circle by
        // radius * (1 - cos(2 * Pi / segments)). Limiting that to 0.6 pixels gives a radius of
        // about 7.9 for 16 segments, 31 for 32 and 125 for 64.
        finer->CoarserUpTo = 0.6f / (1 - std::cos(2 * Pi / static_cast<float>(segments)));
        finer->Coarser = std::move(mesh);
        mesh = std::move(finer);
    }
    return mesh;
}

} // namespace

std::shared_ptr<const Mesh> ShapeMesh(Shape shape)
{
    // Weak pointers let a shape be freed with its last user; the next request builds it again.
    static std::map<Shape, std::weak_ptr<const Mesh>> made;
    std::weak_ptr<const Mesh>& known = made[shape];
    if (auto mesh = known.lock())
        return mesh;
    std::shared_ptr<const Mesh> mesh = Make(shape);
    known = mesh;
    return mesh;
}
