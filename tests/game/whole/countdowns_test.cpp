// What a screen offers once a countdown on it has ended is there for a tap.
#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/chests/chest_rules.h"
#include "datacenters/mission_lookups.h"
#include "driver/stops/capture_stops.h"
#include "geo/spawn_drawing.h"
#include "lobby/settings/account_requests.h"
#include "map/aliens/map_alien.h"
#include "server/economy/progress.h"
#include "server/map/player_places.h"
#include "tests/game/map/map_test.h"

namespace {

struct Countdowns : MapTest
{
    std::int64_t EndOfNearestAlien()
    {
        const MapAlien& alien = *MapStops::Nearest(Kind::Alien)->Get<MapAlien>();
        const RecordScope scope(m_Server->Records);
        const CPlace place = FindPlace(Player(), alien.PlaceID());
        const auto* const card = MissionLookups::DisplayAlien(alien.MissionID());
        return SpawnDrawing::AlienWindow::Of(place.Alien->DueDate, card->Appear(), card->Life()).Disappear;
    }
    void TapThroughReveal()
    {
        m_Game.WaitFor("OPEN_CHEST_WINDOW");
        for (m_Game.Wait(2); m_Game.IsShown("OPEN_CHEST_WINDOW/Next"); m_Game.Wait(2))
            m_Game.Tap("OPEN_CHEST_WINDOW/Next");
    }
};

TEST_F(Countdowns, WhatIsFinishedIsStillThereAfterMidnight)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        player.Server.Records.AllIn<CoreObjects::MissionEntity>(player.Account.MissionAssignBackpack())[0]->Count(99);
        player.Account.ChestDailyCrownCount(ChestRules::CrownsFull);
        CountProgress(player, Progress::Capture, 2);
    });
    m_Game.Reach("missions");
    m_Game.SkipPastMidnight();
    m_Game.WaitForText("MISSION_WINDOW/Countdown", "Please wait a moment.");
    m_Game.WaitUntilGone("MISSION_WINDOW");
    m_Game.Tap("Rows/First/Content/Claim");
    TapThroughReveal();
    m_Game.Reach("missions");
    m_Game.WaitFor("Rows/First/Content/Progress"); // One of the new day.
    m_Game.WaitFor("Rows/Third/Content/Progress");
    m_Game.Back();

    m_Game.Tap("CrownChest");
    TapThroughReveal();
    m_Game.Reach("activities");
    m_Game.Tap("Pages/Daily/Task 1/Claim");
    TapThroughReveal();
    m_Game.WaitUntilGone("Pages/Daily/Task 1/Claim");
}

TEST_F(Countdowns, MissionsAreRenewedBehindWhatLiesInFrontOfThem)
{
    m_Game.Reach("missions");
    m_Game.Tap("Rows/First/Content/Chest");
    m_Game.WaitFor("ARENACHESTINFO_POPWINDOW");
    m_Game.SkipPastMidnight();
    m_Game.WaitUntilGone("MISSION_WINDOW");
    m_Game.WaitFor("MISSION_WINDOW");
    m_Game.Back();
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("ARENACHESTINFO_POPWINDOW"));

    m_Game.Reach("missions");
    ShowSettingWindow();
    m_Game.WaitUntilGone("MISSION_WINDOW");
    m_Game.SkipPastMidnight();
    m_Game.Wait(10);
    m_Game.Back();
    EXPECT_TRUE(m_Game.Text("MISSION_WINDOW/Countdown").starts_with("New missions in 23 h"));
}

TEST_F(Countdowns, NobodyIsAskedToPayForWhatHasBeenRenewed)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.ChestDailyCrownCount(ChestRules::CrownsClaimed); });
    m_Game.Reach("campaign");
    m_Game.Tap("StarChest/Reset");
    m_Game.WaitForMessage();
    m_Game.SkipPastMidnight();
    m_Game.Wait(1);
    EXPECT_EQ(m_Game.Message(), "");
}

TEST_F(Countdowns, ASeasonEndsWhileItsRankingIsOpen)
{
    m_Game.Reach("lobby");
    SkipToEndOfSeason();
    EditPlayer([](ServerPlayer& player) { player.Account.Trophy(3500); });
    m_Game.Reach("ranking");
    m_Game.Shot("ranking-end");
    EXPECT_TRUE(m_Game.Text("Season 0/Remaining").starts_with("Season ends in 9 m"));
    m_Game.SkipTime(600);
    m_Game.WaitForText("Season 0/Remaining", "Season ends in 89 d 23 h");
    m_Game.Shot("ranking-begin");
    m_Game.Back();
    m_Game.WaitFor("SEASON_REWARD_WINDOW/Fixed/Claim");
    EXPECT_TRUE(m_Game.IsShown("Town/ArenaInfo/Emblem"));
    m_Game.Wait(1);
    m_Game.Shot("season-reward");
}

TEST_F(Countdowns, ASeasonEndsWhileRivalsAreListed)
{
    m_Game.Reach("lobby");
    SkipToEndOfSeason();
    EditPlayer([](ServerPlayer& player) { player.Account.Trophy(3500); });
    m_Game.Reach("pvp");
    const auto ownTrophies = [this] {
        int row = 0;
        while (!m_Game.IsShown(Format("Board/Row {0}/Own", row)))
            ++row;
        return m_Game.Text(Format("Board/Row {0}/Trophies", row));
    };
    EXPECT_EQ(ownTrophies(), "3,500");
    m_Game.SkipTime(600);
    m_Game.WaitFor("SEASON_REWARD_WINDOW");
    m_Game.Wait(2);
    EXPECT_EQ(ownTrophies(), m_Game.Text("Strip/Trophy"));
}

TEST_F(Countdowns, AnAlienWhoseWindowStaysOpenTooLongGetsAway)
{
    m_Game.Reach("map");
    CaptureStops::OpenEngageWindow(m_Game);
    m_Game.SkipTime(static_cast<double>(EndOfNearestAlien() - Time::UtcSeconds()) + 125);
    m_Game.Tap("ENGAGE_WINDOW/Engage");
    WaitForHint("The alien got away.");
    EXPECT_EQ(m_Game.Message(), "");
}

} // namespace
