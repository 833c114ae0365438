#include "datacenters/guilds/guild_donations.h"

#include "base/dates.h"
#include "coreobjects/number_lists.h"
#include "datacenters/arenas.h"
#include "datacenters/cards/held_card.h"
#include "datacenters/cards/limited_goods.h"
#include "datacenters/game_config.h"

using KSGameConfigDataCenter::GConfig;

namespace GuildDonations {

static int ForRarity(const std::string& list, int rarity)
{
    return NumberLists::ValueAt(NumberLists::Values(list), rarity - 1);
}

int DonateScore(int rarity) { return ForRarity(GConfig().GuildDonateScore(), rarity); }
int DonateBonus(int rarity) { return ForRarity(GConfig().GuildDonateBonus(), rarity); }

bool CanDonateRequest(int rarity, std::int64_t now)
{
    constexpr int EveryDay = -1, Never = -2;
    const std::vector<std::int32_t> days = NumberLists::Values(GConfig().GuildDonateRequestLimit());
    const int day = NumberLists::ValueAt(days, rarity - 1, Never);
    return day == EveryDay || day == Dates::Weekday(now);
}

int RequestAmount(const CoreObjects::Account& account, int rarity)
{
    return NumberLists::ValueAt(KSArenaConfigDataCenter::GetDonateRequest(account.Trophy()), rarity - 1);
}

bool CanRequest(const CoreObjects::Account& account, const CoreObjects::CardEntity& card, std::int64_t now)
{
    const auto* const row = CoreObjects::Card::Resolve(card.Template());
    return row && RequestAmount(account, row->Rarity()) > 0 && CanDonateRequest(row->Rarity(), now) &&
           !KSLimitDataCenter::IsLimit(row->ID()) && now > ForRarity(account.GuildDonateRequestLimit(), row->Rarity());
}

int ScoreNow(const CoreObjects::Account& donor, std::int64_t now)
{
    return now < donor.GuildDonateRefresh() ? donor.GuildDonateScore() : 0;
}

int RequestMax(const CoreObjects::Account& donor, int rarity)
{
    return NumberLists::ValueAt(KSArenaConfigDataCenter::GetDonate(donor.Trophy()), rarity - 1);
}

Obstacle CheckDonate(const CoreObjects::Account& donor, const KSGuildChatCenter::CGuildChatDonate& request, int count,
                     std::int64_t now)
{
    if (request.AccID == donor.SerialNumber())
        return Obstacle::OwnRequest;
    const HeldCard card(donor, request.CardID);
    if (!card || !card.obtained())
        return Obstacle::CardNotFound;
    if (card.Copies() < count)
        return Obstacle::NotEnoughCopies;
    const int rarity = card.cardData().Rarity();
    if (ScoreNow(donor, now) + std::int64_t{count} * DonateScore(rarity) >
        KSArenaConfigDataCenter::GetDonateMax(donor.Trophy()))
        return Obstacle::ScoreReached;
    const auto given = request.Record.find(donor.SerialNumber());
    if ((given == request.Record.end() ? 0 : given->second) + std::int64_t{count} > RequestMax(donor, rarity))
        return Obstacle::RequestMaxReached;
    return Obstacle::None;
}

} // namespace GuildDonations
