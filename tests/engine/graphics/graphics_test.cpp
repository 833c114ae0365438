/*
 * Checks the geometry behind the picture without opening a display: the camera's way from screen
 * point to ray and back, the built-in meshes, and the PNG coding of pictures. Each test compares a
 * result with its inverse or with a known volume, so no stored images are needed.
 */
#include "engine/core/world.h"
#include "engine/graphics/drawing.h"
#include "engine/graphics/mesh_renderer.h"

#include <glm/geometric.hpp>
#include <gtest/gtest.h>

TEST(Camera, RaysLeadToWhatIsSeenAtTheirPoint)
{
    ManualClock clock;
    World world(clock);
    SceneObject& rig = world.Create("Rig");
    // The scaled and turned parent makes sure that the camera works with its place in the world,
    // not with its local one.
    rig.Scale(Vec3(3));
    rig.Euler({0, 40, 0});
    SceneObject& object = world.Create("Camera", &rig);
    object.Position({1, 2, -5});
    object.Euler({20, -30, 0});
    Camera& camera = object.Add<Camera>();

    // A height of 0 means perspective, so both projections are tried.
    for (const float height : {0.0f, 6.0f}) {
        SCOPED_TRACE(height);
        camera.OrthographicHeight = height;
        for (const Vec2 point : {Vec2(0.5f, 0.5f), Vec2(0.1f, 0.8f), Vec2(1, 0)}) {
            const Camera::Ray ray = camera.RayThrough(point, 0.6f);
            // Any distance along the ray must lead back to the same point; 7 is just one of them.
            const Vec2 back = camera.PointOf(ray.Origin + ray.Direction * 7.0f, 0.6f);
            EXPECT_NEAR(glm::distance(back, point), 0, 1e-3f);
        }
        // Right and up on screen are right and up of the camera.
        const Vec3 middle = object.WorldPosition() + object.WorldRotation() * Vec3(0, 0, 9);
        const Vec2 moved = camera.PointOf(middle + object.WorldRotation() * Vec3(0.5f, 0.2f, 0), 0.6f);
        EXPECT_GT(moved.x, 0.5f);
        // Screen points run from 0 to 1 with y growing downwards, so up is the smaller y.
        EXPECT_LT(moved.y, 0.5f);
    }
}

// The signed volume is right only when a mesh is closed and every triangle is wound outwards.
TEST(Shapes, AreClosedBodiesThatFaceOutwards)
{
    struct Case
    {
        Shape Body;
        double Volume;
    };
    for (const auto& [body, volume] :
         {Case{Shape::Box, 1}, Case{Shape::Sphere, 0.5236}, Case{Shape::Capsule, 0.1636}, Case{Shape::Cylinder, 0.7854},
          Case{Shape::Cone, 0.2618}, Case{Shape::Torus, 0.1393}, Case{Shape::Gem, 0.217}, Case{Shape::Block, 0.901},
          Case{Shape::Dome, 0.5236}, Case{Shape::Bell, 0.5131}, Case{Shape::Drop, 0.4424}, Case{Shape::Shard, 0.1667},
          Case{Shape::Star, 0.1225}})
    {
        const auto mesh = ShapeMesh(body);
        double sum = 0;
        const auto corner = [&](std::size_t i) { return mesh->Vertices()[mesh->Indices()[i]].Position; };
        // Each triangle forms a tetrahedron with the origin, whose signed volume is a · (b × c) /
        // 6. Parts outside the body cancel out; a mesh wound inwards would give a negative sum.
        for (std::size_t i = 0; i < mesh->Indices().size(); i += 3)
            sum += glm::dot(corner(i), glm::cross(corner(i + 1), corner(i + 2))) / 6;
        // The values are those of the ideal bodies, such as π/6 for a sphere of diameter 1. Flat
        // triangles miss the round ones a little, hence the 8%.
        EXPECT_NEAR(sum, volume, volume * 0.08) << WriteValue(body).Scalar();
        // Asking again must give the very same mesh, not a new one.
        EXPECT_EQ(mesh, ShapeMesh(body));
    }
}

TEST(Picture, KeepsItsPixelsThroughPng)
{
    Picture picture(3, 2);
    // The 24 bytes get different values up to 23 * 11 = 253, so swapped channels or rows would
    // show.
    for (std::size_t i = 0; i < picture.Pixels().size(); ++i)
        picture.ChangePixels()[i] = static_cast<std::uint8_t>(i * 11);
    const std::string png = picture.EncodePng();
    const auto read = Picture::Decode(png, "");
    EXPECT_EQ(read->Width(), 3);
    EXPECT_EQ(read->Height(), 2);
    EXPECT_EQ(read->Pixels(), picture.Pixels());
    // 40 bytes hold the signature and the header, but no complete chunk after them.
    EXPECT_THROW(Picture::Decode(png.substr(0, 40), ""), std::runtime_error);
}
