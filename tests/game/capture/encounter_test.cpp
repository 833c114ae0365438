#include "capture/actors/capture_damage.h"
#include "capture/engage/engage_window.h"
#include "datacenters/cards/held_card.h"
#include "datacenters/data_center.h"
#include "kit/chance.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "lobby/lobby.h"
#include "map/aliens/map_alien.h"
#include "net/protocol/messages/missions.h"
#include "server/economy/goods.h"
#include "server/requests.h"
#include "shop/stalls/shop_page.h"
#include "tests/game/capture/capture_test.h"

using WLClient::NetMissionResolve;
using Spot = KSWeakness::EType;

namespace {

WLClient::NetMissionResolveAck RefuseCaptureReport(ServerPlayer&, const NetMissionResolve&)
{
    RefuseUnless(false, WLClient::ErrorCode::ERROR_MISSION_CACHE_EXCEPTION);
    return {};
}

struct EncounterTest : CaptureTest
{
    static int CopiesOf(std::int64_t card)
    {
        const HeldCard held(DataCenter::Account(), card);
        return held.obtained() ? held.Copies() : -1;
    }

    static bool IsOnMap(const std::string& place)
    {
        return std::ranges::any_of(AllOnMap<MapAlien>(), [&](MapAlien* alien) { return alien->PlaceID() == place; });
    }

    // Wins, leaves as `leave` says, and checks what the player has then.
    void ExpectCaught(const std::function<void()>& leave)
    {
        StartFight();
        const std::int64_t card = Encounter().TargetCard().SerialNumber();
        const std::string place = Encounter().Engaged().PlaceID;
        const int copies = CopiesOf(card), points = Gun().CurrentAmmo();
        CaptureStops::Defeat(m_Game);
        const int shots = Gun().Ammo();
        leave();
        CaptureStops::WaitForMap(m_Game);
        m_Game.Wait(8);
        EXPECT_GT(CopiesOf(card), std::max(copies, 0));
        EXPECT_EQ(DataCenter::Account().ActionPoint(), points - shots);
        EXPECT_FALSE(IsOnMap(place));
        EXPECT_FALSE(AllOnMap<MapAlien>().empty());
    }

    void LeaveByWinPanel()
    {
        m_Game.Shot("capture-defeated");
        m_Game.Tap("CAPTURE_UI/Continue");
        m_Game.Wait(0.5);
        m_Game.Shot("capture-beam");
        m_Game.WaitFor("YouWin/Reward");
        m_Game.Wait(2.5);
        m_Game.Shot("capture-won");
        m_Game.Tap("YouWin/Leave");
    }

    void ExpectOnlyShotsSpent(const std::string& place, int pointsLeft)
    {
        CaptureStops::WaitForMap(m_Game);
        m_Game.Wait(8);
        EXPECT_EQ(DataCenter::Account().ActionPoint(), pointsLeft);
        EXPECT_EQ(DataCenter::Account().CardBackpack().size(), 4u);
        EXPECT_TRUE(IsOnMap(place));
    }
};

} // namespace

TEST_F(EncounterTest, AWinBringsTheCardAndTakesTheAlienOffTheMap)
{
    ExpectCaught([this] { LeaveByWinPanel(); });
}

TEST_F(EncounterTest, AWinCountsWhenTheLinkIsCutBeforeTheReport)
{
    ExpectCaught([this] {
        CutLink();
        LoseRequest<NetMissionResolve>();
        LeaveByWinPanel();
    });
}

TEST_F(EncounterTest, AWinShowsItsCardWhenTheAnswerIsLost)
{
    LoseAnswerTo<NetMissionResolve>();
    ExpectCaught([this] { LeaveByWinPanel(); });
    EXPECT_EQ(TimesSent<NetMissionResolve>(), 2);
}

TEST_F(EncounterTest, LeavingRightAfterTheKillIsAWin)
{
    ExpectCaught([this] { m_Game.Back(); });
}

TEST_F(EncounterTest, ACardAtItsHighestLevelIsNotReadyForAnother)
{
    m_Game.Reach("engage");
    EditPlayer([](ServerPlayer& player) {
        for (const CoreID& card : player.Account.CardBackpack())
            ResolveID<CoreObjects::CardEntity>(card)->Lv(10);
    });
    CaptureStops::Engage(m_Game);
    Target().Hit(-100'000, Spot::Critical);
    m_Game.Tap("CAPTURE_UI/Continue");
    m_Game.WaitForText("Reward/Progress", "1");
    EXPECT_FALSE(m_Game.IsShown("Reward/LevelUp"));
}

TEST_F(EncounterTest, ARefusedFlightGoesOnWithTheFightAndARefusedWinShowsNoCard)
{
    const ReplacedRequest<RefuseCaptureReport, NetMissionResolve> refused;
    const auto confirmError = [this] {
        EXPECT_TRUE(m_Game.WaitForMessage().ends_with("(1036)"));
        m_Game.Answer();
    };
    StartFight();
    EXPECT_GT(Geo::Distance(Start, KSMapsExt::GpsInterface().CurrentLatLng()), 5); // The player has walked there.
    m_Game.Tap("Corner/Exit");
    m_Game.Tap("Quit/GiveUp");
    confirmError();
    m_Game.Tap("Quit/Resume");

    CaptureStops::Defeat(m_Game);
    m_Game.Tap("CAPTURE_UI/Continue");
    confirmError();
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("YouWin/Reward"));
    m_Game.Shot("capture-refused");
    m_Game.Tap("YouWin/Leave");
    CaptureStops::WaitForMap(m_Game);
    EXPECT_EQ(TimesSent<NetMissionResolve>(), 2);
}

TEST_F(EncounterTest, TheSpotDecidesTheDamage)
{
    m_Game.FrameRate(60);
    StartFight();
    Target().HPMax(5000);
    Target().SimpleBehaviour().ActionPoint(0);
    const int full = CaptureDamage::ToAlien(*Encounter().Avatar().WeaponCardData, Encounter().TargetCard(),
                                            Encounter().Avatar().Damage, 5000);
    const std::pair<Spot, int> rows[] = {
        {Spot::Critical, full}, {Spot::Good, full / 2}, {Spot::Bad, full / 10}, {Spot::Deflected, 0}};
    for (const auto& [spot, damage] : rows) {
        bool dodged = true;
        int before = 0;
        Target().SimpleBehaviour().EVTStatusChanged.Add(
            Gun(), [&](auto status) { dodged |= status == KSSimpleBehaviour::EStatus::JUMP; });
        while (dodged) {
            m_Game.WaitUntil("it to stand",
                             [] { return CaptureUtility::GetCurrentStatus() == KSSimpleBehaviour::EStatus::IDLE; });
            dodged = false;
            before = Target().HPCurrent();
            FireAt(spot);
        }
        Target().SimpleBehaviour().EVTStatusChanged.Remove(Gun());
        m_Game.Shot("capture-spot-" + std::to_string(static_cast<int>(spot)));
        EXPECT_EQ(before - Target().HPCurrent(), damage);
    }
}

TEST_F(EncounterTest, AnIdlePlayerLosesAndPaysOnlyForShotsFired)
{
    StartFight();
    const std::string place = Encounter().Engaged().PlaceID;
    const Vec2 trigger = m_Game.PointOf("CAPTURE_UI/Fire");
    FireAt(Spot::Bad);
    m_Game.WaitUntil("a hit", [] { return Encounter().Avatar().TotalDamgeReceived < 0; });
    m_Game.Wait(0.15);
    m_Game.Shot("capture-hurt");
    m_Game.WaitFor("YouLose", 120);
    m_Game.TapAt(trigger); // Meant for the fight: it presses no button of the result.
    EXPECT_EQ(m_Game.Text("YouLose/Caption"), "Your health is down to zero.");
    m_Game.Wait(1);
    m_Game.Shot("capture-lost");
    m_Game.Tap("YouLose/Leave");
    ExpectOnlyShotsSpent(place, 29);
}

TEST_F(EncounterTest, RegeneratedEnergyIsAmmunitionAndItsEndIsALoss)
{
    m_Game.Reach("engage");
    EditPlayer([](ServerPlayer& player) { Pay(player, {.ActionPoints = 30}, {}); });
    m_Game.Tap("ENGAGE_WINDOW/Engage");
    WaitForHint("You have no energy left.");
    EditPlayer([](ServerPlayer& player) {
        player.Account.ActionPointRefreshDate(player.Account.ActionPointRefreshDate() - 600);
    });
    CaptureStops::Engage(m_Game);
    EXPECT_EQ(m_Game.Text("Ammo/Left"), "2");
    FireAt(Spot::Bad);
    EXPECT_TRUE(m_Game.IsShown("LowAmmo"));
    FireAt(Spot::Bad);
    m_Game.WaitForText("YouLose/Caption", "You are out of energy.");
    m_Game.Tap("YouLose/Shop");
    CaptureStops::WaitForMap(m_Game);
    m_Game.WaitUntil("the shop", [] { return UILobby::Instance->CheckIsInPage(UIShop::Instance); });
    EXPECT_EQ(DataCenter::Account().ActionPoint(), 0);
}

TEST_F(EncounterTest, LosingTheFocusPausesAndAsksAndFleeingCostsOnlyTheShots)
{
    StartFight();
    const std::string place = Encounter().Engaged().PlaceID;
    FireAt(Spot::Bad);
    World::Current().Get<Input>().OnFocus(false);
    m_Game.Wait(30);
    m_Game.Shot("capture-paused");
    EXPECT_EQ(Encounter().Avatar().TotalDamgeReceived, 0);
    EXPECT_EQ(TimesSent<NetMissionResolve>(), 0);
    m_Game.Tap("Quit/Resume");
    FireAt(Spot::Bad);
    LoseRequest<NetMissionResolve>();
    GiveUp();
    EXPECT_EQ(Time::Scale(), 1);
    ExpectOnlyShotsSpent(place, 28);
}

TEST_F(EncounterTest, WhoLeavesIsToldToWaitForASlowServer)
{
    StartFight();
    DelayAnswers(3);
    m_Game.Tap("Corner/Exit");
    m_Game.Tap("Quit/GiveUp");
    EXPECT_EQ(m_Game.WaitForMessage(), "Please wait…");
    CaptureStops::WaitForMap(m_Game);
    EXPECT_EQ(m_Game.Message(), "");
}

TEST_F(EncounterTest, AQuestionDuringTheLoadingScreensFadeIsUncovered)
{
    m_Game.Reach("engage");
    m_Game.Tap("ENGAGE_WINDOW/Engage");
    m_Game.WaitUntil("the encounter", [] { return WLModuleManager::Instance->IsIn(WLModuleManager::CAPTURE); });
    m_Game.Back();
    m_Game.Wait(1);
    EXPECT_TRUE(m_Game.IsShown("Quit"));
    EXPECT_FALSE(m_Game.IsShown("Loading"));
}

TEST_F(EncounterTest, NoLossFollowsAWin)
{
    StartFight();
    Encounter().Avatar().AddHP(-100'000); // The loss waits for the bar.
    Target().Hit(-100'000, Spot::Critical);
    m_Game.Wait(3);
    EXPECT_FALSE(m_Game.IsShown("YouLose"));
    EXPECT_TRUE(m_Game.IsShown("CAPTURE_UI/Continue"));
}

TEST_F(EncounterTest, TheSameTimedShotsHaveTheSameOutcomeAtEveryFrameRate)
{
    m_Game.Reach("map");
    const auto play = [this](int frameRate) {
        KSGameData.SetData(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_SHOULD_WAIT_READY, true); // For one encounter.
        m_Game.FrameRate(60);
        CaptureStops::OpenEngageWindow(m_Game);
        m_Game.Tap("ENGAGE_WINDOW/Engage");
        m_Game.WaitUntil("the module", [] { return WLModuleManager::Instance->IsIn(WLModuleManager::CAPTURE); });
        m_Game.Wait(1);
        EXPECT_FALSE(Encounter().Target());
        m_Game.Frame(0.1 - std::fmod(Time::Now(), 0.1)); // To a physics step.
        Chance::Generator().seed(7);
        Encounter().BeReady();
        m_Game.Frame();
        Target().HPMax(5000);
        Encounter().Avatar().ResetHP(5000);

        std::vector<std::array<int, 3>> course;
        for (const int thirtieths : {44, 13, 17, 10, 23, 140, 11, 19, 14, 31, 12, 16, 150}) {
            Encounter().OnGUIFire();
            for (int frame = 0; frame < thirtieths * frameRate / 30; ++frame)
                m_Game.Frame(1.0 / frameRate);
            course.push_back({Gun().Ammo(), Target().HPCurrent(), Encounter().Avatar().HPCurrent});
        }
        GiveUp();
        return course;
    };
    const auto slow = play(30);
    EXPECT_LT(slow.back()[1], 5000);
    EXPECT_LT(slow.back()[2], 5000);
    EXPECT_EQ(slow, play(60));
}

TEST_F(EncounterTest, TheChosenWeaponIsKeptAndFights)
{
    m_Game.Reach("engage");
    m_Game.Shot("capture-engage");
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"Card", 205420}, 1}, {{"Card", 205120}, 1}}}); });
    m_Game.Tap("Weapon/Change");
    m_Game.Tap("Items/Cell 1"); // By subtype, the lance is the second.
    EXPECT_EQ(UIEngageWindow::GetWeaponInEngageUI(205120), m_Game.WaitFor("Items/Cell 1").Get<UIEngageCard>());
    EXPECT_EQ(UIEngageWindow::GetWeaponInEngageUI(205220), nullptr);
    m_Game.Shot("capture-weapons");
    m_Game.Tap("Weapons/Take");
    EXPECT_EQ(m_Game.Text("WeaponPanel/Weapon/Title"), "Ember Lance");
    EXPECT_EQ(m_Game.Text("WeaponPanel/Weapon/Defence/Value"), "5%");
    EXPECT_EQ(m_Game.Text("WeaponPanel/Weapon/Critical/Value"), "10%");
    RestartBoth();
    StartFight();
    EXPECT_EQ(Encounter().Avatar().WeaponCardData->SerialNumber(), 205120);
    m_Game.Shot("capture-lance");
}

TEST_F(EncounterTest, TheEngageWindowClosesWhenItsAlienIsGone)
{
    m_Game.Reach("engage");
    Destroy(MapStops::Nearest(Kind::Alien));
    WaitForHint("The alien got away.");
    WaitUntilZoomedOut();
}

TEST_F(EncounterTest, ThePlayerBeginsNothingElseWhileASlowServerLetsTheFightBegin)
{
    m_Game.Reach("engage");
    DelayAnswers(3);
    m_Game.Tap("ENGAGE_WINDOW/Engage");
    EXPECT_EQ(m_Game.WaitForMessage(), "Please wait…");
    EXPECT_TRUE(UILobby::Instance->IsWorking());
    m_Game.WaitUntil("the fight", [] { return WLModuleManager::Instance->IsIn(WLModuleManager::CAPTURE); });
    EXPECT_EQ(m_Game.Message(), "");
}

TEST_F(EncounterTest, ByNightTheLampsAreOn)
{
    m_Game.Reach("lobby");
    m_Game.SkipTime(10 * 3600);
    m_Game.Reach("capture");
    EXPECT_TRUE(m_Game.IsShown("LeftLamp/Light"));
    m_Game.Shot("capture-night");
}
