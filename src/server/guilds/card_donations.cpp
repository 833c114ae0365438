/*
 * Serves three requests of players: to ask the guild for copies of a card, to give copies to such
 * a request, and to collect those that have arrived. A request is an entry in the guild's chat,
 * which Ask posts and Deliver fills. Delivered copies wait in the server's state as DonatedCards,
 * until their owner's receive request grants and erases them. The qualification checks are in the
 * handlers, so whoever calls Ask or Deliver directly must have made his own.
 */
#include "server/guilds/card_donations.h"

#include "base/dates.h"
#include "base/strings.h"
#include "coreobjects/number_lists.h"
#include "datacenters/cards/held_card.h"
#include "datacenters/game_config.h"
#include "datacenters/guilds/guild_donations.h"
#include "datacenters/guilds/guild_texts.h"
#include "server/economy/daily_reset.h"
#include "server/economy/goods.h"
#include "server/economy/progress.h"
#include "server/guilds/catch_up.h"
#include "server/guilds/chat_answer.h"
#include "server/guilds/guild_members.h"
#include "server/in_game_message.h"
#include "server/pvp/house_accounts.h"
#include "server/requests.h"

using CoreObjects::CardEntity;
using CoreObjects::Guild;
using KSGuildChatCenter::CGuildChatDonate;

namespace {

using namespace WLClient;

// Copies that wait for their new owner, by owner, donor and card.
struct DonatedCards
{
    static constexpr std::string_view Kind = "donated cards";
    KSGuildDonateInfo Info{};
};

int NextMonday(int now)
{
    // With Sunday as 0, this counts the days since Monday and takes them from 7. Wednesday is 3:
    // (3 + 6) % 7 = 2, which leaves 5 days. On a Monday it is 7, so the result is always later
    // than now.
    const int daysLeft = 7 - (Dates::Weekday(now) + 6) % 7;
    return static_cast<int>(Dates::StartOfDay(now) + daysLeft * Dates::SecondsPerDay);
}

// For the list of members.
void CountDonation(ServerPlayer& donor, int number)
{
    CoreObjects::Account& account = donor.Account;
    // Must come before the new refresh time is set: OfThisWeek compares with the old one, and
    // would take last week's count for a current one. With 40 from last week, a gift of 3 gives 3,
    // not 43.
    account.GuildWeekDonaciones(CardDonations::OfThisWeek(donor) + number);
    account.GuildWeekDonacionesRefresh(NextMonday(donor.Server.UtcSeconds()));
    account.GuildDonaciones(account.GuildDonaciones() + number);
}

// A rarity with its own weekday can be asked for once on that day.
void BlockForToday(ServerPlayer& player, int rarity)
{
    // If the rarity can be asked for at this time tomorrow as well, it has no day of its own and
    // needs no block.
    if (GuildDonations::CanDonateRequest(rarity, player.Server.UtcSeconds() + Dates::SecondsPerDay))
        return;
    std::vector<std::string> times;
    for (const int time : NumberLists::Values(player.Account.GuildDonateRequestLimit()))
        times.push_back(std::to_string(time));
    // The text holds one time for each rarity, from 1 on, and is filled up with zeros to at least
    // three. A list with the single time T becomes "T,0,midnight" for rarity 3. The rarity must be
    // at least 1 and within the list.
    times.resize(std::max<std::size_t>(times.size(), 3), "0");
    times[static_cast<std::size_t>(rarity) - 1] = std::to_string(NextMidnight(player.Server));
    player.Account.GuildDonateRequestLimit(Strings::Join(times, ","));
}

NetGuildChatAck ServeGuildDonateRequest(ServerPlayer& player, const NetGuildDonateRequest& request)
{
    const Guild& guild = GuildMembers::GuildOrRefuse(player);
    // The client names its own card's entity. The chat entry needs the row in the tables, which is
    // the entity's template.
    const auto* const card = player.Server.Records.FindIn<CardEntity>(player.Account.CardBackpack(), request.cardID);
    RefuseUnless(card, ErrorCode::ERROR_GUILD_CARD_NOT_FOUND);
    const int now = player.Server.UtcSeconds();
    RefuseUnless(now >= player.Account.GuildDonateRequestRefresh() &&
                     GuildDonations::CanRequest(player.Account, *card, now),
                 ErrorCode::ERROR_NOT_QUALIFIED);
    const int rarity = CoreObjects::Card::Resolve(card->Template())->Rarity();
    player.Account.GuildDonateRequestRefresh(now + KSGameConfigDataCenter::GConfig().GuildDonateRequestRefresh());
    BlockForToday(player, rarity);
    CardDonations::Ask(player, guild, card->Template(), GuildDonations::RequestAmount(player.Account, rarity), now);
    return ChatAnswer(player);
}
SERVE(ServeGuildDonateRequest);

void RefuseObstacle(GuildDonations::Obstacle obstacle)
{
    using enum GuildDonations::Obstacle;
    // Each obstacle needs a code here: for one without, at() throws std::out_of_range instead of a
    // Refusal.
    static const std::map<GuildDonations::Obstacle, ErrorCode> codes{
        {OwnRequest, ErrorCode::ERROR_INVALID_PARAMS},
        {CardNotFound, ErrorCode::ERROR_GUILD_CARD_NOT_FOUND},
        {NotEnoughCopies, ErrorCode::ERROR_GUILD_DONATE_CARD_NOT_ENOUGH},
        {ScoreReached, ErrorCode::ERROR_GUILD_DONATE_SCORE_NOT_ENOUGH},
        {RequestMaxReached, ErrorCode::ERROR_GUILD_DONATE_ALREADY_MAX}};
    if (obstacle != None)
        throw Refusal{codes.at(obstacle)};
}

// Gives what is still missing, if that is less.
NetGuildChatAck ServeGuildDonate(ServerPlayer& player, const NetGuildDonate& request)
{
    Guild& guild = GuildMembers::GuildOrRefuse(player);
    const auto* const own = player.Server.Records.FindIn<CardEntity>(player.Account.CardBackpack(), request.cardID);
    RefuseUnless(own, ErrorCode::ERROR_GUILD_CARD_NOT_FOUND);
    RefuseUnless(request.number > 0, ErrorCode::ERROR_INVALID_PARAMS);
    // Finds the request by the player who posted it, while cardID names the donor's own entity. So
    // the two are compared by template below.
    auto entry = GuildChat::FindBy<CGuildChatDonate>(player.Server, guild, request.accID);
    const auto* const asked = entry ? entry->As<CGuildChatDonate>() : nullptr;
    RefuseUnless(asked && asked->CardID == own->Template() && asked->Number < asked->NumberMax,
                 ErrorCode::ERROR_GUILD_FAILED_TO_DONATE);
    const int now = player.Server.UtcSeconds();
    // With 27 of 30 copies given, an offer of 10 becomes 3. The check, payment, bonus, score and
    // progress below all use this reduced number.
    const int number = std::min(request.number, asked->NumberMax - asked->Number);
    RefuseObstacle(GuildDonations::CheckDonate(player.Account, *asked, number, now));

    const CoreObjects::Card& card = *CoreObjects::Card::Resolve(own->Template());
    const int score = number * GuildDonations::DonateScore(card.Rarity());
    // The copies are taken before any gold is given, so a donor who lacks them is refused before
    // he gains anything.
    Pay(player, {.Things = {{card.ID(), number}}}, ErrorCode::ERROR_GUILD_DONATE_CARD_NOT_ENOUGH);
    Grant(player, {.Gold = std::int64_t{number} * GuildDonations::DonateBonus(card.Rarity())});
    player.Account.GuildDonateScore(GuildDonations::ScoreNow(player.Account, now) + score);
    player.Account.GuildDonateRefresh(NextMidnight(player.Server));
    CountProgress(player, Progress::GuildDonate, number);
    CardDonations::Deliver(player, guild, *entry, number);
    return ChatAnswer(player);
}
SERVE(ServeGuildDonate);

NetGuildDonateReceiveAck ServeGuildDonateReceive(ServerPlayer& player, const NetGuildDonateReceive&)
{
    // A player who has left his guild can still collect. For a member, catching up also deals with
    // open requests, so it runs before the waiting copies are read.
    if (Guild* const guild = GuildOf(player))
        CatchUpGuild(player.Server, *guild);
    NetGuildDonateReceiveAck answer{};
    Goods cards;
    for (DonatedCards& donated : player.Server.State.All<DonatedCards>(player.ID())) {
        // Adds up the copies of one card from several donors: 3 and 2 are granted as 5, while the
        // answer lists both gifts. The move below must come last, as this line still reads the
        // info.
        cards.Things[{std::string(CoreObjects::Card::Category), donated.Info.CardID}] += donated.Info.Number;
        answer.donateInfo.push_back(std::move(donated.Info));
    }
    Grant(player, cards);
    player.Server.State.Erase<DonatedCards>(player.ID());
    return answer;
}
SERVE(ServeGuildDonateReceive);

} // namespace

namespace CardDonations {

// An outdated count is read as 0 rather than reset, so nothing has to run on Monday.
int OfThisWeek(const ServerPlayer& player)
{
    const bool isCurrent = player.Server.UtcSeconds() < player.Account.GuildWeekDonacionesRefresh();
    return isCurrent ? player.Account.GuildWeekDonaciones() : 0;
}

void Ask(const ServerPlayer& member, const Guild& guild, std::int64_t card, int number, std::int64_t time)
{
    // Removing first leaves a member one request at most, which is why a donor can name it by the
    // member's ID alone. Copies already given to the earlier one aren't lost, as they wait outside
    // the chat.
    GuildChat::RemoveBy<CGuildChatDonate>(member.Server, guild, member.ID());
    GuildChat::Post(member.Server, guild,
                    CGuildChatDonate{.AccID = static_cast<std::int32_t>(member.ID()),
                                     .Name = member.Account.PlayerName(),
                                     .CardID = static_cast<std::int32_t>(card),
                                     .NumberMax = number},
                    time);
}

// Checks neither the number nor the donor's cards: the caller has limited the number to what is
// missing, and taken the copies. The entry must be a CGuildChatDonate, as it is dereferenced
// unchecked.
void Deliver(ServerPlayer& donor, Guild& guild, GuildChat::Entry& request, int number)
{
    GameServer& server = donor.Server;
    auto& asked = *request.As<CGuildChatDonate>();
    asked.Number += number;
    asked.Record[donor.ID()] += number;
    // Follows both counts, so that the entry is complete when it is handed on.
    GuildChat::Change(server, guild, request);
    CountDonation(donor, number);
    const int rarity = CoreObjects::Card::Resolve(asked.CardID)->Rarity();
    GuildMembers::AddExperience(guild, number * GuildDonations::DonateScore(rarity));

    // By now the guild and the donor have been credited, which holds even if nobody is left to
    // receive the copies.
    ServerPlayer* const owner = server.Accounts.FindStored(asked.AccID);
    if (!owner || HouseAccounts::Contains(*owner))
        return;
    // The owner comes first, so that his ID alone selects everything that waits for him. A second
    // gift of the same card by the same donor adds to the first: 2 and 3 wait as 5. Another donor
    // gets a record of his own.
    const StateKey key{owner->ID(), donor.ID(), asked.CardID};
    DonatedCards waiting = server.State.Find<DonatedCards>(key).value_or(
        DonatedCards{{static_cast<std::int32_t>(donor.ID()), donor.Account.PlayerName(), asked.CardID, 0}});
    waiting.Info.Number += number;
    server.State.Put(key, waiting);
    // Tells only the number of this gift, not the sum that waits.
    SendInGameMessage(*owner, EInGameMsgType::Donate, GuildTexts::CardsReceived,
                      {donor.Account.PlayerName(), std::to_string(asked.CardID), std::to_string(number)});
}

} // namespace CardDonations
