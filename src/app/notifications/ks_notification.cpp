#include "app/notifications/ks_notification.h"

#include "base/dates.h"
#include "base/numbers.h"
#include "base/strings.h"
#include "coreobjects/records/calendar.h"
#include "coreobjects/records/chests.h"
#include "coreobjects/records/player/player_entities.h"
#include "coreobjects/records/shop.h"
#include "datacenters/data_center.h"
#include "datacenters/json_text.h"
#include "datacenters/ks_game_config_data_center.h"
#include "datacenters/shop/ks_shop_config_data_center.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "kit/wl_localization.h"

using CoreObjects::ENotificationType;
using CoreObjects::Notification;
using KSGameConfigDataCenter::GConfig;
using KSGlobalDefine::SAVEKEY_NOTIFICATION_CACHE_IDS;

namespace {

// Of a text such as "3,7,14". What isn't a number is skipped.
std::vector<int> CommaSeparatedInts(const std::string& text)
{
    std::vector<int> numbers;
    for (const std::string_view part : Strings::Split(text, ','))
        if (const auto number = Numbers::ParseInt32(Strings::Trim(part)))
            numbers.push_back(*number);
    return numbers;
}

bool HasTexts(const Notification& row) { return !row.TitleID().empty() && !row.DescriptionID().empty(); }

// Null also when the first row of the type lacks a text.
const Notification* FindReminder(ENotificationType type)
{
    const auto* const row = FindRow<Notification>([type](const Notification& row) { return row.Type() == type; });
    return row && HasTexts(*row) ? row : nullptr;
}

struct ReminderPlan
{
    const CoreObjects::Account& Account;
    std::int64_t Now;
    std::vector<LocalNotifications::Notification> Reminders = {};

    void Add(const Notification& row, std::int64_t time)
    {
        Reminders.push_back({time - Now, WLLocalization::Get(row.TitleID().First().ID),
                             WLLocalization::Get(row.DescriptionID().First().ID)});
    }

    void AddIfAhead(const Notification* row, std::int64_t time)
    {
        if (row && time > Now)
            Add(*row, time);
    }

    void FreeChest()
    {
        const bool isFirst = Account.ShopFreeChestsIndex() == 0;
        AddIfAhead(FindReminder(ENotificationType::FreeChest1),
                   isFirst ? Account.ShopFreeChestRefreshDate() : Account.ShopFreeChestReadyTime());
    }

    void SlotChest()
    {
        for (const auto* const chest : ResolveAll<CoreObjects::ChestEntity>(Account.ChestList())) {
            const auto* const config = CoreObjects::ChestConfig::Resolve(chest->Template());
            if (config && config->UnlockSecs() > GConfig().ChestNotificationLimit())
                AddIfAhead(FindReminder(ENotificationType::UnlockChest), chest->UnlockDate());
        }
    }

    // False when the offer runs but has no texts, which ends the shop's reminders.
    bool Offer(ENotificationType type, std::int64_t refreshDate, int days)
    {
        constexpr int MostDays = 20;
        if (days < 1 || days > MostDays)
            return true;
        const Notification* const row = FindReminder(type);
        if (row)
            Add(*row, refreshDate + (days - 1) * Dates::SecondsPerDay);
        return row;
    }

    void Shop()
    {
        using namespace KSShopConfigDataCenter;
        const int chestDate = Account.ShopChestOfferRefreshDate();
        if (Offer(ENotificationType::EpicChest, chestDate, Account.ShopEpicChestAvailableDays()) &&
            Offer(ENotificationType::LegendaryChest, chestDate,
                  CheckLegendaryShop() ? Account.ShopLegendaryChestAvailableDays() : 0) &&
            Offer(ENotificationType::ArenaPack, Account.ShopArenaPackRefreshDate(),
                  CheckArenaPackShop(Account) ? Account.ShopArenaPackAvailableDays() : 0))
            Banners();
    }

    void Banners()
    {
        constexpr int BannerCount = 20;
        const JsonText times(Account.ShopTimesInfo());
        for (int i = 0; i < BannerCount; ++i) {
            const auto stall = CoreObjects::EShopType(static_cast<int>(CoreObjects::EShopType::Banner1) + i);
            if (const auto* const row =
                    FindReminder(ENotificationType(static_cast<int>(ENotificationType::Banner1) + i)))
                for (const auto* const config : SheetRows<CoreObjects::ShopConfig>())
                    if (config->Type() == stall)
                        Banner(*row, *config, times);
        }
    }

    // A daily offer is announced in the morning of its start, others before their end.
    void Banner(const Notification& row, const CoreObjects::ShopConfig& config, const JsonText& times)
    {
        constexpr std::int64_t Morning = 9 * 3600;
        const auto* const item = ResolveID<CoreObjects::ShopItem>(config.ShopItemID().First());
        if (!item)
            return;
        const JsonText dates = times[std::to_string(item->TimesIndex())];
        const std::int64_t time = config.BannerPeriod() == -Dates::SecondsPerDay
                                      ? dates[3].Int() + Morning
                                      : std::int64_t{dates[2].Int()} - GConfig().ShopBannerNotification();
        if (row.Day().empty() || std::ranges::count(CommaSeparatedInts(row.Day()), Dates::Weekday(time)) > 0)
            AddIfAhead(&row, time);
    }

    void Fixed()
    {
        for (const Notification* const row : SheetRows<Notification>())
            if (row->Type() == ENotificationType::Fixed && HasTexts(*row))
                AddIfAhead(row, Dates::ParseUtc(row->Date()).value_or(0));
    }

    void Return()
    {
        static const std::map<int, ENotificationType> types{{3, ENotificationType::Return3},
                                                            {7, ENotificationType::Return7},
                                                            {14, ENotificationType::Return14},
                                                            {30, ENotificationType::Return30}};
        for (const int days : CommaSeparatedInts(GConfig().NotifycationReturnN())) {
            const std::int64_t time = Account.LastLoginDate() + days * Dates::SecondsPerDay;
            if (time <= Now)
                continue;
            const Notification* const row = types.contains(days) ? FindReminder(types.at(days)) : nullptr;
            if (!row)
                return;
            Add(*row, time);
        }
    }

    void MissionAssign() { AddIfAhead(FindReminder(ENotificationType::MissionAssign), Account.MissionAssignRefresh()); }
};

} // namespace

void KSNotification::Register(LocalNotifications& device, const CoreObjects::Account& account, std::int64_t now)
{
    Clear(device);
    ReminderPlan plan{account, now};
    plan.FreeChest();
    plan.SlotChest();
    plan.Shop();
    plan.Fixed();
    plan.Return();
    plan.MissionAssign();

    std::vector<std::string> ids;
    for (LocalNotifications::Notification& reminder : plan.Reminders)
        ids.push_back(std::to_string(device.Schedule(std::move(reminder))));
    if (!ids.empty())
        StoredSettings::SetText(SAVEKEY_NOTIFICATION_CACHE_IDS, Strings::Join(ids, ","));
}

void KSNotification::Clear(LocalNotifications& device)
{
    for (const int id : CommaSeparatedInts(StoredSettings::Text(SAVEKEY_NOTIFICATION_CACHE_IDS)))
        device.Cancel(id);
    StoredSettings::Delete(SAVEKEY_NOTIFICATION_CACHE_IDS);
    StoredSettings::Save(); // At the end of the frame, so with what Register() adds.
}
