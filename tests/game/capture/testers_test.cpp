#include "capture/actors/simple_projectile.h"
#include "capture/ar/ar_mode.h"
#include "capture/testers/my_debugger.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "lobby/lobby.h"
#include "map/aliens/map_alien.h"
#include "net/protocol/messages/missions.h"
#include "tests/game/capture/capture_test.h"

TEST_F(CaptureTest, WithoutTheirSettingsThereIsNoARAndNoTuning)
{
    StartFight();
    EXPECT_FALSE(m_Game.IsShown("Corner/AR"));
    EXPECT_FALSE(m_Game.IsShown("Corner/Tune"));
    EXPECT_EQ(StoredSettings::Text(KSGlobalDefine::SAVEKEY_HARDWARE_SUPPORT_AR), "False");
}

TEST_F(CaptureTest, ARModeScansPlacesPausesAndPutsEverythingBack)
{
    m_Game.Reach("engage");
    WLModuleManager::Settings().SimulateARRoom = true;
    CaptureStops::Engage(m_Game);
    Target().SimpleBehaviour().ActionPoint(0);
    const Vec3 alien = Target().Object().WorldPosition(), gun = Gun().Object().WorldPosition();

    m_Game.Tap("Corner/AR");
    m_Game.WaitFor("InScanAR/Return");
    m_Game.Drag({270, 150}, {270, 630}, 1); // 60 degrees down: outside the scan's cone.
    m_Game.Shot("capture-ar-scan");
    EXPECT_FALSE(Target().Running());
    m_Game.Drag({270, 150}, {270, 270}, 1);
    m_Game.WaitUntilGone("InScanAR");
    m_Game.Wait(2);
    m_Game.Tap("CAPTURE_UI/Fire");
    WaitForHint("Keep the alien in sight.");
    m_Game.Drag({400, 620}, {400, 170}, 1);
    m_Game.Wait(3);
    EXPECT_NEAR(Target().Object().WorldPosition().y, 0, 0.01f);
    for (int shot = 0; shot < 3 && Target().TotalDamgeDone() == 0; ++shot) // It may dodge.
        FireAt(KSWeakness::EType::Good);
    m_Game.Shot("capture-ar");
    EXPECT_LT(Target().TotalDamgeDone(), 0);

    m_Game.HoldKey('S', 2.4); // 2 m a second.
    EXPECT_FALSE(m_Game.IsShown("ARPause"));
    m_Game.HoldKey('S', 0.3);
    EXPECT_TRUE(m_Game.IsShown("ARPause"));
    EXPECT_EQ(Time::Scale(), 0);
    m_Game.HoldKey('W', 0.5);
    EXPECT_EQ(Time::Scale(), 1);
    m_Game.HoldKey('S', 0.6);

    m_Game.Tap("Corner/AR");
    m_Game.Wait(0.1);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_EQ(Target().Object().WorldPosition(), alien);
    EXPECT_EQ(Gun().Object().WorldPosition(), gun);
    CaptureStops::Defeat(m_Game);
}

TEST_F(CaptureTest, ARefusedCameraLeadsToTheSystemsSettingsAndIsForgottenOnceGranted)
{
    m_Game.Reach("engage");
    WLModuleManager::Settings().SimulateARRoom = true;
    StoredSettings::SetInt("KS.android.permission.CAMERA", 0);
    CaptureStops::Engage(m_Game);
    m_Game.Tap("Corner/AR"); // The simulated settings grant it.
    EXPECT_FALSE(Encounter().InARMode());
    World::Current().Get<Input>().OnFocus(true);
    m_Game.Tap("Corner/AR");
    EXPECT_TRUE(Encounter().InARMode());
}

TEST_F(CaptureTest, TheHoldControlFiresOnlyAfterHalfASecond)
{
    StartFight();
    Target().SimpleBehaviour().ActionPoint(0);
    const Vec2 button = m_Game.PointOf("CAPTURE_UI/Fire");
    m_Game.WaitFor("Trigger").Find("HoldToFire")->Active(true);
    m_Game.PointOf("Trigger/HoldToFire");
    for (const auto& [seconds, shots] : {std::pair(0.3, 0), {0.7, 1}}) {
        m_Game.Press(button);
        m_Game.Wait(seconds);
        EXPECT_EQ(Gun().FiredCount(), 0);
        m_Game.Release();
        m_Game.Frame();
        EXPECT_EQ(Gun().FiredCount(), shots);
        EXPECT_FALSE(Target().Crosshair().Running());
    }
}

TEST_F(CaptureTest, TheTuningPanelChangesTheFightAndKeepsOnlyWhatIsSaved)
{
    m_Game.Reach("engage");
    WLModuleManager::Settings().EnableCaptureDebugger = true;
    CaptureStops::Engage(m_Game);
    Target().SimpleBehaviour().ActionPoint(0);
    m_Game.Tap("Corner/Tune");
    m_Game.Type("AlienHPMax/Input", "777");
    m_Game.Type("AlienHPMax/Input", "x");
    m_Game.Tap("CrosshairMove/Slider");
    m_Game.Shot("capture-tuning");
    EXPECT_EQ(m_Game.Text("Alien/Health/Value"), "777 / 777");
    EXPECT_GE(Target().Crosshair().Move(), 1);

    m_Game.Tap("Debugger/Save");
    m_Game.Tap("Debugger/Default");
    EXPECT_EQ(MYDebugger::Save().AlienHPMax, 300);
    MYDebugger::Reload();
    EXPECT_EQ(MYDebugger::Save().AlienHPMax, 777);
}

TEST_F(CaptureTest, ATuningProjectileDealsTheTuningsDamage)
{
    StartFight();
    SceneObject& shot = World::Current().Create("Shot");
    shot.Position(Target().Object().WorldPosition() + Vec3(0, 1.5f, -3));
    shot.Add<Rigidbody>();
    shot.Add<SphereCollider>().Radius = 0.01f;
    shot.Add<KSProjectil>().GoTo(Encounter().ActiveCamera().Object(), false);
    m_Game.Wait(0.5);
    EXPECT_EQ(Encounter().Avatar().TotalDamgeReceived, -100);
}

TEST_F(CaptureTest, ATestBulletTakesAwayTheCollidersThatItTouches)
{
    m_Game.Reach("lobby");
    const Ref<Collider> wall = World::Current().Create("Wall").Add<BoxCollider>();
    const Ref<SceneObject> bullet = World::Current().Create("Bullet");
    wall->Object().Position({0, 900, 4});
    bullet->Position({0, 900, 0});
    bullet->Add<Rigidbody>().Velocity = {0, 0, 4};
    bullet->Add<SphereCollider>().Trigger = true;
    bullet->Add<KSBullet>();
    m_Game.Wait(0.2);
    EXPECT_TRUE(wall);
    m_Game.Wait(1);
    EXPECT_FALSE(wall);
    EXPECT_TRUE(bullet);
    m_Game.Wait(2);
    EXPECT_FALSE(bullet);
}

TEST_F(CaptureTest, ATestAlienIsNotReportedToTheServer)
{
    m_Game.Reach("map");
    UILobby::Instance->DoWork(ShowWindow("DEBUG_UI"));
    m_Game.Tap("DEBUG_UI/TestAliens");
    m_Game.Tap("Presets/Boss");
    EXPECT_EQ(MYDebugger::Save().AlienHPMax, 900);
    m_Game.Shot("capture-qa");
    m_Game.Tap("Items/Alien 4");
    m_Game.Wait(1);
    MapStops::Tap(m_Game, KSGameWorld::Instance->AlienRoot().GetInChildren<MapAlien>().at(0)->Object());
    CaptureStops::Engage(m_Game);
    CaptureStops::Defeat(m_Game);
    m_Game.Tap("CAPTURE_UI/Continue");
    CaptureStops::WaitForMap(m_Game);
    EXPECT_EQ(TimesSent<WLClient::NetMissionAccept>() + TimesSent<WLClient::NetMissionResolve>(), 0);
}

TEST_F(CaptureTest, TheTutorialsFlagsShapeTheFight)
{
    using namespace KSGlobalDefine;
    m_Game.Reach("engage");
    for (const std::string_view flag : {SAVEKEY_CAPTURE_GUIDE_MODE, SAVEKEY_CAPTURE_GUIDE_INFINITY_AGENT_AMMO,
                                        SAVEKEY_CAPTURE_GUIDE_AGENT_UNDEAD, SAVEKEY_CAPTURE_GUIDE_FAKE_AMMO_COST})
        KSGameData.SetData(flag, true);
    KSGameData.SetData(SAVEKEY_CAPTURE_GUIDE_ALIEN_HP, 50);
    KSGameData.SetData(SAVEKEY_CAPTURE_GUIDE_AGENT_DAMAGE, 20);
    CaptureStops::Engage(m_Game);
    EXPECT_EQ(Target().HPMax(), 50);
    Encounter().Avatar().AddHP(-100'000);
    m_Game.Back();
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("Quit"));
    CaptureStops::Defeat(m_Game);
    EXPECT_GE(Gun().FiredCount(), 2);
    EXPECT_EQ(Gun().Ammo(), 0);
    m_Game.Tap("CAPTURE_UI/Continue");
    m_Game.WaitFor("YouWin/Reward");
    EXPECT_EQ(Player().Account.ActionPoint(), 29);
}
