#include "app/platform.h"
#include "app/web/deep_link.h"
#include "battle/battle_module.h"
#include "capture/capture_guide.h"
#include "driver/follower.h"
#include "driver/stops/battle_stops.h"
#include "driver/stops/map_stops.h"
#include "engine/graphics/renderer.h"
#include "engine/physics/collider.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/controls/control.h"
#include "engine/ui/image.h"
#include "guide/window/pulsing.h"
#include "kit/guide_flags.h"
#include "kit/guide_helper.h"
#include "kit/tools/object_query.h"
#include "kit/user_data.h"
#include "lobby/lobby.h"
#include "map/location/gps_interface.h"
#include "map/lures/lures.h"
#include "map/map_access.h"
#include "map/map_world.h"
#include "map/playable/playable_manager.h"
#include "map/view/map_camera.h"
#include "net/protocol/messages/chests.h"
#include "net/protocol/messages/matches.h"
#include "net/protocol/messages/tutorial.h"
#include "progression/campaign/stage_list.h"
#include "server/economy/goods.h"
#include "shop/chests/chest_slots.h"
#include "shop/stalls/shop_page.h"
#include "shop/stalls/stall_kinds.h"
#include "tests/game/guide/guide_test.h"

using namespace Guides;

namespace {

struct GuideSteps : GuideTest
{
    struct Case
    {
        std::string Yaml;
        std::function<bool()> HasHappened;
    };
    // One after the other, each as a guide of its own.
    void Check(const std::vector<Case>& cases)
    {
        for (const Case& test : cases) {
            Run("- " + test.Yaml);
            FinishGuide();
            m_Game.WaitUntil(test.Yaml, test.HasHappened, 5);
        }
    }
    static SceneObject* Find(std::string_view path) { return ObjectQuery::Find(path); }
    static std::string Flag(std::string_view key) { return StoredSettings::Text(GuideFlags::SettingOf(key)); }
};

TEST_F(GuideSteps, ObjectsAndStoredValuesChange)
{
    EnterLobby();
    const double start = m_Game.IsShown("Strip") ? Time::Real() : 0;
    Check({{"ObjectTransform: { EType: Simultaneous, Steps: [{ GoPath: PageBar/Shop/Icon, TDType: LocalScale, From: 1, "
            "To: 2, Period: 0.5, InterpolateValue: 0.2 }, { GoPath: Nowhere, Period: 9 }] }",
            [=] { return Find("PageBar/Shop/Icon")->Scale() == Vec3(2) && Time::Real() - start < 3; }},
           {"ObjectButtonOperation: { GoPath: Strip/Settings, Operation: interactable, action: Disable }",
            [] { return !Find("Strip/Settings")->Get<Button>()->Interactable(); }},
           {"ObjectPulsingOperation: { Operation: Add, Finders: [PageBar/Cards], ScaleMultiplier: 2, GoPeriod: 9, "
            "GoInterpolateValue: 0.9 }",
            [] { return Find("PageBar/Cards")->Scale().x > 1.5f; }},
           {"ObjectPulsingOperation: { Operation: Remove, Finders: [PageBar/Cards] }",
            [] { return Find("PageBar/Cards")->Scale() == Vec3(1); }},
           {"GraphicRaycasterOperation: { GoPath: PageBar, Operation: Disable }",
            [] { return !Find("PageBar")->Get<Group>()->Hits(); }},
           {"GraphicRaycasterOperation: { GoPath: PageBar, Operation: Enable }",
            [] { return Find("PageBar")->Get<Group>()->Hits(); }},
           {"SetPlayerPreference: { Type: String, Key: A, Value: word }", [] { return Flag("A") == "word"; }},
           {"SetPlayerPreference: { IsGuideKey: false, Key: B, Value: 12 }",
            [] { return StoredSettings::Int("B") == 12; }},
           {"SetPlayerPreference: { Type: Number, Key: C, Value: abc }",
            [] { return !StoredSettings::Has("GuideSystem:C"); }},
           {"SetEpochSecondsKey: { _Key: D, _Days: 1 }",
            [] { return std::abs(StoredSettings::Int("GuideSystem:D") - Time::UtcSeconds() - 86400) < 2; }},
           {"SetCache: { Type: Boolean, Key: E, Value: 'True' }", [] { return KSGameData.GetData<bool>("E"); }},
           {"MissionPrefsKeySetting: { KeyString: H, CheckMissionID: '7' }",
            [] { return Flag("H") == "open" && KSGuideHelper.CheckGuideMissionComplete("7") && Flag("H") == "close"; }},
           {"SetCache: { Key: E, Delete: true }", [] { return !KSGameData.HasData("E"); }},
           {"MultiExecutionSimultaneously: { Executions: [{ SetCache: { Key: F, Value: 1 } }, { SetCache: { Key: G, "
            "Value: "
            "2 } }] }",
            [] { return KSGameData.GetData<int>("F") + KSGameData.GetData<int>("G") == 3; }}});
}

TEST_F(GuideSteps, TheLobbysPagesAreWorked)
{
    EnterLobby();
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"Card", 201220}, 1}}}); });
    const auto isAt = [](std::string_view page) {
        return [page] { return UILobby::Instance->PageManager()->currentPage()->Object().Name() == page; };
    };
    Check({{"PageOperation: { Operation: Active_Disable, PageToggleFinder: PageBar/Shop }",
            [this] { return !m_Game.IsShown("PageBar/Shop"); }},
           {"PageOperation: { Operation: Active_Enable, PageToggleFinder: PageBar/Shop }",
            [this] { return m_Game.IsShown("PageBar/Shop"); }},
           {"PageOperation: { Operation: Immediate, PageToggleFinder: Content/CardPage }", isAt("CardPage")},
           {"PickHighestRarityAlien: { PathCacheKey: Best }",
            [] { return KSGameData.GetData<std::int64_t>("Best") == 201220; }},
           {"ClickDeckSlot: { _deckSlot: Slot2 }",
            [this] {
                m_Game.WaitFor("CARDINFO_WINDOW");
                m_Game.Back();
                return true;
            }},
           {"ShopScrollToStall: { _TargetShopType: Chest }", isAt("SHOP_WINDOW")},
           {"ShowWindow: { Operation: AvatarPage }", isAt("AvatarPage")},
           {"ShowWindow: { Operation: Map }", isAt("Town")},
           {"PageOperation: { Operation: Wait, PageToggleFinder: Content/Town }", isAt("Town")},
           {"ObjectOperation: { Operation: AutoClick, Finder: Strip/Settings }",
            [this] { return m_Game.IsShown("SETTING_WINDOW"); }},
           {"WindowShow: { WindowName: SETTING_WINDOW, TrueState: { SetCache: { Key: Open, Value: 1 } } }",
            [] { return KSGameData.HasData("Open"); }}});
    m_Game.Back();

    Run("- WaitAllWindowClosed: { OutState: { SetCache: { Key: Closed, Value: 1 } } }");
    FinishGuide();
    EXPECT_TRUE(KSGameData.HasData("Closed"));
}

TEST_F(GuideSteps, TheFirstLureIsFoundInItsBackpack)
{
    EnterLobby();
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"Lure", 570010}, 1}}}); });
    StoredSettings::SetText("GuideSystem:ScannerTutorialPurchase", "open");
    const ShopOffer bought = ShopOffer::FromTables(CoreObjects::EShopType::Lures, 543901);
    UIShop::Instance->Object().GetInChildren<UIShopStallBannerOne_LureCombination>(true)[0]->OnNetBuyShopItem(bought,
                                                                                                              1);
    Run("- WaitGameObject: { Finder: { IsReplacePath: true, Key_Of_ReplacePath: "
        "'GuideSystem:FIRST_LURE_BUY_BACKPACK_PATH' } }");
    m_Game.Wait(0.5);
    EXPECT_TRUE(Machine().IsRunning());
    Lures::ShowLureBackpackUI();
    FinishGuide();
}

TEST_F(GuideSteps, ChestsAndProgressReachTheServerOnceDespiteALostLink)
{
    EnterLobby();
    constexpr int Chest = 520001001;
    for (const RecordScope scope(m_Server->Records); auto* const server : {CoreObjects::ChestConfig::Resolve(Chest)})
        server->IsTutorial(true);
    EditPlayer([](ServerPlayer& player) {
        player.Account.Tutorial_Steps(30);
        player.Account.Tutorial_SpecialSteps(0);
    });
    GuideFlags::Close("Forty");
    GuideFlags::Close("Special");

    LoseAnswerTo<WLClient::NetTutorialChest>();
    Run("- ChestReward: { ChestID: 520001001, SetPlayerPrefKey: Opened }\n"
        "- ChestReward: { ChestID: 520001001 }");
    FinishGuide();
    Run("- FixGuideProgress:\n"
        "    GuideSteps: [{ GuideKey: Twenty, GuideStep: 20 }, { GuideKey: Forty, GuideStep: 40 }]\n"
        "    GuideSpecialSteps: [{ GuideKey: Special, GuideStep: 3 }]\n"
        "- SyncPlayerFlag: { Type: Special_Step, Value: 1 }\n"
        "- SyncPlayerFlag: { Value: 35 }");
    FinishGuide();
    EXPECT_EQ(TimesSent<WLClient::NetTutorialChest>(), 2); // Repeated for its lost answer.
    EXPECT_EQ(Player().Account.TutorialRecord(), std::to_string(Chest));
    EXPECT_EQ(Flag("Twenty"), "close");
    EXPECT_EQ(Player().Account.Tutorial_Steps(), 40);
    EXPECT_EQ(Player().Account.Tutorial_SpecialSteps(), 5);
}

TEST_F(GuideSteps, TheMapIsStagedAndReleased)
{
    m_Game.Reach("map");
    const Renderer& drawn = *KSGameWorld::Instance->Avatar().Object().GetInChildren<Renderer>().at(0);
    Run("- SetRender: { GoParentName: '" + ObjectQuery::PathOf(*drawn.Object().Parent()) + "', GoName: '" +
        drawn.Object().Name() + "', RenderQueueValue: 7 }");
    FinishGuide();
    EXPECT_EQ(drawn.Order, 7);

    Run("- MapGps: { UseType: Lock }\n"
        "- MapPlayableSetting: { Operation: Active_Disable, Finder: Scene/Branches }\n"
        "- FaceToClosestBranch\n"
        "- WaitGameObject: { Finder: Nowhere }");
    m_Game.Wait(0.5);
    EXPECT_TRUE(KSMapsExt::GpsInterface().LockGps);
    EXPECT_TRUE(KSPlayableManager::Instance->LockPlayable);
    EXPECT_FALSE(m_Game.IsShown("Scene/Branches"));
    Machine().Stop();
    EXPECT_FALSE(KSMapsExt::GpsInterface().LockGps);
    EXPECT_FALSE(KSPlayableManager::Instance->LockPlayable);
    EXPECT_TRUE(m_Game.IsShown("Scene/Branches"));
}

TEST_F(GuideSteps, AnAlienIsStagedBeforeTheAvatarAndNothingElseLooksUsable)
{
    m_Game.Reach("map");
    const Control& page = *m_Game.WaitFor("PageBar/Cards").Get<Control>();
    m_Game.WaitFor("Town/Keys");
    const SceneObject& alien = *MapStops::Nearest(EPlayableLocationsType::Alien);
    Run("- UnLockBranchPerformance\n- MapGps: { UseType: Lock }\n- AlienGesture: { TargetPath: '" +
        ObjectQuery::PathOf(alien) + "', m_TargetPosX: 8 }");
    m_Game.WaitFor("AlienMarker");
    m_Game.Wait(1);
    m_Game.Shot("guide-alien");
    EXPECT_TRUE(m_Game.IsShown("Branches/Unlock"));
    EXPECT_FALSE(page.Usable());
    EXPECT_FALSE(m_Game.IsShown("Town/Keys")); // They don't move the player now.
    m_Game.Tap("AlienMarker");
    FinishGuide();
    EXPECT_FALSE(m_Game.IsShown("AlienMarker"));
    EXPECT_TRUE(page.Usable());
}

TEST_F(GuideSteps, TheGuidedCaptureEntersAR)
{
    m_Game.Reach("engage");
    WLModuleManager::Settings().SimulateARRoom = true;
    Run("- SetCaptureBattle: { guideMode: true, alienHP: 50 }\n- EngageWeaponOperation: { WeaponFinder: 205020 }");
    m_Game.Wait(1);
    m_Game.TapAt({270, 100});
    FinishGuide();
    CaptureStops::Engage(m_Game);
    EXPECT_FALSE(m_Game.IsShown("Corner/AR"));
    Run("- CheckAndTryEnableARButton\n- CameraPermission\n- TryEnterARMode");
    m_Game.WaitFor("InScanAR");
    EXPECT_TRUE(m_Game.IsShown("Corner/AR"));
    EXPECT_TRUE(Encounter().InARMode());
}

TEST_F(GuideSteps, TheGuidedCaptureKeepsItsRulesForOneEncounter)
{
    m_Game.Reach("engage");
    for (const auto& [step, sway] : {std::pair("- SetCrosshair: { length: 3 }", 3.0), std::pair("- SetCrosshair", 1.5)})
    {
        Run(step);
        FinishGuide();
        EXPECT_EQ(KSGameData.GetData<double>(CaptureGuide::CrosshairKey), sway);
    }
    Run("- ResetCrosshair");
    FinishGuide();
    EXPECT_FALSE(KSGameData.HasData(CaptureGuide::CrosshairKey));
    Run("- SetCaptureBattle: { guideMode: true, alienHP: 7, shouldWaitForReady: true }\n"
        "- BattlePrefsKeySetting: { Type: BattleWin, KeyString: Won, CheckAlienID: '999' }");
    FinishGuide();
    EXPECT_EQ(Flag("Won"), "open");
    m_Game.Tap("ENGAGE_WINDOW/Engage");
    m_Game.WaitUntil("the capture", [] { return KSCaptureWorld::Instance && !WLModuleManager::Instance->isLoading(); });
    m_Game.Wait(1);
    EXPECT_FALSE(CaptureUtility::IsCaptureTargetAvailable());
    Run("- SetCaptureWorldReady");
    m_Game.WaitUntil("the fight", [] { return CaptureUtility::IsCaptureTargetAvailable() && Gun().IsReady(); });
    Run("- ChangeAlienDamageInCapture: { newDamage: 1 }\n"
        "- CaptureAttackResult: { Check: Enter, Type: Good }\n"
        "- ChangeAgentDamageInCapture: { newDamage: 5 }\n"
        "- ChangeAlienActionSpeedInCapture: { newActionSpeed: 50 }\n"
        "- ChangeAlienCrossHairInCapture: { newCrossHair: 0 }\n"
        "- SetHandleAlienCrossHairInCapture: { newValue: false }\n"
        "- SetHandleAlienWeaknessInCapture: { newValue: false }\n"
        "- FillUpAgentWeaponAmmoInCapture\n"
        "- SetCaptureWeaponAttackable");
    FinishGuide();
    EXPECT_EQ(Target().Damage, 1);
    EXPECT_EQ(Encounter().Avatar().Damage, 5);
    EXPECT_EQ(Target().SimpleBehaviour().ActionPoint(), 50);

    WLModuleManager::Instance->LoadModule(WLModuleManager::LOBBY);
    m_Game.Wait(1);
    CaptureStops::WaitForMap(m_Game);
    EXPECT_FALSE(CaptureGuide::IsOn());
}

TEST_F(GuideSteps, ABattleWaitsForItsOpeningAndTakesSimulatedTouches)
{
    m_Game.Reach("lobby");
    const WLBattle& battle = BattleStops::Enter(m_Game, BattleSession::ForScenario("starters"));
    Run("- WaitPVEOpening\n- WaitPVECommand: { Side: Player }\n- SetCache: { Key: Turn, Value: 1 }\n"
        "- TimeScaleSetting: { TimeScale: 0.5 }\n- WaitGameObject: { Finder: Nowhere }");
    m_Game.WaitUntil("the player's turn", [] { return KSGameData.HasData("Turn"); });
    EXPECT_TRUE(battle.Battle().Units.WaitAllBirth());
    EXPECT_TRUE(battle.UnitAwaitingCommand());
    Machine().Stop();
    EXPECT_EQ(Time::Scale(), 1);

    std::string enemy;
    for (const UnitView* const unit : battle.Scene().UnitViews())
        if (!unit->IsOfViewingSide())
            enemy = ObjectQuery::PathOf(unit->Object());
    const std::string arrow = "- TipArrowOperationInBattle: { TargetPath: '" + enemy + "', Operation: Add }\n";
    Run("- AIOperationInBattle: { GoPath: '" + enemy + "', Operation: OnPointerDown }\n" +
        "- WaitAISelectedInBattle: { GoPath: '" + enemy + "' }\n" + arrow);
    FinishGuide();
    m_Game.Shot("guide-arrow");
    EXPECT_TRUE(m_Game.IsShown("BATTLE/GuideArrow"));
    Run("- TipArrowOperationInBattle: { Operation: Remove }");
    m_Game.Wait(0.1);
    EXPECT_FALSE(m_Game.IsShown("BATTLE/GuideArrow"));

    const auto isTappable = [&] { return Find(enemy)->GetInChildren<Collider>().at(0)->Enabled(); };
    Run(arrow + "- AIOperationInBattle: { GoPath: '" + enemy + "', Operation: SetUnClickable }\n" +
        "- WaitGameObject: { Finder: Nowhere }");
    m_Game.WaitFor("BATTLE/GuideArrow");
    m_Game.Wait(0.1);
    EXPECT_FALSE(isTappable());
    Machine().Stop();
    m_Game.Wait(0.1);
    EXPECT_TRUE(isTappable());
    EXPECT_FALSE(m_Game.IsShown("BATTLE/GuideArrow"));

    m_Game.WaitFor("SkillPanel/Attack");
    const std::string button = "- SkillButtonSimulationInBattle: { GoPath: SkillPanel/Attack, Operation: ";
    Run(button + "OnPointerDown }\n" + button + "OnPointerUp }");
    m_Game.WaitUntilGone("SkillPanel/Attack", 5);
}

TEST_F(GuideSteps, TheLocksArePresented)
{
    EnterLobby();
    const auto shows = [this](std::string_view path) { return [this, path] { return m_Game.IsShown(path); }; };
    Check({{"ShowCampaignButtonLockAnimation", shows("Town/CampaignLocked")},
           {"ShowCampaignButtonUnlockAnimation", shows("Town/Campaign")},
           {"ShowPVPLocked", shows("PVP_LOCK_UI")}});
}

TEST_F(GuideSteps, TheRestOfTheLobbyIsWorked)
{
    EnterLobby();
    m_Game.SkipPastMidnight();
    Run("- ShowDailyReward\n- DeepLink");
    m_Game.WaitFor("NEWBIE_LOGIN_REWARD_WINDOW");
    Follower(m_Game).PlayToEnd();
    WLDeepLink::linkBehaviour().Next(
        WLDeepLinkData::Parse("brightfall://deeplink.ingame/lobby?cmd=goto&val=page-card"));
    EXPECT_FALSE(UILobby::Instance->IsAtHome());
    m_Game.Tap("PageBar/Town");
    Run("- ChestOperation: { ChestID: 520001001, BackgroundAsset: guide/chest-glow }");
    m_Game.WaitFor("Chests/Hand");
    m_Game.Shot("guide-chest");
    EXPECT_TRUE(Machine().IsRunning());
    Machine().Stop();

    Run("- SetTipBackground\n- WaitGameObject: { Finder: Nowhere }");
    m_Game.Wait(1);
    EXPECT_GT(Find("GuideLayer/Cover")->Get<Image>()->Tint().A, 0.8f);
    Machine().Stop();

    m_Game.Tap("PageBar/Cards");
    Check({{"UnLockDataBasePerformance", [this] { return m_Game.IsShown("CardPage/Unlock"); }},
           {"MultiExecutionSequential: { Executions: [{ DeckOperation: { WaitState: Normal } }, { DeckRaceOperation: { "
            "WaitRace: HUMAN } }, { SetCache: { Key: Deck, Value: 1 } }] }",
            [] { return KSGameData.HasData("Deck"); }},
           {"Block: { OverwriteRaycast: true, Statements: [{ SetCache: { Key: Block, Value: 1 } }] }",
            [] { return KSGameData.HasData("Block"); }}});
}

TEST_F(GuideSteps, TheCampaignIsPresented)
{
    m_Game.Reach("lobby");
    KSGameData.SetData(UICampaign::DeferUnlockKey, 1);
    EditPlayer([](ServerPlayer& player) { player.Account.MissionRecord(R"({"310010":[3]})"); });
    m_Game.Tap("Town/Campaign");
    m_Game.PointOf("Stages/#0/Fight");
    EditPlayer([](ServerPlayer& player) { player.Account.ChestDailyCrownCount(1); });
    const float top = Find("CAMPAIGN_UI/Stages")->WorldPosition().y;
    Check(
        {{"ShowCampaignBlackMasks", [this] { return m_Game.IsShown("CAMPAIGN_UI/BlackMask"); }},
         {"ShowCampaignBlackMasks: { _show: false }", [this] { return !m_Game.IsShown("CAMPAIGN_UI/BlackMask"); }},
         {"PlayCampaignLevelUnlockAnim", [this] { return !m_Game.IsShown("Stages/#1/Cover"); }},
         {"PlayCampaignUFOCollectedAnim", [this] { return m_Game.Text("StarChest/Progress") == "1/5"; }},
         {"ShowCampaignUIRewardButtonAnimation", [this] { return m_Game.IsShown("CAMPAIGN_UI/RewardHighlight"); }},
         {"ScrollRectAnimator: { RootTargetFinder: CAMPAIGN_UI/Stages, ScrollToTargetFinder: 'CAMPAIGN_UI/Stages/#9', "
          "SmoothTime: 0.1 }",
          [=] { return Find("CAMPAIGN_UI/Stages")->WorldPosition().y > top + 100; }}});
}

TEST_F(GuideSteps, ABeginnerIsShownTheMatchButton)
{
    EnterLobby();
    SceneObject& scene = Instantiate(*Template::Decode(R"(
name: Scene
Rect: { size: 300 }
LobbyGuide: { MatchButton: Play }
children: [{ name: Play, style: unseen, Rect: { anchor: stretch }, Button: {} }]
)",
                                                       "scene"),
                                     &UIWindowManager::Instance->Object());
    scene.Get<UIGuide>()->Run();
    m_Game.WaitFor("Play/Hand");
    m_Game.Tap("Scene/Play");
    m_Game.WaitUntilGone("Play/Hand", 1);
}

TEST_F(GuideSteps, OnlyTheNextMatchIsATraining)
{
    const auto tapTakenButton = [this] {
        EnterLobby();
        Run("- Training: { method: MatchButton, trainingData: { ModuleName: LOBBY } }");
        FinishGuide();
        m_Game.Tap("Town/Battle");
    };
    tapTakenButton();
    m_Game.WaitForText("GEN_MATCH_WINDOW/Message", "Opponent found!", 4);
    m_Game.Wait(1);
    EXPECT_EQ(TimesSent<WLClient::NetMatchRequest>(), 0);

    tapTakenButton();
    m_Game.Tap("GEN_MATCH_WINDOW/Close");
    m_Game.WaitUntilGone("GEN_MATCH_WINDOW");
    m_Game.Tap("Town/Battle");
    m_Game.Wait(4);
    EXPECT_EQ(TimesSent<WLClient::NetMatchRequest>(), 1);
}

// A receiver that fails at first.
struct SecondTry final : LocationService
{
    void Start(float, float) override { ++Starts; }
    Status Poll() override { return Starts > 1 ? Status::Running : Status::Failed; }
    Fix LastFix() const override { return {{43.735, 7.421}, 1}; }
    int Starts = 0;
};

TEST_F(GuideSteps, TheReceiverIsStartedAgain)
{
    GpsInterface::OpenDevice = [] { return std::make_unique<SecondTry>(); };
    ExpectError("trying to start running when it failed");
    EnterLobby();
    using Status = GpsInterface::ServiceStatus;
    m_Game.WaitUntil("the failure", [] { return KSMapsExt::GpsInterface().Status() == Status::Inactive; });
    Check({{"StartLocationService", [] { return KSMapsExt::GpsInterface().Status() == Status::Active; }}});
    GpsInterface::OpenDevice = nullptr;
}

TEST_F(GuideSteps, TheDeviceIsAskedForTheLocation)
{
    EnterLobby();
    const auto usual = Platform::Location;
    auto state = Platform::Permission::ShouldAsk;
    int opened = 0;
    Platform::Location = {.State = [&] { return state; },
                          .Request = [&](auto done) { done(state = Platform::Permission::Denied); },
                          .OpenAppSettings = [&] { ++opened; }};
    Check({{"LocationPermission", [&] { return state == Platform::Permission::Denied; }},
           {"LocationPermission", [&] { return opened == 0; }},
           {"OpenLocationSetting", [&] { return opened == 1; }},
           {"OpenOSSetting", [&] { return opened == 2; }}});
    Platform::Location = usual;
}

} // namespace
