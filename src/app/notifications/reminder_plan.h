// What a player can be reminded of, and when: from the table Notification and the account. Each step adds the reminders
// of one kind; one whose row or texts are missing is skipped.
#pragma once

#include "app/notifications/local_notifications.h"
#include "coreobjects/records/calendar.h"
#include "coreobjects/records/player/account.h"
#include "coreobjects/records/player/guilds.h"
#include "coreobjects/records/shop.h"
#include "datacenters/json_text.h"

class ReminderPlan
{
public:
    ReminderPlan(const CoreObjects::Account& account, std::int64_t now) : m_Account(account), m_Now(now) {}

    void FreeChest();
    void SlotChest();
    void Shop();
    void Fixed();
    void Return();
    void MissionAssign();
    void GuildChest();
    void GuildDonateRequest();

    // KSNotification::Register() doesn't use these.
    void CrownChest();
    void DropActivity();

    const std::vector<LocalNotifications::Notification>& Reminders() const { return m_Reminders; }

private:
    void Add(const CoreObjects::Notification& row, std::int64_t time);
    void AddIfFuture(const CoreObjects::Notification* row, std::int64_t time);
    // False when the offer runs but has no texts, which ends the shop's reminders.
    bool Offer(CoreObjects::ENotificationType type, std::int64_t refreshDate, int days);
    void Banners();
    void Banner(const CoreObjects::Notification& row, const CoreObjects::ShopConfig& config, const JsonText& times);
    const CoreObjects::Guild* Guild() const;

    const CoreObjects::Account& m_Account;
    std::int64_t m_Now;
    std::vector<LocalNotifications::Notification> m_Reminders;
};
