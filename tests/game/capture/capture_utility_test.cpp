// The hooks by which a tutorial reads and steers an encounter.
#include "capture/ar/ar_controls.h"
#include "capture/ar/ar_mode.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "tests/game/capture/capture_test.h"

namespace {

struct CaptureHooks : CaptureTest
{
    using EStatus = KSSimpleBehaviour::EStatus;

    void WaitForStatus(EStatus status, double seconds = Driver::DefaultTimeout)
    {
        m_Game.WaitUntil(
            "the alien's status", [=] { return CaptureUtility::GetCurrentStatus() == status; }, seconds);
    }
};

TEST_F(CaptureHooks, TheQueriesHoldOnlyDuringAFight)
{
    using namespace CaptureUtility;
    const auto answers = [] {
        return std::array{IsCaptureCameraAvailable(), IsCaptureTargetAvailable(), IsTargetInScreen(),
                          KSARManager::Inited()};
    };
    m_Game.Reach("engage");
    EXPECT_EQ(answers(), (std::array{false, false, false, false}));
    EXPECT_EQ(GetAttackWeaknessType(), WeaknessTypeNone);

    CaptureStops::Engage(m_Game);
    EXPECT_EQ(answers(), (std::array{true, true, true, true}));
    Target().Object().Position(Target().Object().Position() + Vec3(100, 0, 0));
    EXPECT_EQ(answers(), (std::array{true, true, false, true}));

    GiveUp();
    EXPECT_EQ(answers(), (std::array{false, false, false, false}));
}

TEST_F(CaptureHooks, TheAlienAttacksWithTheGivenDelayAndDamage)
{
    using namespace CaptureUtility;
    StartFight();
    ChangeAlienActionSpeed(1000);
    m_Game.Wait(30);
    EXPECT_EQ(KSCaptureWorld::UI().AgentHealthBar->CurrentFraction(), 1);
    EXPECT_NEAR(KSCaptureWorld::UI().AlienActionBar->CurrentFraction(), 0.03, 0.005);

    ChangeAlienDamage(1'000'000);
    ChangeAlienActionSpeed(1);
    m_Game.WaitFor("YouLose", 10);
    EXPECT_EQ(KSCaptureWorld::UI().AgentHealthBar->CurrentFraction(), 0);

    ExpectError("Damage = 1000000, action Speed = 1");
    ExpectError("Agent Damage = ");
    PrintCaptureInfo();
}

TEST_F(CaptureHooks, TheAimStaysInViewThroughAnAttackOnlyWhereItIsNotHandled)
{
    using namespace CaptureUtility;
    StartFight();
    ChangeAlienDamage(0);
    ChangeAlienActionSpeed(1);
    for (const auto& [weakSpots, crosshair] : {std::pair(true, true), {true, false}, {false, true}}) {
        WaitForStatus(EStatus::READY);
        SetHandleAlienWeakness(weakSpots);
        SetHandleAlienCrossHair(crosshair);
        WaitForStatus(EStatus::ATTACK);
        EXPECT_EQ(Target().Object().GetInChildren<KSWeakness>().empty(), weakSpots);
        EXPECT_EQ(Target().Crosshair().Running(), !crosshair);
    }
}

TEST_F(CaptureHooks, TheWeaponIsReadiedRefilledAndStrengthened)
{
    using namespace CaptureUtility;
    StartFight();
    ChangeAlienActionSpeed(0);
    ChangeAlienCrossHair(0);
    m_Game.Wait(3);
    const Vec3 aim = Target().Crosshair().Object().Position();
    m_Game.Wait(0.3);
    EXPECT_EQ(Target().Crosshair().Object().Position(), aim);

    ChangeAgentDamage(1);
    Gun().Fire();
    Gun().Fire(); // Too soon.
    EXPECT_EQ(GetAgentFiredCount(), 1);
    SetWeaponAttackable();
    Gun().Fire();
    EXPECT_EQ(GetAgentFiredCount(), 2);
    EXPECT_FLOAT_EQ(KSCaptureWorld::UI().AgentAmmoBar->CurrentFraction(), 28.0f / 30);

    FillUpWeaponAmmo();
    EXPECT_EQ(Gun().CurrentAmmo(), 58);
    EXPECT_EQ(KSCaptureWorld::UI().AgentAmmoBar->CurrentFraction(), 1);

    m_Game.Wait(1);
    EXPECT_GT(KSCaptureWorld::UI().AlienHealthBar->CurrentFraction(), 0.9);
    ChangeAgentDamage(1'000'000);
    WaitForStatus(EStatus::READY);
    m_Game.Tap("CAPTURE_UI/Fire");
    WaitForStatus(EStatus::DEATH, 5);
}

TEST_F(CaptureHooks, TheARButtonIsHiddenUntilTheTutorialShowsIt)
{
    m_Game.Reach("engage");
    WLModuleManager::Settings().SimulateARRoom = true;
    KSGameData.SetData(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_MODE, true);
    KSGameData.SetData(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_ALIEN_HP, 50);
    CaptureStops::Engage(m_Game);
    ARControls& controls = *KSCaptureWorld::UI().Object().Get<ARControls>();
    EXPECT_FALSE(m_Game.IsShown("Corner/AR"));
    controls.CheckAndTryEnableARButton();
    EXPECT_TRUE(m_Game.IsShown("Corner/AR"));
    controls.InvokeARButton();
    m_Game.WaitFor("InScanAR");
    EXPECT_TRUE(Encounter().InARMode());
}

} // namespace
