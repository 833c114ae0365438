// Effect agents and scene components, each in a scene of its own.
#include "battle/components/fixed_animation.h"
#include "battle/components/image_effects.h"
#include "battle/components/mesh_trail.h"
#include "battle/components/projectile_parts.h"
#include "battle/components/scene_helpers.h"
#include "battle/components/static_batching.h"
#include "battle/components/team_looks.h"
#include "battle/effects/battle_effect.h"
#include "battle/effects/effect_agents.h"
#include "battle/effects/effect_placement.h"
#include "battle/hud/units/status_marks.h"
#include "battle/scene/projectile_view.h"
#include "battle/scene/unit_range.h"
#include "battle/scene/view_space.h"
#include "engine/effects/ribbon.h"
#include "engine/services/stored_settings.h"
#include "kit/anti_aliasing.h"
#include "tests/game/battle/battle_test.h"

namespace {

using AgentLaunch = KSIPlayEffectAgent::LAUNCH_TYPE;

class BattleComponentsTest : public BattleTest
{
protected:
    static SceneObject& Make(std::string yaml) { return Instantiate(*Template::Decode(std::move(yaml), "test")); }
    static Vec3 PlaceOf(KSIPlayEffectAgent::POSITION_TYPE type, Component& acting)
    {
        SceneObject& effect = World::Current().Create("Effect", EffectPlacement::GetEffectParent(type, &acting));
        EffectPlacement::SetEffectTransform(effect, type, &acting, {1, 2, 3});
        return effect.WorldPosition();
    }
    static std::size_t Spawned()
    {
        return KSBattleEffect::Instance->Object().GetInChildren<KSAutoDestoryEffect>().size();
    }
};

TEST_F(BattleComponentsTest, AgentsMatchTheirRecordMomentAndCondition)
{
    ExpectError("same key [7]");
    const KSBattleEffect& effects = *Make(R"(
BattleEffects: { Agents: Agents }
children:
  - name: Agents
    children:
      - { name: "7", EffectAgent: { Launch: FINAL_DO, Position: AT_SKILL_TARGET_POSITION, Effect: effects/heal } }
      - { name: "7", EffectAgent: { Effect: effects/heal } }
      - { name: "0", EffectAgent: { Effect: effects/heal } }
      - { name: "8", EffectAgent: { Condition: EXTRA_TIME, Effect: effects/heal } }
      - { name: "9", RandomAgent: { Group: "9" } }
)")
                                         .Get<KSBattleEffect>();

    for (const int id : {0, 7, 8, 9, 10})
        effects.CheckPlayEffectAgent(id, AgentLaunch::FIRST_DO, nullptr);
    EXPECT_EQ(Spawned(), 0u);

    effects.CheckPlayEffectAgent(7, AgentLaunch::FINAL_DO, nullptr, {1, 2, 3});
    ASSERT_EQ(Spawned(), 1u);
    EXPECT_EQ(effects.Object().GetInChildren<KSAutoDestoryEffect>()[0]->Object().Position(), Vec3(1, 2, 3));
    m_Game.Wait(3.2);
    EXPECT_EQ(Spawned(), 0u);
}

TEST_F(BattleComponentsTest, LoopsLastUntilTheirStopTimersForTheirTimeAndEventsWaitForTheClip)
{
    const SceneObject& scene = Make(R"(
BattleEffects: {}
children:
  - { name: Loop, LoopAgent: { Effect: effects/buff/fire } }
  - { name: Timer, TimerAgent: { Effect: effects/buff/fire, Delay: 0.5, Lifetime: 2 } }
  - { name: Event, AnimationEventAgent: { Effect: effects/heal, Event: Strike } }
)");
    KSIPlayEffectAgent::PlayAll(*scene.Find("Loop"));
    KSIPlayEffectAgent::PlayAll(*scene.Find("Loop"));
    m_Game.Wait(5);
    EXPECT_EQ(Spawned(), 1u);
    KSIPlayEffectAgent::StopAll(*scene.Find("Loop"), nullptr);

    KSIPlayEffectAgent::PlayAll(*scene.Find("Timer"));
    for (const auto& [seconds, count] : {std::pair(0.4, 0u), {0.3, 1u}, {1.6, 1u}, {0.4, 0u}}) {
        m_Game.Wait(seconds);
        EXPECT_EQ(Spawned(), count);
    }

    auto& event = *scene.Find("Event")->Get<KSPlayEffectAnimationEventAgent>();
    KSIPlayEffectAgent::PlayAll(event.Object());
    event.DoAnimationEvent("Land");
    EXPECT_EQ(Spawned(), 0u);
    event.DoAnimationEvent("STRIKE");
    EXPECT_EQ(Spawned(), 1u);
}

TEST_F(BattleComponentsTest, ChangesOfLooksNest)
{
    const SceneObject& scene = Make(R"(
children:
  - { name: Body, Mesh: { Picture: battle/base } }
  - name: First
    MaterialAgent: { Renderer: Body, Material: battle/frozen }
    ShaderAgent: { Renderer: Body, Shader: Matte }
    TextureAgent: { Renderer: Body, Picture: battle/turn }
  - name: Second
    MaterialAgent: { Renderer: Body, Material: battle/red }
    ShaderAgent: { Renderer: Body, Shader: Unlit }
    TextureAgent: { Renderer: Body, Picture: battle/target }
)");
    const Renderer& body = *scene.Find("Body")->Get<Renderer>();
    const auto look = [&] { return std::tuple(body.Override, body.Shader, body.Picture); };
    const auto own = look();
    KSIPlayEffectAgent::PlayAll(*scene.Find("First"));
    KSIPlayEffectAgent::PlayAll(*scene.Find("Second"));
    const auto second = look();
    EXPECT_EQ(body.Override->Name(), "battle/red");
    EXPECT_EQ(body.Shader, Shader::Unlit);
    EXPECT_NE(body.Picture, std::get<2>(own));

    KSIPlayEffectAgent::StopAll(*scene.Find("First"), nullptr);
    EXPECT_EQ(look(), second);
    KSIPlayEffectAgent::StopAll(*scene.Find("Second"), nullptr);
    EXPECT_EQ(look(), own);
}

TEST_F(BattleComponentsTest, AnOpponentsPhantomShowsOnlyInAReplay)
{
    const struct
    {
        bool IsOwn, IsPhantom, IsReplay;
        const char* Material;
    } cases[] = {{true, false, false, "battle/blue"},
                 {true, true, false, "battle/blue-phantom"},
                 {false, true, false, "battle/red"},
                 {false, true, true, "battle/red-phantom"}};
    for (const auto& one : cases) {
        const SceneObject& ring = *Make("template: battle/unit").Find("Base/Ring");
        ring.Get<TeamLook>()->ApplyTeam(one.IsOwn, one.IsPhantom, one.IsReplay);
        EXPECT_EQ(ring.Get<Renderer>()->Tint, NeedAsset<SharedMaterial>(one.Material)->Tint) << one.Material;
    }
}

TEST_F(BattleComponentsTest, CombiningLeavesAMeshForEachMaterialAndWhatMoves)
{
    const SceneObject& scene = Make(R"(
position: [100, 0, 0]
CombineMesh: { SkippedLayers: [3] }
children:
  - { name: Static, children: [{ name: Red, position: [5, 0, 0], Mesh: { Tint: bad } }] }
  - { name: Green, Mesh: { Tint: good } }
  - { name: Lamp, Mesh: { Shader: Unlit } }
  - { name: Fan, AutoRotation: {}, Mesh: {} }
  - { name: Skipped, layer: 3, children: [{ Mesh: {} }] }
)");
    m_Game.Wait(0.1);

    EXPECT_EQ(scene.GetInChildren<MeshRenderer>().size(), 4u);
    EXPECT_EQ(scene.Find("Static/Red"), nullptr);
    const Mesh& boxes = *scene.Find("Combined mesh")->Get<MeshRenderer>()->ShownMesh();
    EXPECT_NEAR(boxes.BoundingSphere().Center.x, 2.5f, 0.01f);
    EXPECT_NE(boxes.Vertices().front().Color, boxes.Vertices().back().Color);
}

TEST_F(BattleComponentsTest, ATrailFollowsItsObjectAndFadesOut)
{
    SceneObject& blade = Make("{ MeshTrail: {}, PositionRepeater: { Offset: [3, 0, 0] } }");
    KSMeshTrail& trail = *blade.Get<KSMeshTrail>();
    const auto drawn = [&] {
        std::vector<DrawItem> items;
        trail.Draw(items);
        return items.empty() ? 0 : items[0].Mesh->Vertices().size();
    };
    m_Game.Wait(1);
    EXPECT_GT(drawn(), 2u * 30) << "more samples than frames";

    trail.FadeOut(0.5f);
    m_Game.Wait(0.6);
    EXPECT_EQ(drawn(), 0u);
    trail.StartTrail(1, 0.5f);
    m_Game.Wait(0.6);
    EXPECT_GT(drawn(), 0u);

    trail.SetTime(0, 0, 1);
    EXPECT_EQ(drawn(), 0u);
    trail.SetTime(1, 1, 1);
    trail.SetStartPosition({0, 0, 50});
    m_Game.Frame();
    std::vector<DrawItem> items;
    trail.Draw(items);
    EXPECT_GT(items.at(0).Mesh->BoundingSphere().Radius, 15);
}

TEST_F(BattleComponentsTest, ACriticalMarkFadesEachTimeItAppears)
{
    SceneObject& mark = Make("{ name: Mark, active: false, Group: {}, CriticalMark: { Group: Mark } }");
    for (int twice = 0; twice < 2; ++twice) {
        mark.Active(true);
        m_Game.Wait(0.4);
        EXPECT_EQ(mark.Get<Group>()->Alpha(), 1);
        m_Game.Wait(0.5);
        EXPECT_EQ(mark.Get<Group>()->Alpha(), 0);
        mark.Active(false);
    }
}

TEST_F(BattleComponentsTest, ImageEffectsFollowTheirSettings)
{
    StoredSettings::SetText("EnableAA", "False");
    const SceneObject& camera = Make(R"(
SceneBloom: { BlurSize: 2 }
SceneBlur: { DownSample: 2 }
AntiAliasing: { EdgeBlur: true, Fxaa: true }
AntiAliasingSetting: {}
)");
    m_Game.Frame();
    EXPECT_EQ(camera.Get<KSBloom>()->Passes()[0].Parameters, Vec4(1, 0, 0.25f, 0.75f));
    EXPECT_EQ(camera.Get<KSBlur>()->Passes()[0].Parameters, Vec4(0.75f, 0.75f, 0, 0));
    EXPECT_EQ(camera.Get<FMAA>()->Passes().size(), 2u);
    EXPECT_FALSE(camera.Get<FMAA>()->Enabled());
}

TEST_F(BattleComponentsTest, SmallMotionsEndWhereTheyShould)
{
    const SceneObject& scene = Make(R"(
children:
  - { name: Shaken, position: [1, 2, 3], ShakeEffect: {} }
  - { name: Rotor, AutoRotation: { DegreesPerSecond: [0, 60, 0] } }
  - { name: Volley, children: [{ name: Arrow, Arrow: {} }] }
  - { name: Range, template: battle/range }
)");
    int shakesEnded = 0;
    for (int twice = 0; twice < 2; ++twice)
        scene.Find("Shaken")->Get<KSShakeEffect>()->Shake(1, 0.5f, [&] { ++shakesEnded; });
    scene.Find("Volley/Arrow")->Get<KSArrow>()->Initial(2);
    scene.Find("Range")->Get<KSUnitRange>()->SetRange(3, 0);
    m_Game.Wait(1);
    scene.Find("Rotor")->Get<FixedAnimation>()->Stop();
    m_Game.Wait(1);

    EXPECT_EQ(shakesEnded, 1);
    EXPECT_EQ(scene.Find("Shaken")->Position(), Vec3(1, 2, 3));
    EXPECT_NEAR(scene.Find("Rotor")->Euler().y, 60, 3);
    EXPECT_EQ(scene.Find("Volley")->ChildCount(), 10u);
    EXPECT_EQ(scene.Find("Range/Outer")->Scale().x, 6);
    EXPECT_FALSE(scene.Find("Range/Inner")->Active());
}

TEST_F(BattleComponentsTest, BeamsShadowsAndLoopsFollowWhatDrivesThem)
{
    const SceneObject& scene = Make(R"(
children:
  - name: Beam
    Beam: { Start: From, End: To, Line: Beam }
    Line: {}
    children: [{ name: From }, { name: To }]
  - { name: Arrow, position: [0, 4, 0], children: [{ name: Shadow, ArrowShadow: { Arrow: Arrow } }] }
  - { name: Hover, position: [0, 5, 0], AutoMove: { Factor: [0, 2, 0] } }
  - { name: Water, Mesh: {}, UVAnimator: { OffsetSpeed: [0.25, 0] } }
  - { name: Flag, Mesh: {}, TeamTexture: { Renderer: Flag, Pictures: { Red: battle/target } } }
)");
    scene.Find("Beam")->Get<KSBeam>()->ShootBeamInDir({0, 1, 0}, {6, 1, 0});
    const Renderer &flag = *scene.Find("Flag")->Get<Renderer>(), &water = *scene.Find("Water")->Get<Renderer>();
    flag.Object().Get<TeamLook>()->ApplyTeam(false, false, false);
    m_Game.Wait(0.1);
    const float offset = water.PictureOffset.x, height = scene.Find("Hover")->Position().y;
    m_Game.Wait(2.5);

    EXPECT_EQ(scene.Find("Beam")->Get<LineRenderer>()->PictureScale.x, 2);
    EXPECT_NEAR((scene.Find("Beam/To")->WorldRotation() * Vec3(0, 0, 1)).x, -1, 0.001f);
    EXPECT_NEAR(scene.Find("Arrow/Shadow")->WorldPosition().y, 0.01f, 0.001f);
    EXPECT_EQ(scene.Find("Arrow/Shadow")->Scale().x, 0.3f);
    EXPECT_NEAR(std::abs(scene.Find("Hover")->Position().y - height), 1, 0.1f);
    EXPECT_NEAR(std::fmod(water.PictureOffset.x - offset + 1, 1.0f), 0.625f, 0.02f);
    EXPECT_NE(flag.Picture, nullptr);
}

TEST_F(BattleComponentsTest, EachPositionTypeFindsItsPlaceAtAUnit)
{
    using enum KSIPlayEffectAgent::POSITION_TYPE;
    const WLBattle& battle = Enter(Practice({Gnasher}, {Grumm}));
    WaitForTurn();
    m_Game.Wait(0.5);
    UnitView &own = *m_Game.WaitFor("Units/Player1").Get<UnitView>(),
             &enemy = *m_Game.WaitFor("Units/Enemy1").Get<UnitView>();
    const std::pair<KSIPlayEffectAgent::POSITION_TYPE, Vec3> cases[] = {
        {AT_AI_TRANSFORM, own.Position()},
        {FOLLOW_AI_TRANSFORM, own.Model().WorldPosition()},
        {AT_AI_POSITION_XY, own.Position() * Vec3(1, 1, 0)},
        {AT_HIT_POSITION, own.GetModelHitPoint()},
        {FOLLOW_PROJECT_POSITION, own.GetModelProjectPoint()},
        {AT_HEAD_POSITION, own.GetModelHeadPoint()},
        {AT_TARGET_POSITION, enemy.Position()},
        {AT_TARGET_HIT_POSITION, enemy.GetModelHitPoint()},
        {AT_TARGET_SUMMON_POSITION_2, enemy.Point("SummonPoint2").WorldPosition()},
        {AT_SKILL_TARGET_POSITION, {1, 2, 3}},
        {AT_ALLY_RANGE_POSITION, ToVec3(battle.Battle().Field.Range(0))},
        {AT_ENEMY_RANGE_POSITION, ToVec3(battle.Battle().Field.Range(1))}};
    for (const auto& [type, place] : cases)
        EXPECT_LT(glm::distance(PlaceOf(type, own), place), 0.001f) << static_cast<int>(type);
}

TEST_F(BattleComponentsTest, EachPositionTypeFindsItsPlaceAtAProjectile)
{
    using enum KSIPlayEffectAgent::POSITION_TYPE;
    WLBattle& battle = Enter(Practice({ScrapCannon}, {Grumm}));
    battle.BattleAuto();
    ProjectileView& shot = *m_Game.WaitFor("Projectiles/Projectile").Get<ProjectileView>();
    m_Game.Wait(0.1);
    const UnitView& enemy = *m_Game.WaitFor("Units/Enemy1").Get<UnitView>();
    const std::pair<KSIPlayEffectAgent::POSITION_TYPE, Vec3> cases[] = {
        {AT_HIT_POSITION, shot.Object().WorldPosition()},
        {FOLLOW_HEAD_POSITION, shot.Object().WorldPosition()},
        {AT_PROJECT_POSITION, shot.StartPosition()},
        {AT_SUMMON_POSITION_3, shot.StartPosition()},
        {AT_TARGET_POSITION, enemy.Position()},
        {AT_TARGET_HIT_POSITION, enemy.GetModelHitPoint()},
        {AT_FUSION_CORE_CENTER, Vec3(0)},
        {AT_ENEMY_RANGE_POSITION, ToVec3(battle.Battle().Field.Range(1))}};
    for (const auto& [type, place] : cases)
        EXPECT_LT(glm::distance(PlaceOf(type, shot), place), 0.001f) << static_cast<int>(type);
}

} // namespace
