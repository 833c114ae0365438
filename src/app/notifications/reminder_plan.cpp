#include "app/notifications/reminder_plan.h"

#include "base/dates.h"
#include "coreobjects/number_lists.h"
#include "coreobjects/records/chests.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/activities.h"
#include "datacenters/chests/guild_chest.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "datacenters/shop/shop_config.h"
#include "kit/localization.h"

using CoreObjects::ENotificationType;
using CoreObjects::Notification;
using KSGameConfigDataCenter::GConfig;

namespace {

bool HasTexts(const Notification& row) { return !row.TitleID().empty() && !row.DescriptionID().empty(); }

// Null also when the first row of the type lacks a text.
const Notification* FindReminder(ENotificationType type)
{
    const auto* const row = FindRow<Notification>([type](const Notification& row) { return row.Type() == type; });
    return row && HasTexts(*row) ? row : nullptr;
}

} // namespace

void ReminderPlan::Add(const Notification& row, std::int64_t time)
{
    m_Reminders.push_back({time - m_Now, WLLocalization::Get(row.TitleID().First().ID),
                           WLLocalization::Get(row.DescriptionID().First().ID)});
}

void ReminderPlan::AddIfFuture(const Notification* row, std::int64_t time)
{
    if (row && time > m_Now)
        Add(*row, time);
}

void ReminderPlan::FreeChest()
{
    const bool isFirst = m_Account.ShopFreeChestsIndex() == 0;
    AddIfFuture(FindReminder(ENotificationType::FreeChest1),
                isFirst ? m_Account.ShopFreeChestRefreshDate() : m_Account.ShopFreeChestReadyTime());
}

void ReminderPlan::SlotChest()
{
    for (const auto* const chest : ResolveAll<CoreObjects::ChestEntity>(m_Account.ChestList())) {
        const auto* const config = CoreObjects::ChestConfig::Resolve(chest->Template());
        if (config && config->UnlockSecs() > GConfig().ChestNotificationLimit())
            AddIfFuture(FindReminder(ENotificationType::UnlockChest), chest->UnlockDate());
    }
}

bool ReminderPlan::Offer(ENotificationType type, std::int64_t refreshDate, int days)
{
    constexpr int MaxDays = 20;
    if (days < 1 || days > MaxDays)
        return true;
    const Notification* const row = FindReminder(type);
    if (row)
        Add(*row, refreshDate + (days - 1) * Dates::SecondsPerDay);
    return row;
}

void ReminderPlan::Shop()
{
    using namespace KSShopConfigDataCenter;
    const int chestDate = m_Account.ShopChestOfferRefreshDate();
    if (Offer(ENotificationType::EpicChest, chestDate, m_Account.ShopEpicChestAvailableDays()) &&
        Offer(ENotificationType::LegendaryChest, chestDate,
              CheckLegendaryShop() ? m_Account.ShopLegendaryChestAvailableDays() : 0) &&
        Offer(ENotificationType::ArenaPack, m_Account.ShopArenaPackRefreshDate(),
              CheckArenaPackShop(m_Account) ? m_Account.ShopArenaPackAvailableDays() : 0))
        Banners();
}

void ReminderPlan::Banners()
{
    constexpr int BannerCount = 20;
    const JsonText times(m_Account.ShopTimesInfo());
    for (int i = 0; i < BannerCount; ++i) {
        const auto stall = CoreObjects::EShopType(static_cast<int>(CoreObjects::EShopType::Banner1) + i);
        if (const auto* const row = FindReminder(ENotificationType(static_cast<int>(ENotificationType::Banner1) + i)))
            for (const auto* const config : SheetRows<CoreObjects::ShopConfig>())
                if (config->Type() == stall)
                    Banner(*row, *config, times);
    }
}

// A daily offer is announced in the morning of its start, others before their end.
void ReminderPlan::Banner(const Notification& row, const CoreObjects::ShopConfig& config, const JsonText& times)
{
    constexpr std::int64_t Morning = 9 * 3600;
    const auto* const item = ResolveID<CoreObjects::ShopItem>(config.ShopItemID().First());
    if (!item)
        return;
    const JsonText dates = times[std::to_string(item->TimesIndex())];
    const std::int64_t time = config.BannerPeriod() == -Dates::SecondsPerDay
                                  ? dates[3].Int() + Morning
                                  : std::int64_t{dates[2].Int()} - GConfig().ShopBannerNotification();
    if (row.Day().empty() || std::ranges::count(NumberLists::Values(row.Day()), Dates::Weekday(time)) > 0)
        AddIfFuture(&row, time);
}

void ReminderPlan::Fixed()
{
    for (const Notification* const row : SheetRows<Notification>())
        if (row->Type() == ENotificationType::Fixed && HasTexts(*row))
            AddIfFuture(row, Dates::ParseUtc(row->Date()).value_or(0));
}

void ReminderPlan::Return()
{
    static const std::map<int, ENotificationType> types{{3, ENotificationType::Return3},
                                                        {7, ENotificationType::Return7},
                                                        {14, ENotificationType::Return14},
                                                        {30, ENotificationType::Return30}};
    for (const int days : NumberLists::Values(GConfig().NotifycationReturnN())) {
        const std::int64_t time = m_Account.LastLoginDate() + days * Dates::SecondsPerDay;
        if (time <= m_Now)
            continue;
        const Notification* const row = types.contains(days) ? FindReminder(types.at(days)) : nullptr;
        if (!row)
            return;
        Add(*row, time);
    }
}

void ReminderPlan::MissionAssign()
{
    AddIfFuture(FindReminder(ENotificationType::MissionAssign), m_Account.MissionAssignRefresh());
}

void ReminderPlan::CrownChest()
{
    if (m_Account.ChestDailyCrownCount() >= GConfig().ChestDailyCrownCountMax())
        AddIfFuture(FindReminder(ENotificationType::CrownChest), m_Account.ChestDailyCrownRefreshDate());
}

const CoreObjects::Guild* ReminderPlan::Guild() const
{
    return ResolveID<CoreObjects::Guild>(m_Account.BelongGuild().First());
}

void ReminderPlan::GuildChest()
{
    constexpr std::int64_t LastHours = 3 * 3600;
    if (!Guild())
        return;
    AddIfFuture(FindReminder(ENotificationType::GuildChestStart),
                KSGuildChestDataCenter::GetNextActivityStartDate(m_Now));
    if (!Guild()->ChestFinished()) // It is as soon as the chest is full.
        AddIfFuture(FindReminder(ENotificationType::GuildChestEnd), Guild()->ChestDueDate() - LastHours);
}

void ReminderPlan::GuildDonateRequest()
{
    if (Guild())
        AddIfFuture(FindReminder(ENotificationType::GuildDonateRequest), m_Account.GuildDonateRequestRefresh());
}

void ReminderPlan::DropActivity()
{
    if (const KSDropDataCenter::SDropInfo* const next = KSDropDataCenter::GetNextActivityDropInfo(m_Now))
        AddIfFuture(FindReminder(ENotificationType::DropActivity), next->StartDate);
}
