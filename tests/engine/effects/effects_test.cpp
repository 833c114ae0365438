/*
 * Runs the visual effects frame by frame and checks what they would draw, where they draw it and
 * when they stop. Objects are made from YAML, time is moved on by Frame and Frames, and Extent
 * turns a drawable's mesh into a rectangle that can be compared with numbers worked out by hand.
 * Particles, trails, billboards, the spawn pool and the camera shake are covered this way. The
 * gradient test at the end needs no scene and reads its values straight from YAML.
 */
#include "engine/effects/billboard.h"
#include "engine/effects/camera_shake.h"
#include "engine/effects/canvas_particles.h"
#include "engine/effects/ribbon.h"
#include "engine/effects/spawn_pool.h"
#include "tests/engine/ui/canvas_fixture.h"

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

namespace {

class EffectsTest : public UITest
{
protected:
    // Where the drawable's triangles lie, seen from -z; empty when it draws nothing.
    static Rect Extent(Drawable& drawable)
    {
        std::vector<DrawItem> items;
        drawable.Draw(items);
        if (items.empty())
            return {};
        // Starting inside out lets the first vertex set both corners.
        Vec2 low(INFINITY), high(-INFINITY);
        // Looks at the first item alone and takes the positions as the mesh stores them, without
        // applying ToWorld.
        for (const Vertex& vertex : items[0].Mesh->Vertices()) {
            low = glm::min(low, Vec2(vertex.Position));
            high = glm::max(high, Vec2(vertex.Position));
        }
        return {low, high - low};
    }
};

} // namespace

TEST_F(EffectsTest, EmissionDoesNotDependOnTheFrameRate)
{
    // Each case covers 1.2 s, and with a life of 9 s no particle dies meanwhile. Rate 11 gives
    // 13.2, so 13; a delay of 0.7 s leaves 0.5 s and 5.5, so 5. A burst of 3 every 0.25 s comes at
    // 0, 0.25, 0.5, 0.75 and 1 s, which makes 15. Of the two timed bursts, the one at 1.5 s isn't
    // reached.
    const std::pair<std::string, std::size_t> cases[] = {
        {"Rate: 11", 13},
        {"Rate: 10.5, Loop: false", 10},
        {"Rate: 11, Delay: 0.7", 5},
        {"Rate: 100, Max: 7", 7},
        {"Burst: 3, Duration: 0.25", 15},
        {"Bursts: [{ Time: 0.5, Count: 2 }, { Time: 1.5, Count: 9 }], Duration: 2", 2},
        {"Rate: 10, PlayOnEnable: false", 0}};
    for (const auto& [fields, count] : cases)
        for (const int frames : {4, 120}) {
            // Steps of 0.3 s and of 0.01 s must end with the same count, so whatever falls due
            // within a long frame has to be emitted in it.
            const auto& particles = *Make("Particles: { Life: 9, " + fields + " }").Get<ParticleSystem>();
            for (int i = 0; i < frames; ++i)
                Frame(1.2 / frames);
            EXPECT_EQ(particles.Count(), count) << fields << " in " << frames;
        }
}

TEST_F(EffectsTest, ParticlesRaiseOnEndOnceAndRestartOnActivation)
{
    SceneObject& object = Make("Particles: { Loop: false, Duration: 0.1, Burst: 5, Life: 0.5 }");
    ParticleSystem& particles = *object.Get<ParticleSystem>();
    int ends = 0;
    particles.OnEnd.Add(object, [&] { ++ends; });
    // The first burst is still alive when the object is switched off, so its end isn't raised.
    Frames(0.3);
    object.Active(false);
    object.Active(true);
    Frames(0.4);
    // 0.7 s have passed in all, more than a life of 0.5 s, so these five belong to the burst after
    // the restart.
    EXPECT_EQ(particles.Count(), 5u);
    EXPECT_EQ(ends, 0);
    Frames(1);
    EXPECT_FALSE(particles.Playing());
    EXPECT_EQ(ends, 1);
}

TEST_F(EffectsTest, ParticlesFollowTheirObjectOrStayInTheWorldOrFlyToATarget)
{
    // The object goes from 5 to 9. A particle that follows it is at 9, one left in the world stays
    // at 5, and Goal lies at 9 + 2 * 10 = 29, as the scale of 2 also applies to the child's
    // position.
    const std::pair<std::string, float> cases[] = {{"InWorld: false", 9}, {"InWorld: true", 5}, {"Target: Goal", 29}};
    for (const auto& [fields, x] : cases) {
        SceneObject& object = Make("{ scale: 2, children: [{ name: Goal, position: [10, 0, 0] }], Particles: { "
                                   "Burst: 1, Loop: false, Speed: 0, Size: 0.5, Life: 1.001, " +
                                   fields + " } }");
        object.Position({5, 0, 0}); // Positioned after creation, as effects are.
        Frame();
        object.Position({9, 0, 0});
        // These frames take 1 s of a life of 1.001 s, so a particle flying to its target has all
        // but arrived.
        for (int i = 0; i < 4; ++i)
            Frame(0.25);
        const Rect extent = Extent(*object.Get<ParticleSystem>());
        EXPECT_NEAR(extent.Center().x, x, 0.1f) << fields;
        // The size of 0.5 is doubled by the object's scale in each case.
        EXPECT_NEAR(extent.Size.x, 1, 0.001f) << fields;
    }
}

TEST_F(EffectsTest, ParticlesOnACanvasAreDrawnByItAloneAndTakeNoTaps)
{
    SceneObject& screen = Make("{ Canvas: {}, children: [{ Rect: { position: [100, 0] }, UIParticles: {}, "
                               "Particles: { Burst: 1, Loop: false, Speed: 0, Size: 40, Life: 0.5 } }] }");
    Frames(0.1);
    Canvas& canvas = *screen.Get<Canvas>();
    // A particle of size 40 centred on 100, 0 reaches from 80 to 120 and from -20 to 20.
    EXPECT_EQ(Extent(canvas), (Rect{{80, -20}, {40, 40}}));
    // The particle system itself must draw nothing here, or the particle would appear twice.
    EXPECT_TRUE(Extent(*screen.Child(0).Get<ParticleSystem>()).Empty());
    EXPECT_EQ(canvas.ObjectAt({100, 0}), nullptr);
    // Brings the total to 0.7 s, past the life of 0.5 s.
    Frames(0.6);
    EXPECT_TRUE(Extent(canvas).Empty());
}

TEST_F(EffectsTest, ATrailCoversTheRecentPathAndThenVanishes)
{
    const Camera& camera = *Make("{ position: [0, 0, -1000], Camera: {} }").Get<Camera>();
    SceneObject& object = Make("Trail: { Time: 0.5, Width: 0.4, MinDistance: 0.7 }");
    TrailRenderer& trail = *object.Get<TrailRenderer>();
    trail.Face(camera);
    // Moves 10 units in steps of 0.2. The last 0.5 s hold half of that path, hence the tail at 5.
    // MinDistance is no multiple of the step, yet both ends must be exact to 0.01.
    for (int i = 1; i <= 50; ++i) {
        object.Position({static_cast<float>(i) * 0.2f, 0, 0});
        Frame();
    }
    EXPECT_NEAR(Extent(trail).Min.x, 5, 0.01f);
    EXPECT_NEAR(Extent(trail).Max().x, 10, 0.01f);
    EXPECT_NEAR(Extent(trail).Size.y, 0.4f, 0.01f);
    Frames(2);
    EXPECT_LT(Extent(trail).Size.x, 0.05f);
}

TEST_F(EffectsTest, BillboardsFaceTheCameraUnderATurnedParent)
{
    Make("{ rotation: [40, 90, 0], Camera: {} }");
    SceneObject& parent =
        Make("{ rotation: [10, 20, 30], children: [{ Billboard: {} }, { Billboard: { Upright: true } }] }");
    Frame();
    // World rotations are compared, so the parent's own turn has to be cancelled out.
    EXPECT_LT(glm::distance(ToEuler(parent.Child(0).WorldRotation()), Vec3(40, 90, 0)), 0.01f);
    // Upright takes over the camera's turn about y and leaves out its pitch of 40.
    EXPECT_LT(glm::distance(ToEuler(parent.Child(1).WorldRotation()), Vec3(0, 90, 0)), 0.01f);
}

TEST_F(EffectsTest, ThePoolReusesDespawnedObjects)
{
    const Asset<Template> burst = Template::Decode(
        "{ AutoDespawn: {}, Particles: { Loop: false, Duration: 0.1, Burst: 2, Life: 0.2 } }", "burst");
    SpawnPool& pool = SpawnPool::Current();
    SceneObject& parent = Make("position: [10, 0, 0]");
    const Ref<SceneObject> first = pool.Spawn(burst, {1, 2, 3}, {1, 0, 0, 0}, &parent);
    // The position given to Spawn is one in the world: the parent at 10, 0, 0 doesn't shift it.
    EXPECT_EQ(first->WorldPosition(), Vec3(1, 2, 3));
    Frames(0.1);
    EXPECT_TRUE(first->ActiveInTree());
    Frames(0.3);
    // Despawned objects are switched off, not destroyed, so the reference still holds.
    EXPECT_FALSE(first->ActiveInTree());
    pool.Despawn(*first); // A second time changes nothing.
    // The despawned object must outlive the parent it was spawned under, since the next Spawn is
    // to return it.
    Destroy(&parent);
    Frame();

    EXPECT_EQ(&pool.Spawn(burst, {0, 0, 0}), first.Get());
    // The first object is in use again, so the pool has to make another.
    const Ref<SceneObject> second = pool.Spawn(burst, {0, 0, 0});
    EXPECT_NE(second.Get(), first.Get());
    Frame();
    // Exactly one burst of 2: the reused system starts afresh, with nothing left from its first
    // life.
    EXPECT_EQ(first->Get<ParticleSystem>()->Count(), 2u);
    // Clear also removes objects still in use; the references turn empty once the frame has run.
    pool.Clear();
    Frame();
    EXPECT_FALSE(first || second);
}

TEST_F(EffectsTest, AShakeOffsetsTheViewAndRestoresIt)
{
    SceneObject& object = Make("{ position: [1, 2, 3], Camera: {}, CameraShake: {} }");
    const Mat4 before = object.Get<Camera>()->ToView();
    object.Get<CameraShake>()->Shake();
    Frame();
    EXPECT_NE(object.Get<Camera>()->ToView(), before);
    // The shake goes into the view alone, so code that reads or moves the object isn't disturbed.
    EXPECT_EQ(object.Position(), Vec3(1, 2, 3));
    Frames(0.5);
    EXPECT_EQ(object.Get<Camera>()->ToView(), before);
}

TEST(Gradient, ReadsItsThreeFormsAndRefusesKeysOutOfOrder)
{
    const auto redAt = [](const std::string& yaml, float position) {
        Gradient gradient;
        ReadValue(gradient, DataNode::FromYaml(yaml, "test"));
        return gradient.At(position).R;
    };
    EXPECT_EQ(redAt("'#000000'", 0.7f), 0);
    // Three colours lie at 0, 0.5 and 1, so 0.75 is halfway from full red to black.
    EXPECT_EQ(redAt("['#000000', '#ff0000', '#000000']", 0.75f), 0.5f);
    // Before the first key, the first key's colour holds.
    EXPECT_EQ(redAt("{ 0.5: '#ff0000', 1: '#000000' }", 0.1f), 1);
    EXPECT_THROW(redAt("{ 1: '#ff0000', 0.5: '#000000' }", 0), DataError);
    EXPECT_THROW(redAt("[]", 0), DataError);
}
