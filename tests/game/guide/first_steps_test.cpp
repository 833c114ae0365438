#include "capture/capture_guide.h"
#include "coreobjects/number_lists.h"
#include "coreobjects/records/player/player_entities.h"
#include "driver/follower.h"
#include "engine/services/stored_settings.h"
#include "kit/event_bus.h"
#include "kit/guide_flags.h"
#include "tests/game/guide/guide_test.h"
#include "tests/server/pvp/cleared_stages.h"

// All by following the hand, from the first words in the lobby on.
TEST_F(GuideTest, ANewPlayerIsLedToTheEndOfTheTutorial)
{
    m_Game.Reach("graduated");
    m_Game.WaitUntil("the end of the last task",
                     [] { return !Machine().IsProcessingTask(); }); // Others aren't due yet.
    const CoreObjects::Account& account = Player().Account;
    EXPECT_EQ(account.Tutorial_Steps(), 500);
    EXPECT_EQ(account.CaptureSuccessCount(), 1);
    EXPECT_EQ(account.TutorialRecord(), "520200002,520200003"); // Each chest once.
    const auto* const deck =
        m_Server->Records.FindIn<CoreObjects::CardDeck>(account.DeckList(), account.DeckList().First().ID);
    const auto* const second =
        m_Server->Records.FindIn<CoreObjects::CardEntity>(deck->CardList(), deck->CardList()[1].ID);
    EXPECT_EQ(second->Template(), 201120); // The caught alien, which has gained a level.
    EXPECT_EQ(second->Lv(), 2);

    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(CaptureGuide::IsOn());
    while (m_Game.IsShown("CAMPAIGN_UI"))
        m_Game.Back();
    m_Game.Tap("PageBar/Shop");
}

// The lessons after the tutorial, all due at once.
TEST_F(GuideTest, LaterLessonsAreGivenOnce)
{
    const std::vector<std::string> lessons{"BranchUnlocked", "PvpLocked", "FirstBuyWeapon", "FirstGuild"};
    const std::vector<std::string> scanner{"ScannerTutorialPurchase", "ScannerTutorialFinish"};
    m_Game.Reach("map");
    EditPlayer([](ServerPlayer& player) { SetClearedStages(player.Account, 5); });
    for (const auto& keys : {lessons, scanner})
        for (const std::string& key : keys)
            StoredSettings::SetText(GuideFlags::SettingOf(key), "open");
    Machine().Run();
    Follower player(m_Game);
    player.PlayUntil("the last lesson", [&] {
        return std::ranges::all_of(lessons, GuideFlags::IsClosed) && !Machine().IsProcessingTask();
    });
    EXPECT_EQ(Player().Account.TutorialRecord(), "520200004"); // The second weapon.

    m_Game.Tap("PageBar/Shop");
    KSEventManager::SendEvent(EGameEvent::LURE_BUY);
    player.PlayUntil("the first scanner", [&] { return !Player().Account.LureCurrent().empty(); });
    EXPECT_TRUE(std::ranges::all_of(scanner, GuideFlags::IsClosed));
}
