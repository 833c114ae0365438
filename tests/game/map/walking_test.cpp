#include "driver/object_query.h"
#include "map/playable/playable.h"
#include "map/playable/playable_manager.h"
#include "map/tiles/tile_streaming.h"
#include "map/town/town_page.h"
#include "map/view/daylight.h"
#include "map/view/map_camera.h"
#include "tests/expected_errors.h"
#include "tests/game/map/map_test.h"

namespace {

// A fake GPS receiver.
struct FakeReceiver final : LocationService
{
    struct State
    {
        Status Current = Status::Initializing;
        Fix Last;
        bool IsOn = false;
    };
    explicit FakeReceiver(State& state) : Shared(state) {}

    void Start(float, float) override { Shared.IsOn = true; }
    void Stop() override { Shared.IsOn = false; }
    Status Poll() override { return Shared.Current; }
    Fix LastFix() const override { return Shared.Last; }

    State& Shared;
};

std::size_t TileDrawItems()
{
    std::vector<DrawItem> items;
    KSMapsExt::DynamicMapsService().Object().Get<TileRenderer>()->Draw(items);
    return items.size();
}

} // namespace

TEST_F(MapTest, TheHarbourByDayAndByNight)
{
    m_Game.Reach("map");
    EXPECT_TRUE(KSGameWorld::Instance->Clouds().InDaytime());
    EXPECT_LE(TileDrawItems(), KSMapsExt::DynamicMapsService().TileCount() * 16 * MapSurfaceCount);
    m_Game.Shot("map-day");
    for (const auto& [name, hours] : {std::pair("map-dusk", 4.2), {"map-night", 5.0}}) {
        m_Game.SkipTime(hours * 3600);
        m_Game.Wait(6);
        EXPECT_FALSE(KSGameWorld::Instance->Clouds().InDaytime());
        m_Game.Shot(name);
    }
}

TEST_F(MapTest, KeysWalkBelowTheSpeedLimit)
{
    m_Game.Reach("map");
    m_Game.FrameRate(12);
    EXPECT_TRUE(m_Game.IsShown("Town/Keys"));
    m_Game.HoldKey('W', 10);
    EXPECT_FALSE(m_Game.IsShown("Town/Keys")) << "the player knows them now";
    EXPECT_EQ(Avatar().AnimationState(), KSMoveAvatar::EAnimationState::Move);
    m_Game.Wait(1);
    const Vec3 ahead = CameraObject().Rotation() * Vec3(0, 0, 1);
    EXPECT_NEAR(Avatar().DistanceTo({0, 0, 0}), 75, 3);
    EXPECT_NEAR(std::atan2(Avatar().Position().x, Avatar().Position().z), std::atan2(ahead.x, ahead.z), 0.01);
    EXPECT_FALSE(Avatar().IsMoveing());
    EXPECT_FALSE(m_Game.IsShown("Town/Passenger"));

    const LatLng stopped = KSMapsExt::GetLatLng();
    m_Game.Back();
    m_Game.WaitUntil("the question whether to quit", [&] { return !m_Game.Message().empty(); });
    m_Game.HoldKey('W', 1);
    EXPECT_EQ(KSMapsExt::GetLatLng(), stopped) << "behind a question";
    m_Game.Back();
    m_Game.Tap("Town/Lures");
    m_Game.WaitFor("LURE_BACKPACK_UI");
    m_Game.HoldKey('W', 1);
    EXPECT_EQ(KSMapsExt::GetLatLng(), stopped) << "behind a window";
}

TEST_F(MapTest, SpeedingWarnsFromTheSecondReportAndEndsWithStopping)
{
    m_Game.Reach("lobby");
    const struct
    {
        double Speed;
        bool Notice, OverSpeed;
    } reports[] = {{25, false, false}, {35, false, false}, {35, true, false}, {90, true, true},
                   {50, true, true},   {20, true, false},  {90, true, false}, {90, true, true}};
    for (const auto& report : reports) {
        Avatar().OnEstimatedSpeed(report.Speed);
        EXPECT_EQ(m_Game.IsShown("Town/Passenger"), report.Notice) << report.Speed;
        EXPECT_EQ(m_Game.IsShown("Town/TooFast"), report.OverSpeed) << report.Speed;
        EXPECT_EQ(Avatar().ZonesAt(Avatar().Position()).View, !report.OverSpeed) << report.Speed;
    }
    m_Game.Wait(0.1);
    m_Game.Shot("too-fast");
    m_Game.Tap("Town/Passenger/Button");
    Avatar().OnEstimatedSpeed(90);
    EXPECT_FALSE(m_Game.IsShown("Town/Passenger"));
    m_Game.WaitUntilGone("Town/TooFast");
    EXPECT_FALSE(Avatar().IsOverSpeed());
}

TEST_F(MapTest, AReceiverThatFindsItsPositionLateIsFollowed)
{
    FakeReceiver::State receiver;
    GpsInterface::OpenDevice = [&] { return std::make_unique<FakeReceiver>(receiver); };
    ExpectError("timing out after 20 seconds");
    m_Game.Reach("lobby");
    m_Game.WaitFor("Town/NoPosition");
    EXPECT_FALSE(m_Game.IsShown("Town/Keys"));

    receiver = {LocationService::Status::Running, {Start, 100}};
    m_Game.WaitUntilGone("Town/NoPosition");
    m_Game.Reach("map");
    std::vector<double> speeds;
    KSMapsExt::GpsInterface().OnEstimatedSpeed.Add(Avatar(),
                                                   [&](double speed) { speeds.push_back(std::round(speed)); });
    for (const auto& [east, time] : {std::pair(20.0f, 110.0), {20, 120}, {30, 110}})
    { // Neither of the last two counts.
        receiver.Last = {KSMapsExt::ToLatLng({east, 0, 0}), time};
        m_Game.Wait(6);
        EXPECT_NEAR(Avatar().Position().x, east, 0.01);
    }
    EXPECT_EQ(speeds, std::vector{7.0});

    receiver.Current = LocationService::Status::Initializing;
    m_Game.WaitFor("Town/Searching");
    receiver.Current = LocationService::Status::Running;
    m_Game.WaitUntilGone("Town/Searching");
    m_Game.Close();
}

TEST_F(MapTest, TheReceiverIsReadOnlyWhileTheMapIsShown)
{
    FakeReceiver::State receiver{LocationService::Status::Running, {Start, 100}};
    GpsInterface::OpenDevice = [&] { return std::make_unique<FakeReceiver>(receiver); };
    m_Game.Reach("map");
    EXPECT_TRUE(receiver.IsOn);
    m_Game.Tap("PageBar/Cards");
    m_Game.WaitUntil("the receiver to be off", [&] { return !receiver.IsOn; });
    m_Game.Tap("PageBar/Town");
    m_Game.WaitUntil("the receiver to be on", [&] { return receiver.IsOn; });
    World::Current().Get<Input>().OnPause(true);
    EXPECT_FALSE(receiver.IsOn) << "minimized";
    World::Current().Get<Input>().OnFocus(true);
    m_Game.Frame();
    EXPECT_TRUE(receiver.IsOn);
    m_Game.Close();
}

TEST_F(MapTest, AReceiverThatIsPluggedInLaterStartsTheMapAnewFarAway)
{
    FakeReceiver::State receiver{LocationService::Status::Missing, {}};
    GpsInterface::OpenDevice = [&] { return std::make_unique<FakeReceiver>(receiver); };
    m_Game.Reach("map");
    EXPECT_TRUE(m_Game.IsShown("Town/Keys"));
    m_Game.HoldKey('W', 5);

    const LatLng there{47.2, 5.5};
    receiver = {LocationService::Status::Running, {there, 100}, true};
    m_Game.Frame();
    EXPECT_LT(glm::length(Avatar().Position()), 1);
    m_Game.Wait(10);
    EXPECT_FALSE(m_Game.IsShown("Town/Keys"));
    m_Game.Reach("map");
    m_Game.Shot("map-after-journey");
    EXPECT_GT(TileDrawItems(), 0u);
    const auto places = AllOnMap<KSPlayable>();
    EXPECT_FALSE(places.empty());
    for (const KSPlayable* playable : places)
        EXPECT_LT(Geo::Distance(playable->Place()->Point, there), 3000);
    m_Game.Close();
}

TEST_F(MapTest, ADragAroundTheStandingAvatarTurnsTheCameraAndTapsNothing)
{
    m_Game.Reach("map");
    const KSCameraController& camera = KSGameWorld::Instance->CameraController();
    const float before = camera.CurrentAngle;
    const Vec2 avatar = ObjectQuery::ScreenPointOf(Avatar().Position()).value();
    m_Game.Drag(avatar + Vec2(-90, -90), avatar + Vec2(-90, 90)); // Across the line where the angle wraps.
    EXPECT_NEAR(camera.CurrentAngle - before, 90, 1);
    m_Game.Wait(0.5);
    EXPECT_TRUE(KSZoomIn::Instance->IsIdle());

    m_Game.Press(avatar + Vec2(0, -20), 1);
    m_Game.Press(avatar + Vec2(0, -300), 2);
    m_Game.MoveTo(avatar + Vec2(0, -40), 2, 2);
    EXPECT_EQ(camera.Distance(), 520);
    m_Game.Shot("map-far");
}

TEST_F(MapTest, ALongWalkThroughGeneratedStreetsKeepsTheWorldLevel)
{
    GpsInterface::SimulationStart = LatLng{48, -30};
    m_Game.Reach("map");
    m_Game.Shot("map-generated");
    for (const Kind kind : {Kind::Branch, Kind::Supply})
        EXPECT_LT(Avatar().DistanceTo(MapStops::Nearest(kind)->Position()), 500);

    m_Game.FrameRate(4);
    std::vector<std::size_t> places;
    for (float east = 500; east <= 20'000; east += 500) {
        MapStops::GoTo(m_Game, KSMapsExt::ToLatLng({east, 0, 0}));
        m_Game.Wait(6);
        places.push_back(KSPlayableManager::Instance->Locations().PlaceID2Info().size());
        ASSERT_LE(AllOnMap<KSPlayable>().size(), places.back());
        ASSERT_LE(KSMapsExt::DynamicMapsService().TileCount(), 9u);
    }
    const auto firstQuarter = places.begin() + std::ssize(places) / 4;
    EXPECT_LT(*std::max_element(firstQuarter, places.end()), *std::max_element(places.begin(), firstQuarter) * 3 / 2);
    m_Game.WaitUntil(
        "an alien at the end", [] { return MapStops::Nearest(Kind::Alien) != nullptr; }, 60);
}

TEST_F(MapTest, ThePlayButtonProtectsNewPlayersUnlessTheyKeepWinning)
{
    using enum WLClient::MatchType;
    m_Game.Reach("lobby");
    const std::tuple<int, int, WLClient::MatchType> cases[] = {
        {0, 9, ProtectedNormalGame}, {101, 3, NormalGame}, {700, 2, ProtectedNormalGame}, {701, 0, NormalGame}};
    for (const auto& row : cases) {
        EditPlayer([&](ServerPlayer& player) {
            player.Account.Trophy(std::get<0>(row));
            player.Account.StreakWins(std::get<1>(row));
        });
        EXPECT_EQ(UITownPage::MatchTypeToPlay(), std::get<2>(row)) << std::get<0>(row);
    }
    ClientConfig().Enable2V2(700);
    EditPlayer([](ServerPlayer& player) { player.Account.Trophy(699); });
    m_Game.Tap("Town/Battle2v2");
    WaitForHint("You need 700 trophies for this.");
}
