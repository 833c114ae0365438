/*
 * Checks collision shapes, raycasts, moving bodies and triggers. The first test calls Volume
 * directly with distances worked out by hand; the others run a world whose clock advances by exact
 * steps. Objects come from YAML, and a Witness on them writes each contact and trigger event into
 * a log, so that order and number of events can be compared as one string. Raycasts are held
 * against a plain search through all colliders.
 */
#include "engine/physics/physics.h"

#include "engine/core/assets/templates.h"

#include <glm/geometric.hpp>
#include <gtest/gtest.h>

#include <random>

namespace {

// Receives contacts and trigger events and appends them to Log under the tag of the other
// collider.
class Witness final : public Component, public OnContact, public OnTrigger
{
public:
    void ContactBegin(const Contact& contact) override
    {
        Log += "hit " + contact.Other.Tag + ";";
        Point = contact.Point;
        // Switches its own object off in the middle of the contact report when VanishesOnHit is
        // set; otherwise the object simply stays active.
        Object().Active(!VanishesOnHit);
    }
    void TriggerEnter(Collider& other) override { Log += "enter " + other.Tag + ";"; }
    void TriggerExit(Collider& other) override { Log += "exit " + other.Tag + ";"; }

    std::string Log;
    Vec3 Point{0};
    bool VanishesOnHit = false;
};
REGISTER_COMPONENT(Witness, "Witness");

class PhysicsTest : public testing::Test
{
protected:
    SceneObject& Make(const std::string& yaml) { return Instantiate(*Template::Decode(yaml, "test")); }
    void Frames(int count, double seconds = 0.02)
    {
        for (int i = 0; i < count; ++i) {
            // The clock moves first, so that the frame sees the time that has passed.
            m_Clock.Advance(seconds);
            m_World.Frame();
        }
    }

    // Declared before the world, which is constructed with it and destroyed before it.
    ManualClock m_Clock;
    World m_World{m_Clock};
};

} // namespace

TEST(Geometry, SweepsHitFacesEdgesAndSpheresAtTheRightDistance)
{
    const Volume box{.HalfSize = Vec3(1)}, sphere{.Radius = 1};
    const Volume turned{.Rotation = FromEuler({0, 45, 0}), .HalfSize = Vec3(1)};
    // The rays start at z = -5 and run along +z for at most 10. The box's face at -1 gives 4. With
    // radius 0.5 at x = 1.3, the edge at x = 1 is 0.3 aside, so contact comes sqrt(0.25 - 0.09) =
    // 0.4 before the face: 3.6. At 1.4, 1.4 the corner is 0.57 away, which is a miss. A ray that
    // starts inside gives 0.
    const struct
    {
        Volume Shape;
        Vec3 Origin;
        float Radius, Distance; // -1 is a miss.
    } cases[] = {{box, {0, 0, -5}, 0, 4},
                 {box, {1.1f, 0, -5}, 0, -1},
                 {box, {0, 0, 5}, 0, -1},
                 {box, {0, 0, -50}, 0, -1},
                 {box, {1.3f, 0, -5}, 0.5f, 3.6f},
                 {box, {1.4f, 1.4f, -5}, 0.5f, -1},
                 {turned, {0, 0, -5}, 0, 5 - std::sqrt(2.0f)},
                 {sphere, {0.6f, 0, -5}, 0, 4.2f},
                 {sphere, {0.8f, 0.8f, -5}, 0, -1},
                 {sphere, {0, 0, 0}, 0, 0}};
    for (const auto& test : cases)
        EXPECT_NEAR(test.Shape.Sweep(test.Origin, {0, 0, 1}, 10, test.Radius).value_or(-1), test.Distance, 0.01f)
            << "case " << &test - cases;

    // The turned box reaches sqrt(2) = 1.41 along x, and the other one begins at 1.3.
    EXPECT_TRUE(turned.Overlaps({.Center = {2.3f, 0, 0}, .HalfSize = Vec3(1)}));
    // Along x and z the boxes overlap, for 0.8 is less than 1.41. The diagonal parts them: the
    // centres are 2.55 apart, and the halves take up 1 + 1.41 = 2.41.
    EXPECT_FALSE(turned.Overlaps({.Center = {1.8f, 0, 1.8f}, .HalfSize = Vec3(1)}));
}

TEST_F(PhysicsTest, RaycastsMatchBruteForce)
{
    // A fixed seed gives the same sequence in each run, so a failure can be repeated.
    std::mt19937 generator(7);
    std::uniform_real_distribution<float> spread(-10, 10);
    const auto point = [&] { return Vec3{spread(generator), spread(generator), spread(generator)}; };
    SceneObject& parent = m_World.Create("Parent");
    for (int i = 0; i < 200; ++i) {
        SceneObject& object = m_World.Create("Shape", &parent);
        object.Position(point());
        object.Euler(point() * 18.0f);
        object.Layer(i % 3);
        // The branches return different types, and the casts to void let them share one
        // expression.
        i % 2 ? (void)object.Add<BoxCollider>() : (void)object.Add<SphereCollider>();
    }
    int hits = 0;
    for (std::size_t i = 0; i < 150; ++i) {
        // The shapes change between rays in three ways: the parent moves all of them and a frame
        // runs, or a single one is moved or switched off without a frame.
        if (i % 3 == 0) {
            parent.Position(point() / 5.0f);
            Frames(1);
        } else if (i % 3 == 1) {
            parent.Child(i).Position(point());
        } else {
            parent.Child(i).Active(false);
        }
        const Vec3 origin = point(), direction = glm::normalize(point());
        Collider* expected = nullptr;
        float nearest = 100;
        // nearest is both the limit for the next sweep and the best distance so far, so each hit
        // shortens the search. An empty result fails "> 0", as does a ray that starts inside a
        // shape, with distance 0. Layer 1 is left out to match the mask 0b101 below.
        for (Collider* collider : parent.GetInChildren<Collider>())
            if (const auto distance = collider->WorldVolume().Sweep(origin, direction, nearest);
                distance > 0.0f && collider->Object().Layer() != 1)
                std::tie(expected, nearest) = std::pair(collider, *distance);
        // The direction has a length of 3, which must not change what is hit.
        const auto hit = Physics::Current().Raycast(origin, direction * 3.0f, 100, 0b101);
        EXPECT_EQ(hit ? hit->Collider.Get() : nullptr, expected);
        hits += hit.has_value();
    }
    // Without enough hits, the comparison above would prove little.
    EXPECT_GT(hits, 5);
}

TEST_F(PhysicsTest, AFastShotHitsThinWallsInOrderWithoutTunnelling)
{
    // The return type is spelled out so that a reference comes back, not a copy of the collider.
    const auto wall = [&](const std::string& z) -> Collider& {
        return *Make("{ position: [0, 0, " + z + "], BoxCollider: { Size: [1, 1, 0.01], Tag: w" + z + " } }")
                    .Get<Collider>();
    };
    // The farther wall is made first, so the order in the log can't come from the order of
    // creation.
    wall("7");
    wall("3");
    Collider& ignored = wall("1");
    // At 500 units a second, a frame of 0.02 s covers 10, which takes the shot past all the walls
    // at once.
    SceneObject& shot = Make("{ Rigidbody: { Velocity: [0, 0, 500] }, SphereCollider: { Radius: 0.1 }, Witness: {} }");
    Witness& witness = *shot.Get<Witness>();
    ignored.Ignore(*shot.Get<Collider>());
    Frames(3);
    EXPECT_EQ(witness.Log, "hit w3;hit w7;");

    // Reused: the teleport back isn't swept, and what vanishes at the first wall doesn't reach the second.
    shot.Active(false);
    shot.Position({0, 0, 0});
    shot.Active(true);
    witness.Log.clear();
    witness.VanishesOnHit = true;
    Frames(3);
    EXPECT_EQ(witness.Log, "hit w3;");
    // The wall is 0.01 thick around z = 3, so its near face is at 2.995.
    EXPECT_NEAR(witness.Point.z, 2.995f, 0.001f);
}

TEST_F(PhysicsTest, TriggersReportEnterAndExitOnceAtAnyFrameRate)
{
    for (const double frame : {0.005, 0.1}) {
        SceneObject& zone = Make("{ position: [0, 0, 3], SphereCollider: { Radius: 1, Trigger: true }, Witness: {} }");
        // The collider sits on a child of the body, and the events must still carry its tag.
        SceneObject& walker = Make("{ Rigidbody: { Velocity: [0, 0, 3] }, children: [{ BoxCollider: { Tag: me } }] }");
        const std::string& log = zone.Get<Witness>()->Log;
        // One second in either case, as 200 frames or as 10. The walker gets to z = 3, the middle
        // of the zone from 2 to 4, and a second later it's past it.
        Frames(static_cast<int>(std::lround(1 / frame)), frame);
        EXPECT_NEAR(walker.Position().z, 3, 0.07f);
        EXPECT_EQ(log, "enter me;");
        Frames(static_cast<int>(std::lround(1 / frame)), frame);
        EXPECT_EQ(log, "enter me;exit me;");

        // Back inside the zone, so that destroying the walker there has to report an exit too.
        walker.Position({0, 0, 2.5f});
        Frames(5, frame);
        Destroy(&walker);
        Frames(1);
        EXPECT_EQ(log, "enter me;exit me;enter me;exit me;");
        // The next frame rate starts without this zone; log refers into it and isn't used after
        // this.
        Destroy(&zone);
        Frames(1);
    }
}
