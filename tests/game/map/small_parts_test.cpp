#include "driver/object_query.h"
#include "kit/layers.h"
#include "lobby/lobby.h"
#include "map/map_links.h"
#include "map/playable/playable.h"
#include "map/tiles/road_autotiling.h"
#include "map/tiles/tile_streaming.h"
#include "map/town/town_page.h"
#include "tests/game/map/map_test.h"

#include <set>

TEST(RoadTiles, EveryNeighbourhoodHasAPieceAndEveryPieceIsUsed)
{
    using namespace KS2DRoadTile;
    std::set<TILE_TYPE> used;
    for (unsigned neighbours = 0; neighbours < 256; ++neighbours)
        used.insert(GetTileType(neighbours));
    EXPECT_EQ(used.size(), 47u);
    EXPECT_FALSE(used.contains(TILE_TYPE::MAX));
    EXPECT_EQ(CheckTile(3, std::array{0, 2, 3, 4}, 3, 3), TILE_TYPE::CORNER_UR) << "cell 2 ends the row above";
}

TEST_F(MapTest, TheFreeCameraKeepsTheGroundUnderTheFinger)
{
    m_Game.Reach("lobby");
    SceneObject& camera = World::Current().Create("Free", &World::Current().Create("Rig"));
    camera.Position({0, 100, -100});
    camera.Euler({45, 0, 0});
    camera.Add<Camera>().Order = -1;
    camera.Add(*ComponentType::Find("TouchCamera"));
    m_Game.Drag(Vec2(270, 480), Vec2(200, 560));
    EXPECT_LT(glm::distance(ObjectQuery::ScreenPointOf(Vec3(0)).value(), Vec2(200, 560)), 1);

    m_Game.Press({200, 480}, 1);
    m_Game.Press({300, 480}, 2);
    m_Game.MoveTo({400, 480}, 0.3, 2);
    EXPECT_NEAR(camera.WorldPosition().y, 50, 0.5);
}

TEST_F(MapTest, RecenteringKeepsPositionsWhereTheyAreForTheCamera)
{
    m_Game.Reach("map");
    const Vec3 before = KSMapsExt::ToScene(Start) - CameraObject().Position();
    const Vec3 offset = KSMapsExt::DynamicMapsService().RecenterWorld(CameraObject());
    EXPECT_LT(glm::distance(KSMapsExt::ToScene(Start) - CameraObject().Position(), before), 0.1);
    EXPECT_LT(glm::distance(KSMapsExt::ToScene(Start), offset), 0.1);
}

TEST_F(MapTest, ATappedBranchHandsItsDrawnMissionsToItsWindow)
{
    static PlacePtr s_Opened;
    s_Opened = nullptr;
    m_Game.Reach("map");
    const auto opener = std::exchange(
        MapLinks::ShowBranchUI, +[](PlacePtr place) { s_Opened = place; });
    MapStops::TapNearest(m_Game, Kind::Branch);
    m_Game.WaitUntil("the branch's window", [] { return s_Opened != nullptr; });
    MapLinks::ShowBranchUI = opener;
    m_Game.Shot("branch");
    EXPECT_EQ(s_Opened->Permanent->CoreIDs.size(), 1u);
    EXPECT_EQ(s_Opened->Bounty->CoreIDs.size(), 2u);
}

TEST_F(MapTest, TheScannerSummaryReplaysItsRevealEachTime)
{
    m_Game.Reach("lobby");
    m_Game.Tap("Town/Lures");
    for (int opening = 0; opening < 2; ++opening) {
        m_Game.Tap("LURE_BACKPACK_UI/Info");
        m_Game.WaitFor("ScannerSummaryWindow/Start");
        EXPECT_FALSE(m_Game.IsShown("ScannerSummaryWindow/Attract"));
        m_Game.WaitFor("ScannerSummaryWindow/Type");
        m_Game.Shot("scanner-summary");
        m_Game.Tap("ScannerSummaryWindow/Close");
        m_Game.WaitUntilGone("ScannerSummaryWindow");
    }
}

TEST_F(MapTest, TheStreakCountdownShowsMinutesAndSecondsUntilItEnds)
{
    m_Game.Reach("lobby");
    UITownPage::Instance->ShowCountdown(Time::UtcSeconds() + 3905, 1);
    m_Game.WaitForText("StreakChest/Time", "5:05");
    m_Game.SkipTime(3905);
    m_Game.WaitUntilGone("Town/StreakChest");
}

TEST_F(MapTest, AnotherPageCoversTheMapAndKeepsItFromBeingDrawn)
{
    m_Game.Reach("map");
    const Camera& camera = *CameraObject().Get<Camera>();
    const std::uint32_t mask = camera.Mask;
    SceneObject& page = World::Current().Create("Other", UITownPage::Instance->Object().Parent());
    UILobby::Instance->GotoPage(page.Add<RectTransform>());
    m_Game.WaitFor("LOBBY/Backdrop");
    EXPECT_FALSE(camera.Mask & KSGlobalDefine::LayerMask(KSGlobalDefine::LAYER_DEFAULT));

    WLModuleManager::Instance->LoadModule(WLModuleManager::LOBBY); // Begins on the town page again.
    m_Game.Reach("map");
    MapStops::TapNearest(m_Game, Kind::Supply);
    m_Game.Tap("SUPPLY_UI/Close");
    WaitUntilZoomedOut();
    EXPECT_EQ(camera.Mask, mask);
}
