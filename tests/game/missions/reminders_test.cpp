#include "app/notifications/notification_service.h"
#include "app/notifications/reminder_plan.h"
#include "base/dates.h"
#include "coreobjects/records/chests.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "engine/services/stored_settings.h"
#include "net/client/login.h"
#include "server/economy/goods.h"
#include "tests/game/game_test.h"

#include <future>

namespace {

struct RemindersTest : GameTest
{
    static constexpr int Hour = 3600;
    using Times = std::vector<std::int64_t>;

    static void Focus(bool inFront) { World::Current().Get<Input>().OnFocus(inFront); }
    static int At(std::string_view date) { return static_cast<int>(*Dates::ParseUtc(date)); }

    // When the reminders of one step fall due, planned on Thursday, 1 January, at noon.
    static Times Planned(void (ReminderPlan::*step)())
    {
        const int now = At("2026-01-01 12:00:00");
        ReminderPlan plan(*WLClient::Account(), now);
        (plan.*step)();
        Times times;
        for (const LocalNotifications::Notification& reminder : plan.Reminders())
            times.push_back(now + reminder.Delay);
        return times;
    }
};

TEST_F(RemindersTest, RemindersArePendingOnlyWhileThePlayerIsAway)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        player.Account.LastLoginDate(player.Server.UtcSeconds() - 5 * 86400);
        player.Account.ShopEpicChestAvailableDays(2);
        player.Account.ShopChestOfferRefreshDate(player.Server.UtcSeconds());
    });
    const LocalNotifications& device = WLNotificationService::Instance->Device();
    StoredSettings::SetText("NotificationCacheIDs", "5,x,,99999999999");
    Focus(false);
    Focus(false);
    std::multimap<std::string, std::int64_t> hours;
    for (const auto& [id, reminder] : device.Pending())
        hours.emplace(reminder.Message, (reminder.Delay + 1800) / 3600);
    const std::pair<const std::string, std::int64_t> expected[] = {
        {"Fresh missions are waiting for you.", 12},     {"An epic chest is on offer.", 24},
        {"Grumm asks every day where you are.", 2 * 24}, {"A lot has happened. Come and see!", 9 * 24},
        {"A lot has happened. Come and see!", 25 * 24},
    };
    for (const auto& reminder : expected)
        EXPECT_EQ(std::ranges::count(hours, reminder), 1) << reminder.first;
    EXPECT_FALSE(hours.contains("There are new aliens near you."));

    Focus(true);
    EXPECT_TRUE(device.Pending().empty());
    EXPECT_FALSE(StoredSettings::Has("NotificationCacheIDs"));
}

TEST_F(RemindersTest, OnlyChestsThatTakeLongerThanTheLimitAreAnnounced)
{
    constexpr std::int64_t ScoutChest = 520001001;
    const int ready = At("2026-01-01 15:00:00");
    m_Game.Reach("lobby");
    EditPlayer([&](ServerPlayer& player) {
        Grant(player, {.Things = {{{"ChestConfig", ScoutChest}, 3}}});
        const auto chests = player.Server.Records.AllIn<CoreObjects::ChestEntity>(player.Account.ChestList());
        chests[0]->UnlockDate(ready);
        chests[1]->UnlockDate(ready - 4 * Hour); // Finished; the third is locked.
    });
    for (const auto& [seconds, expected] : {std::pair(601, Times{ready}), std::pair(600, Times{})}) {
        CoreObjects::ChestConfig::Resolve(ScoutChest)->UnlockSecs(seconds);
        EXPECT_EQ(Planned(&ReminderPlan::SlotChest), expected) << seconds;
    }

    CoreObjects::Account& account = *WLClient::Account();
    account.ShopFreeChestRefreshDate(ready);
    account.ShopFreeChestReadyTime(ready + Hour);
    for (const int index : {0, 1}) {
        account.ShopFreeChestsIndex(index);
        EXPECT_EQ(Planned(&ReminderPlan::FreeChest), Times{ready + index * Hour});
    }
}

TEST_F(RemindersTest, ABannerIsAnnouncedOnItsWeekdays)
{
    m_Game.Reach("lobby");
    CoreObjects::Account& account = *WLClient::Account();
    account.ShopEpicChestAvailableDays(0);
    account.ShopLegendaryChestAvailableDays(0);
    account.ShopArenaPackAvailableDays(0);
    CoreObjects::ShopConfig& offer = *CoreObjects::ShopConfig::Resolve(541400);
    const int key = ResolveID<CoreObjects::ShopItem>(offer.ShopItemID().First())->TimesIndex();
    const int saturday = At("2026-01-03"), day = 24 * Hour;
    const struct
    {
        int Period, End, Start;
        Times Expected;
    } cases[] = {
        {3 * day, saturday + day, 0, {saturday + 21 * Hour}},
        {3 * day, saturday, 0, {}}, // Three hours earlier it is Friday.
        {3 * day, saturday - 6 * day, 0, {}},
        {-day, 0, saturday, {saturday + 9 * Hour}},
    };
    for (const auto& each : cases) {
        offer.BannerPeriod(each.Period);
        account.ShopTimesInfo(Format(R"({{"{0}": [1, 1, {1}, {2}]}})", key, each.End, each.Start));
        EXPECT_EQ(Planned(&ReminderPlan::Shop), each.Expected) << account.ShopTimesInfo();
    }
}

TEST_F(RemindersTest, EveryFixedDateThatLiesAheadIsAnnounced)
{
    m_Game.Reach("lobby");
    const char* const dates[] = {"2026-01-02 18:30:00", "2025-12-31", "soon", "", "2026-06-01"};
    for (int i = 0; i < std::ssize(dates); ++i) {
        CoreObjects::Notification& row = *CoreObjects::Notification::Resolve(630000 + 10 * i);
        row.Type(CoreObjects::ENotificationType::Fixed);
        row.Date(dates[i]);
    }
    EXPECT_EQ(Planned(&ReminderPlan::Fixed), (Times{At(dates[0]), At(dates[4])}));
}

TEST_F(RemindersTest, CrownsGuildsAndDropsHaveTheirReminders)
{
    const int midnight = At("2026-01-02");
    m_Game.Reach("lobby");
    EditPlayer([&](ServerPlayer& player) {
        player.Account.ChestDailyCrownRefreshDate(midnight);
        player.Account.GuildDonateRequestRefresh(midnight + Hour);
    });
    for (const auto step : {&ReminderPlan::CrownChest, &ReminderPlan::GuildChest, &ReminderPlan::GuildDonateRequest})
        EXPECT_EQ(Planned(step), Times{});

    EditPlayer([&](ServerPlayer& player) {
        auto& guild = player.Server.Records.Make<CoreObjects::Guild>();
        guild.ChestDueDate(midnight);
        player.Account.BelongGuild({guild.ID()});
        player.Subscribe(guild);
        player.Account.ChestDailyCrownCount(100);
    });
    EXPECT_EQ(Planned(&ReminderPlan::CrownChest), Times{midnight});
    EXPECT_EQ(Planned(&ReminderPlan::GuildChest), (Times{midnight, midnight - 3 * Hour})); // It starts on Fridays.
    ResolveID<CoreObjects::Guild>(WLClient::Account()->BelongGuild().First())->ChestFinished(true);
    EXPECT_EQ(Planned(&ReminderPlan::GuildChest), Times{midnight}) << "The chest is full.";
    EXPECT_EQ(Planned(&ReminderPlan::GuildDonateRequest), Times{midnight + Hour});
    EXPECT_EQ(Planned(&ReminderPlan::DropActivity), Times{At("2026-12-24")});
}

TEST(LocalNotifications, ShowsWhatFallsDueAndWithdrawsItWhenItIsCancelled)
{
    std::promise<std::string> shown;
    std::promise<std::uint32_t> withdrawn;
    LocalNotifications::Desktop = {[&](const std::string& title, const std::string&) {
                                       shown.set_value(title);
                                       return 77u;
                                   },
                                   [&](std::uint32_t handle) { withdrawn.set_value(handle); }};
    {
        LocalNotifications device;
        device.Schedule({3600, "later", ""});
        device.Schedule({0, "past", ""});
        device.Cancel(device.Schedule({1, "cancelled", ""}));
        const int due = device.Schedule({1, "due", ""});
        EXPECT_EQ(shown.get_future().get(), "due");
        device.Cancel(due);
        EXPECT_EQ(withdrawn.get_future().get(), 77u);
    }
    LocalNotifications::Desktop.reset();
}

} // namespace
