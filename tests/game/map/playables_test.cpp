#include "engine/services/stored_settings.h"
#include "lobby/lobby.h"
#include "map/aliens/alien_visibility.h"
#include "map/aliens/mission_aliens.h"
#include "map/aliens/playable_alien.h"
#include "map/map_links.h"
#include "map/playable/playable_manager.h"
#include "map/playable/playable_supply.h"
#include "map/reports/place_reports.h"
#include "server/economy/goods.h"
#include "server/map/player_places.h"
#include "tests/expected_errors.h"
#include "tests/game/map/map_test.h"
#include "ui/windows/message_box.h"
#include "ui/windows/text_tooltip.h"

#include <glm/gtc/quaternion.hpp>

using namespace WLClient;

TEST_F(MapTest, ASupplyPaysAndRecovers)
{
    m_Game.Reach("map");
    const int before = Player().Account.ActionPoint();
    SceneObject& supply = MapStops::TapNearest(m_Game, Kind::Supply);
    const Vec3 cameraAtRest = CameraObject().Position();
    m_Game.WaitForText("SUPPLY_UI/Meters", "0 m away");
    m_Game.Wait(1);
    m_Game.Shot("supply");
    m_Game.Tap("SUPPLY_UI/PickUp");
    m_Game.WaitForText("SUPPLY_UI/Number", "×10");
    m_Game.Wait(1);
    m_Game.Shot("supply-reward");
    m_Game.Tap("SUPPLY_UI/Reward");
    WaitUntilZoomedOut();
    EXPECT_EQ(CameraObject().Position(), cameraAtRest);
    EXPECT_EQ(Player().Account.ActionPoint(), before + 10);

    MapStops::Tap(m_Game, supply);
    WaitForHint("This supply point is still recovering.");
    m_Game.Shot("supply-recovering");
    m_Game.SkipTime(300);
    MapStops::Tap(m_Game, supply);
    m_Game.WaitFor("SUPPLY_UI/PickUp");
}

TEST_F(MapTest, APickUpWhoseAnswerIsLostPaysOnceAndShowsItsReward)
{
    m_Game.Reach("map");
    const int before = Player().Account.ActionPoint();
    const KSPlayableSupply& supply = *MapStops::TapNearest(m_Game, Kind::Supply).Get<KSPlayableSupply>();
    LoseAnswerTo<NetSupplyReceive>();
    m_Game.Tap("SUPPLY_UI/PickUp");
    m_Game.Tap("SUPPLY_UI/Reward");
    m_Game.WaitUntil("the recovery", [&] { return supply.Launch(); });
    WaitUntilZoomedOut();
    EXPECT_EQ(Player().Account.ActionPoint(), before + 10);
}

TEST_F(MapTest, ASupplyWhoseAnswerComesLateIsntOfferedAgain)
{
    m_Game.Reach("map");
    SceneObject& supply = MapStops::TapNearest(m_Game, Kind::Supply);
    m_Game.PointOf("SUPPLY_UI/PickUp");
    DelayAnswers(4);
    m_Game.Tap("SUPPLY_UI/PickUp");
    m_Game.Back();
    WaitUntilZoomedOut();
    MapStops::Tap(m_Game, supply);
    WaitForHint("This supply point is still recovering.");
    EXPECT_FALSE(m_Game.IsShown("SUPPLY_UI"));
    WaitUntilZoomedOut();
}

TEST_F(MapTest, ABadPlaceIsReportedToTheServer)
{
    m_Game.Reach("map");
    const std::string place = MapStops::TapNearest(m_Game, Kind::Supply).Get<KSPlayable>()->Place()->ID;
    m_Game.Tap("SUPPLY_UI/Report");
    m_Game.Tap("REPORT_BADPOINT_WINDOW/Private");
    m_Game.Type("REPORT_BADPOINT_WINDOW/Details", "A yard");
    m_Game.Shot("report");
    m_Game.Tap("REPORT_BADPOINT_WINDOW/Commit");
    EXPECT_EQ(m_Game.WaitForMessage(), "Thank you for your report!");
    const std::string reports = Files::Read(m_Server->DataFolder / "place-reports.jsonl").value();
    EXPECT_NE(reports.find(R"({"Details":"A yard","Place":")" + place + R"(","Reason":2,"Report":"bad"})"),
              reports.npos);
    EXPECT_EQ(reports.find(R"("Report":"presented")"), reports.npos) << "where somebody was is nobody's business";
    m_Game.WaitUntil("the thanks to close", [this] { return m_Game.Message().empty(); });

    UIMessage::Instance->Show("A question", "OK"); // It isn't closed by the answer to a report.
    KSMapsExt::PlayableLocationsService().ReportBadPoint(place, "", KSPlayableLocationsService::BadPointReason::Other);
    m_Game.Wait(3);
    EXPECT_EQ(m_Game.Message(), "A question");
    m_Game.Answer();
    EXPECT_EQ(m_Game.WaitForMessage(), "Thank you for your report!");
}

TEST_F(MapTest, ATapThatOpensNoWindowGivesTheControlsBack)
{
    m_Game.Reach("map");
    const auto opener = std::exchange(
        MapLinks::ShowEngageUI, +[](Ref<MapAlien>) {});
    MapStops::TapNearest(m_Game, Kind::Alien);
    m_Game.WaitUntilGone("Town/Battle");
    const int figure = m_Game.WaitFor("Avatar/Stand/Figure").Layer();
    EXPECT_EQ(CameraObject().Get<Camera>()->Mask >> figure & 1, 0u) << "the camera flies through the player";
    m_Game.Wait(1.2);
    m_Game.Shot("alien");
    WaitUntilZoomedOut();
    MapLinks::ShowEngageUI = opener;
}

TEST_F(MapTest, BackWaitsForTheCameraAndClosesATooltipBeforeItsWindow)
{
    m_Game.Reach("map");
    MapStops::TapNearest(m_Game, Kind::Alien);
    m_Game.Wait(0.5);
    m_Game.Back();
    EXPECT_EQ(m_Game.Message(), "");
    SceneObject& window = m_Game.WaitFor("ENGAGE_WINDOW");
    UIWindowManager::LoadWindow<UIMessagePopupWindow>("MESSAGE_POPWINDOW")->Show(*RectTransform::Of(window), "A rune");
    m_Game.Wait(1);
    m_Game.Back();
    m_Game.WaitUntilGone("MESSAGE_POPWINDOW");
    EXPECT_TRUE(m_Game.IsShown("ENGAGE_WINDOW"));
    m_Game.Back();
    WaitUntilZoomedOut();
}

TEST_F(MapTest, ATapOutOfReachOnlyShowsAHint)
{
    m_Game.Reach("map");
    const SceneObject& alien = *MapStops::Nearest(Kind::Alien);
    const Vec3 ahead = glm::normalize(CameraObject().Rotation() * Vec3(0, 0, 1) * Vec3(1, 0, 1));
    MapStops::GoTo(m_Game, KSMapsExt::ToLatLng(alien.WorldPosition() - ahead * 75.0f));
    MapStops::Tap(m_Game, alien);
    WaitForHint("That is too far away.");
    EXPECT_TRUE(KSZoomIn::Instance->IsIdle());
}

TEST_F(MapTest, AliensStayWithinTheLimitAndReturnAfterTheirDueDate)
{
    m_Game.Reach("map");
    for (int hour = 0; hour < 2; ++hour) {
        EXPECT_GE(AllOnMap<MapAlien>().size(), 5u);
        EXPECT_LE(AllOnMap<MapAlien>().size(), 13u);
        for (const MapAlien* const alien : AllOnMap<MapAlien>()) {
            const RecordScope scope(m_Server->Records);
            CPlace place = FindPlace(Player(), alien->PlaceID());
            EXPECT_EQ(OfferedSlot(Player(), place, alien->MissionID()).CoreIDs.at(0), alien->MissionID());
        }
        LoseRequest<NetGetPlaces>(); // Its ids must not be lost with it.
        m_Game.SkipTime(3700);
        m_Game.Wait(25);
    }
}

TEST_F(MapTest, ACaughtAlienIsGoneWhenTheLobbyReturns)
{
    m_Game.Reach("map");
    const Ref<MapAlien> alien = MapStops::Nearest(Kind::Alien)->Get<MapAlien>();
    CaptureAlien target;
    target.Assign(*alien);
    EditPlayer([&](ServerPlayer& player) {
        CPlace place = ReachPlace(player, target.LatLng, target.CellID, target.PlaceID);
        OfferedSlot(player, place, target.CID()).Custom.CIDs.push_back(target.CID());
        SavePlace(player, place);
    });
    StoredSettings::SetText("EnterPVEPlaceID", target.PlaceID);
    const Ref<KSGameWorld> world = KSGameWorld::Instance;
    WLModuleManager::Instance->LoadModule(WLModuleManager::LOBBY);
    m_Game.WaitUntil("the alien to go", [&] { return !alien; });
    EXPECT_TRUE(world);
    EXPECT_EQ(TimesSent<NetEnterMaps>(), 1);
}

TEST_F(MapTest, ARefusedEnterMapIsAskedAgain)
{
    m_Server->Refused[NetEnterMaps::Op] = ErrorCode::ERROR_MAP_API_NOT_FOUND;
    m_Game.Reach("lobby");
    m_Game.WaitUntil("the request", [&] { return TimesSent<NetEnterMaps>() > 0; });
    m_Game.Wait(1);
    m_Server->Refused.clear();
    m_Game.Reach("map");
}

TEST_F(MapTest, ALureBringsAliensUntilItRunsOut)
{
    m_Game.Reach("map");
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"Lure", 570010}, 1}}}); });
    m_Game.Tap("Town/Lures");
    m_Game.WaitForText("LURE_BACKPACK_UI/570010/Count", "1");
    m_Game.Wait(1);
    m_Game.Shot("lure-backpack");
    m_Game.Tap("LURE_BACKPACK_UI/570010");
    LoseAnswerTo<NetUseLure>();
    m_Game.Tap("SHOP_CONFIRM_LURE/Use");
    m_Game.WaitFor("Lures/Expire");
    const SceneObject& lured = m_Game.WaitFor("MissionAliens/MapAlien/LureMark");
    EXPECT_LE(Avatar().DistanceTo(lured.WorldPosition()), 0.3f * 70);
    m_Game.Wait(1);
    m_Game.Shot("lure");
    m_Game.Tap("Town/Lures"); // With the countdown on it.
    m_Game.WaitFor("LURE_BACKPACK_UI");
    m_Game.Back();

    MapStops::GoTo(m_Game, KSMapsExt::ToLatLng({300, 0, 0}));
    m_Game.WaitUntil("the alien to follow", [&] { return Avatar().DistanceTo(lured.WorldPosition()) < 70; });

    m_Game.SkipTime(900 + 180);
    m_Game.WaitUntilGone("Lures/Expire");
    m_Game.WaitUntilGone("MissionAliens/MapAlien");
    m_Game.WaitUntilGone("LureRing/#0");
}

TEST_F(MapTest, NewMissionsDontTakeTheAlienAwayThatThePlayerLooksAt)
{
    m_Game.Reach("map");
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"Lure", 570010}, 1}}}); });
    m_Game.Tap("Town/Lures");
    m_Game.Tap("LURE_BACKPACK_UI/570010");
    m_Game.Tap("SHOP_CONFIRM_LURE/Use");
    m_Game.PointOf("Town/Battle");
    MapStops::Tap(m_Game, m_Game.WaitFor("MissionAliens/MapAlien"));
    m_Game.PointOf("ENGAGE_WINDOW/Engage");
    KSMissionManager::MissionRefresh(); // As at midnight.
    m_Game.Wait(1);
    EXPECT_TRUE(m_Game.IsShown("ENGAGE_WINDOW"));
    m_Game.Back();
    WaitUntilZoomedOut();
}

TEST(AlienVisibility, UnreadablePartsKeepTheirDefaults)
{
    using Rules = KSPlayableVisibilityController::Rules;
    EXPECT_EQ(Rules::Parse(" 5, FALSE ,true"), (Rules{5, false, true}));
    EXPECT_EQ(Rules::Parse(""), Rules());
    EXPECT_EQ(Rules::Parse("x,yes,no"), Rules());
}

TEST(PlaceTables, APlaceIsListedOnceUnderItsLowestKindAndKeepsItsSlots)
{
    KSPlayableLocationsManager tables;
    int objects = 0;
    tables.OnPlaceAdded = [&](const PlacePtr&) { ++objects; };
    tables.OnPlaceRemoved = [&](const PlacePtr&) { --objects; };
    tables.CacheCellIDs({7, 8});
    const std::string seven = R"({"2": [{"N": "a"}, {"N": "b"}, {"N": "c"}], "0": [{"N": "a"}]})";
    tables.SetCells({{7, seven}, {8, R"({"status": "waiting"})"}});
    EXPECT_EQ(tables.GetNullValueCellIDs(), std::vector<std::uint64_t>{8});
    EXPECT_EQ(tables.Find("a")->PlayableLocationsType, EPlayableLocationsType::Branch);

    tables.Find("b")->Alien.emplace();
    tables.SetCells({{7, seven}, {8, R"({"1": [{"N": "b"}], "2": [{"N": "c"}]})"}});
    EXPECT_TRUE(tables.Find("b")->Alien);
    EXPECT_EQ(tables.FindCellID({"c", "zz", "b", "a"}),
              (std::map<std::uint64_t, std::vector<std::string>>{{7, {"c", "a"}}, {8, {"b"}}}));
    EXPECT_EQ(objects, 3);

    ExpectError("Places info not found");
    ExpectError("malformed");
    tables.SetPlaces({{"a", R"({"status": "nonexistentKey"})"}, {"b", "{"}}, {}, 0);
    EXPECT_EQ(tables.GetNullValueCellIDs(), std::vector<std::uint64_t>{7});
    EXPECT_EQ(objects, 1);
}
