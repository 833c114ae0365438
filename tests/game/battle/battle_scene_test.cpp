// What the 3D battle shows of the simulation, and what taps on it do.
#include "battle/scene/projectile_view.h"
#include "battle/scene/view_space.h"
#include "coreobjects/records/battle/skills.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "engine/effects/particle_system.h"
#include "engine/graphics/screen.h"
#include "net/client/matches/matchmaking.h"
#include "tests/game/battle/battle_test.h"

namespace {

class BattleSceneTest : public BattleTest
{
protected:
    UnitView& View(const std::string& name) { return *m_Game.WaitFor("Units/" + name).Get<UnitView>(); }
    void Tap(const UnitView& view) { m_Game.TapAt(WLBattle::Instance->Scene().ScreenPointOf(view.GetModelHitPoint())); }
    static void Attack(WLBattle& battle, SKILL_TRIGGER skill = SKILL_TRIGGER::TRIGGER_ATTACK)
    {
        battle.Send(KSLSAction::CreateCommand(battle.Session().MainID, battle.UnitAwaitingCommand()->SID,
                                              static_cast<int>(skill)));
    }
    static bool Flashes(const UnitView& view) { return view.Model().GetInChildren<Renderer>().front()->Hit > 0; }

    // Runs the turn to its end, saving a series of screenshots if they are enabled.
    void WatchTurn(const std::string& name, const std::function<void()>& eachFrame)
    {
        const KSWLAIManager& units = WLBattle::Instance->Battle().Units;
        const KSWardlineAI* const acting = units.CommandWait();
        for (int frame = 100; units.CommandWait() == acting && frame < 400; ++frame) {
            m_Game.Frame();
            eachFrame();
            if (frame % 4 == 0)
                m_Game.Shot(name + std::to_string(frame));
        }
    }
};

TEST_F(BattleSceneTest, AMeleeAttackerLeapsToTheTappedEnemyHitsItAndComesBack)
{
    WLBattle& battle = Enter(Practice({Gnasher}, {Grumm, Sporg, Vega}));
    WaitForTurn();
    const UnitView &own = View("Player1"), &enemy = View("Enemy3");
    Tap(enemy);
    Tap(own); // No target.
    m_Game.Wait(1);
    EXPECT_EQ(m_Game.WaitFor("TargetMarker").Position(), enemy.Position());

    Attack(battle);
    std::optional<float> distanceAtHit;
    WatchTurn("melee", [&] {
        if (!distanceAtHit && enemy.Unit().HP.Current < enemy.Unit().HP.Maxmal) {
            distanceAtHit = glm::distance(own.Position(), enemy.Position());
            m_Game.Frame();
            EXPECT_TRUE(Flashes(enemy));
        }
    });
    EXPECT_LT(distanceAtHit.value_or(99), 2.5f);
    EXPECT_LT(glm::distance(own.Position(), ToVec3(own.Unit().Position)), 0.1f);
    EXPECT_FALSE(Flashes(enemy));
}

TEST_F(BattleSceneTest, AShotFliesFromTheAgentsWeaponToTheTargetsBody)
{
    WLBattle& battle = Enter(Practice({ScrapCannon}, {Grumm, Sporg}));
    WaitForTurn();
    const UnitView &own = View("Player1"), &enemy = View("Enemy2");
    Tap(enemy);
    m_Game.Wait(1);

    Attack(battle);
    std::vector<Vec3> flight;
    WatchTurn("ranged", [&] {
        for (const ProjectileView* const shot : battle.Scene().Object().GetInChildren<ProjectileView>()) {
            if (shot->Owner() == &own)
                flight.push_back(shot->Object().Position());
        }
    });
    ASSERT_GT(flight.size(), 5u);
    EXPECT_LT(glm::distance(flight.front(), own.GetModelProjectPoint()), 1);
    EXPECT_LT(glm::distance(flight.back(), enemy.GetModelHitPoint()), 0.6f);
}

TEST_F(BattleSceneTest, AShotFollowsATargetThatWalksOn)
{
    constexpr std::int64_t SiegeGrumm = 208120, Sentry = 208420;
    const WLBattle& battle = Enter(Practice({Sentry}, {SiegeGrumm}));
    const auto& shots = battle.Battle().Skills.Projectiles();
    m_Game.WaitUntil("a shot", [&] { return !shots.empty() && shots.front().Target(); });
    const Ref<ProjectileView> shot = battle.Scene().Object().GetInChildren<ProjectileView>().front();
    const UnitView& target = *shot->Target();
    const_cast<KSWardlineAI&>(target.Unit()).Position.x += 4;
    float distance = 99;
    m_Game.WaitUntil("its end", [&] {
        if (shot)
            distance = glm::distance(shot->Object().Position(), target.GetModelHitPoint());
        return !shot;
    });
    EXPECT_LT(distance, 1);
}

TEST_F(BattleSceneTest, AnAreaProjectileScattersParticlesOverWhatItHits)
{
    constexpr std::int64_t OrbitalStrike = 207020, GobPack = 208020, SiegeGrumm = 208120, Sentry = 208420,
                           Lancer = 208520;
    const std::vector deck = {OrbitalStrike, GobPack, SiegeGrumm, Sentry, Lancer};
    WLBattle& battle = Enter(Practice(deck, deck));
    std::optional<Vec3> goal;
    battle.OnEvent.Add(battle, [&goal](const BattleEvent& event) {
        if (event.Type == BattleEvent::Kind::ProjectileArrived && !event.Unit && !goal)
            goal = ToVec3(event.Position);
    });
    battle.Controller().Deploy(0, {4, 0, 10});
    m_Game.WaitUntil("the strike", [&] { return goal.has_value(); });

    std::vector<DrawItem> items;
    battle.Scene().Effects().Object().Find("Embers")->Get<ParticleSystem>()->Draw(items);
    ASSERT_FALSE(items.empty());
    float nearest = 99, farthest = 0;
    for (const Vertex& vertex : items[0].Mesh->Vertices()) {
        const float distance = glm::distance(vertex.Position, *goal);
        nearest = std::min(nearest, distance);
        farthest = std::max(farthest, distance);
    }
    EXPECT_LT(nearest, 1.5f);
    EXPECT_GT(farthest, 2);
    EXPECT_LT(farthest, 5);
}

TEST_F(BattleSceneTest, ThePlayersAgentWearsTheOutfitInPracticeAndInAMatch)
{
    EditPlayer([](ServerPlayer& player) {
        auto& suit = *ResolveID<CoreObjects::OutfitSuitEntity>(player.Account.CurrentOutfitSuit().First());
        suit.Apparel({{"OutfitItem", 550020}});
        suit.EyeGlasses({{"OutfitItem", 550210}});
    });
    const auto agentOf = [](int side) -> const UnitView& {
        for (const UnitView* const view : WLBattle::Instance->Scene().UnitViews()) {
            if (view->Unit().Side() == side && view->Model().Find("Rig/Body/Head/Point Glasses"))
                return *view;
        }
        throw std::runtime_error("no agent");
    };
    const auto check = [&] {
        EXPECT_EQ(agentOf(0).Model().Name(), "Armour");
        EXPECT_EQ(agentOf(0).Point("Point Glasses").ChildCount(), 1u);
        EXPECT_GT(agentOf(0).Point(UnitModel::GunPoint).ChildCount(), 0u);
        EXPECT_TRUE(agentOf(0).Model().Get<Animator>()->State().starts_with("Gun_"));
    };

    BattleSession session = Practice({ScrapCannon}, {ScrapCannon});
    session.Players[1].Gender = CoreObjects::EGender::Female;
    WLBattle& battle = Enter(session);
    check();
    EXPECT_EQ(agentOf(1).Model().Name(), "Carina");
    m_Game.Wait(1);
    m_Game.Shot("outfit");
    battle.Quit();
    m_Game.Reach("lobby");

    const auto request = WLClient::MatchRequest(WLClient::MatchType::NormalGame);
    BattleStops::WaitUntilRunning(m_Game);
    check();
    EXPECT_EQ(agentOf(1).Model().Name(), "Orion");
}

TEST_F(BattleSceneTest, AnOpeningUnfoldsTheArenaAndEndsInTheSameStateAsASkippedOne)
{
    for (const auto& [scenario, floor] : {std::pair("starters", "Arena/Stage"), {"field", "Arena/FieldFloor"}}) {
        WLBattle& battle = Enter(BattleSession::ForScenario(scenario));
        battle.Pause(true);
        m_Game.Wait(1);
        const SceneObject &camera = battle.Scene().battleCamera().Object(), &ground = m_Game.WaitFor(floor);
        const Vec3 place = camera.Position(), size = ground.Scale();

        battle.StartTask(battle.Scene().PlayOpening());
        m_Game.Wait(0.3);
        m_Game.Shot(std::string("unfolding-") + scenario);
        EXPECT_LT(ground.Scale().x, 0.8f * size.x);
        EXPECT_GT(glm::distance(camera.Position(), place), 10);
        m_Game.Wait(2.5);
        EXPECT_FALSE(battle.Scene().bscom().IsOpening());
        EXPECT_LT(glm::distance(ground.Scale(), size) + glm::distance(camera.Position(), place), 0.01f);
    }
}

TEST_F(BattleSceneTest, RealTimeUnitsOnOneSpotStepAsideOnTheScreenOnly)
{
    constexpr std::int64_t SiegeGrumm = 208120, Nova = 208220, Sentry = 208420, Lancer = 208520;
    WLBattle& battle = Enter(Practice({Sentry, SiegeGrumm, Nova, Lancer}, {SiegeGrumm}));
    UnitList crowd;
    battle.Battle().Units.GetAllUnit(0, crowd);
    for (KSWardlineAI* const unit : battle.Battle().Units.AliveAIs())
        unit->DeployTime = 1000;
    for (KSWardlineAI* const unit : crowd)
        unit->Position = {3, 0, -8};
    m_Game.Wait(2);

    for (const KSWardlineAI* const unit : crowd) {
        const UnitView& view = *battle.Scene().ViewOf(unit);
        EXPECT_EQ(ToVec3(unit->Position), Vec3(3, 0, -8));
        EXPECT_LE(glm::distance(view.Position(), Vec3(3, 0, -8)), unit->Card->Serial == Sentry ? 0 : 2.51f);
        for (const KSWardlineAI* const other : crowd) {
            if (other != unit) {
                EXPECT_GT(glm::distance(view.Position(), battle.Scene().ViewOf(other)->Position()), 1.4f);
            }
        }
    }
}

TEST_F(BattleSceneTest, APassengerStandsOnItsMountPointWithoutBars)
{
    constexpr std::int64_t SiegeGrumm = 208120, Nova = 208220;
    WLBattle& battle = Enter(Practice({SiegeGrumm, Nova}, {SiegeGrumm}));
    UnitList own;
    battle.Battle().Units.GetAllUnit(0, own);
    KSWardlineAI &vehicle = *own[0], &rider = *own[1];
    const BattleScene& scene = battle.Scene();
    SceneObject& model = scene.ViewOf(&vehicle)->Model();
    SceneObject* seat = nullptr;
    for (const float side : {-1.0f, 1.0f}) {
        seat = &World::Current().Create("MountPoint", &model);
        seat->Position({side, 2, 0});
    }
    const std::string bars = "Unit" + std::to_string(rider.SID) + "/Content";
    m_Game.WaitFor(bars);

    rider.Bonds.Board(vehicle, 1);
    const Vec3 start = seat->WorldPosition();
    m_Game.Wait(2);
    m_Game.Shot("passenger");
    EXPECT_GT(glm::distance(seat->WorldPosition(), start), 0.2f) << "The vehicle walks.";
    EXPECT_LT(glm::distance(scene.ViewOf(&rider)->Position(), seat->WorldPosition()), 0.01f);
    EXPECT_FALSE(m_Game.IsShown(bars));

    vehicle.Bonds.UnloadPassenger(vehicle.Position);
    m_Game.Wait(0.1);
    EXPECT_LT(scene.ViewOf(&rider)->Position().y, 0.1f);
    EXPECT_TRUE(m_Game.IsShown(bars));
}

TEST_F(BattleSceneTest, AUnitsOwnCameraClipReplacesTheCommonOneForItsSkillOnly)
{
    const WLBattle& battle = Enter(Practice({Gnasher}, {Grumm}));
    KSCameraManager& camera = battle.Scene().CameraMgr();
    auto& unit = const_cast<KSWardlineAI&>(View("Player1").Unit());
    const auto distanceFor = [&](SKILL_TRIGGER command) {
        unit.CommandGive = command;
        camera.PlayImmediate(unit, Vec3(0), {Vec3(0)});
        m_Game.Wait(1);
        return glm::length(camera.Object().Position());
    };
    WLBattle::Instance->Pause(true);
    UnitCameraClips& clips = View("Player1").Model().Add<UnitCameraClips>();
    for (const float distance : {9.0f, 12.0f}) {
        clips.Special.Distance = distance;
        camera.AddClips(unit.Data.Serial, clips);
    }
    EXPECT_NEAR(distanceFor(SKILL_TRIGGER::TRIGGER_ACTION), 9, 0.01f);
    EXPECT_GT(distanceFor(SKILL_TRIGGER::TRIGGER_ATTACK), 10);
}

TEST_F(BattleSceneTest, ASkillWithACameraShowsOnlyThoseInvolvedAndGivesTheCameraBack)
{
    constexpr std::int64_t GnashersAttack = 201111;
    ResolveID<CoreObjects::Skill>({"Skill", GnashersAttack})->HasCamera(1);
    WLBattle& battle = Enter(Practice({Gnasher, Grumm}, {Grumm, Sporg}));
    WaitForTurn();
    Tap(View("Enemy2"));
    Attack(battle);
    m_Game.Wait(1);
    m_Game.Shot("skill-camera");
    EXPECT_FALSE(battle.Scene().CameraMgr().IsReady());
    EXPECT_FALSE(View("Enemy1").IsShown());
    EXPECT_TRUE(View("Enemy2").IsShown());

    m_Game.WaitUntil(
        "the camera to come back", [&] { return battle.Scene().CameraMgr().IsReady(); }, 5);
    EXPECT_TRUE(View("Enemy1").IsShown());
}

TEST_F(BattleSceneTest, ASpecialSkillsCameraKeepsAllWhomItReachesInView)
{
    constexpr std::int64_t Azhur = 203220;
    WLBattle& battle = Enter(Practice({Azhur, Gnasher}, {Grumm, Sporg}));
    battle.BattleAuto();
    m_Game.WaitUntil(
        "the camera of the special skill", [&] { return !View("Player2").IsShown(); }, 60);
    EXPECT_TRUE(View("Enemy1").IsShown() && View("Enemy2").IsShown());
    m_Game.Wait(1.2);
    m_Game.Shot("special-camera");
}

TEST_F(BattleSceneTest, ALongPressShowsTheBuffsUntilTwoSecondsAfterItEnds)
{
    WLBattle& battle = Enter(Practice({Gnasher}, {Grumm}));
    WaitForTurn();
    const auto shown = std::make_shared<UnitView*>();
    battle.Scene().OnBuffTooltip.Add(battle, [shown](UnitView* unit) { *shown = unit; });

    m_Game.Press(battle.Scene().ScreenPointOf(View("Enemy1").GetModelHitPoint()));
    m_Game.Wait(0.3);
    EXPECT_EQ(*shown, nullptr);
    m_Game.Wait(3);
    m_Game.Release();
    m_Game.Wait(1.5);
    EXPECT_EQ(*shown, &View("Enemy1"));
    m_Game.Wait(1);
    EXPECT_EQ(*shown, nullptr);
}

TEST_F(BattleSceneTest, InEveryArenaAndFromEitherSideAllUnitsAreInViewWithTheOwnInFront)
{
    for (int arena = 0; arena <= 6; ++arena) {
        BattleSession session = BattleSession::ForScenario(arena % 3 == 0 ? "two-against-two" : "starters");
        session.Scene = "PVP_Battle00" + std::to_string(arena);
        session.MainID = WLBattlePlayerID::FromIndex(arena % 2);
        const BattleScene& scene = Enter(session).Scene();
        m_Game.Wait(1);
        m_Game.Shot(session.Scene);

        const float middle = scene.ScreenPointOf(Vec3(0)).y;
        for (const UnitView* const view : scene.UnitViews()) {
            const Vec2 point = scene.ScreenPointOf(view->Position());
            EXPECT_TRUE((Rect{{0, 0}, Screen::Size()}).Contains(point)) << session.Scene;
            EXPECT_EQ(point.y > middle, view->Unit().Side() == arena % 2) << session.Scene;
        }
    }
}

TEST_F(BattleSceneTest, OnlyTheWinnersSurvivorsCelebrate)
{
    WLBattle::Start(Practice({Gnasher, ScrapCannon, Sporg, Vega}, {Gob, Grumm}));
    m_Game.WaitFor("Units/Player1");
    for (int picture = 0; picture < 6; ++picture) {
        m_Game.Wait(0.5);
        m_Game.Shot("opening" + std::to_string(picture));
    }
    WLBattle& battle = BattleStops::WaitUntilRunning(m_Game);
    battle.BattleAuto();
    m_Game.WaitFor("Verdict/Won", 300);
    for (int picture = 0; picture < 3; ++picture) {
        m_Game.Wait(0.7);
        m_Game.Shot("winners" + std::to_string(picture));
    }

    EXPECT_EQ(std::ssize(battle.Scene().UnitViews()), battle.Battle().Units.GetAlives(0));
    for (const UnitView* const view : battle.Scene().UnitViews()) {
        EXPECT_TRUE(view->IsOfViewingSide());
        EXPECT_TRUE(view->Model().Get<Animator>()->State().ends_with("WIN"));
    }
}

} // namespace
