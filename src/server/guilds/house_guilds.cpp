/*
 * Founds guilds of house accounts and lets their members act by the clock. CreateIfMissing founds
 * them through CreateHouseGuild, which also stores a HouseGuild record, and this record is what
 * tells such a guild from one founded by players. TakeTurns replays the half hours since the
 * record's LastTurn, while AnswerCardRequest works from the date of a single request.
 * AdmitWaitingPlayers runs by itself as a server step. PartnerFor and AdmitWaitingPlayers keep
 * their state in services of the server.
 */
#include "server/guilds/house_guilds.h"

#include "datacenters/arenas.h"
#include "datacenters/cards/held_card.h"
#include "datacenters/guilds/guild_donations.h"
#include "datacenters/guilds/guild_ranks.h"
#include "server/guilds/card_donations.h"
#include "server/guilds/create_guild.h"
#include "server/guilds/guild_chests.h"
#include "server/guilds/guild_members.h"
#include "server/guilds/join_requests.h"
#include "server/hooks.h"
#include "server/pvp/house_accounts.h"
#include "server/requests.h"

using CoreObjects::EGuildAllowWay;
using CoreObjects::Guild;
using KSGuildChatCenter::CGuildChatDonate;

namespace {

// In seconds.
constexpr int TurnLength = 1800; // The members act in turns.
// Sixteen turns. It bounds three things that must agree: how far back a new guild's history
// begins, which missed turns still ask for a card, and when an unanswered request is removed.
constexpr int CardRequestLifetime = 8 * 3600;
constexpr int GiftInterval = 60;
constexpr int AdmissionDelay = 15;

constexpr int TurnsBetweenCardRequests = 4;
// A week holds 604800 / 1800 = 336 turns, and TakeTurns makes up for no more than these.
constexpr int MaxTurnsMissed = 7 * 86400 / TurnLength;
constexpr int MaxCrownsInTurn = 4;

constexpr int Common = static_cast<int>(KSGlobalEnum::CARD_RARITY::COMMON);

// Stored under the guild's serial number. LastTurn is UTC seconds divided by TurnLength, so it
// counts turns and isn't a time.
struct HouseGuild
{
    static constexpr std::string_view Kind = "house guild";
    std::int64_t Guild = 0;
    std::int32_t LastTurn = 0;
};

// Players who have joined are left out, so that nothing here acts in their name.
std::vector<ServerPlayer*> HouseMembers(GameServer& server, const Guild& guild)
{
    std::vector<ServerPlayer*> members = GuildMembers::Of(server, guild);
    std::erase_if(members, [](const ServerPlayer* member) { return !HouseAccounts::Contains(*member); });
    return members;
}

// The first member leads it, and the next ones get the other ranks.
void CreateHouseGuild(const std::vector<ServerPlayer*>& members, const WLClient::NetGuildCreate& settings)
{
    using enum CoreObjects::EGuildIdentity;
    constexpr CoreObjects::EGuildIdentity Ranks[] = {Leader, CoLeader, Officer, Officer};
    // The list must not be empty, as its first entry founds the guild and leads to the server.
    GameServer& server = members.front()->Server;
    Guild& guild = CreateGuild(*members.front(), settings);
    for (std::size_t i = 1; i < members.size(); ++i)
        GuildMembers::Enter(*members[i], guild, i < std::size(Ranks) ? Ranks[i] : Trainee);
    // LastTurn starts eight hours back, so that the first TakeTurns gives the new guild a past. If
    // now is 1800000, the turn is 1000 and LastTurn 984, and turns 985 to 1000 are played.
    const int now = server.UtcSeconds();
    server.State.Put(guild.SerialNumber(), HouseGuild{guild.SerialNumber(), (now - CardRequestLifetime) / TurnLength});
}

// One that a player in the guild can give, if there is any.
std::int64_t CardToAskFor(GameServer& server, const Guild& guild, ServerRandom& random)
{
    // Both lists hold common cards only. A card goes into spare when a real player has copies
    // left, and all is the fallback when no player has one. A card owned by several members is
    // listed several times. Zero means that both lists are empty, and then TakeTurn asks for
    // nothing.
    std::vector<std::int64_t> spare, all;
    for (const ServerPlayer* const member : GuildMembers::Of(server, guild)) {
        for (const auto* const owned : server.Records.AllIn<CoreObjects::CardEntity>(member->Account.CardBackpack())) {
            if (CoreObjects::Card::Resolve(owned->Template())->Rarity() != Common)
                continue;
            all.push_back(owned->Template());
            if (owned->Count() > 0 && !HouseAccounts::Contains(*member))
                spare.push_back(owned->Template());
        }
    }
    return spare.empty() && all.empty() ? 0 : random.Pick(spare.empty() ? all : spare);
}

void TakeTurn(GameServer& server, const Guild& guild, const std::vector<ServerPlayer*>& members, int turn)
{
    // The turn's own start and not the present, so that what is made up for late still carries the
    // date at which it was due.
    const int time = turn * TurnLength;
    // The seed comes from the turn and the guild alone, not from the moment of catching up. The
    // arithmetic is unsigned, so a serial number larger than the product wraps around.
    ServerRandom random(static_cast<std::uint64_t>(turn) * 1000 - static_cast<std::uint64_t>(guild.SerialNumber()));
    GuildChests::Fill(*random.Pick(members), random.Between(0, MaxCrownsInTurn), time);
    // A request from a turn more than eight hours old would already have run out. The chest above
    // is filled for old turns too.
    if (turn % TurnsBetweenCardRequests != 0 || time < server.UtcSeconds() - CardRequestLifetime)
        return;
    const ServerPlayer& member = *random.Pick(members);
    if (const std::int64_t card = CardToAskFor(server, guild, random))
        CardDonations::Ask(member, guild, card, GuildDonations::RequestAmount(member.Account, Common), time);
}

// The members give a little to each player's request every minute, as far as each of them may.
void GiveCards(GameServer& server, Guild& guild, const std::vector<ServerPlayer*>& members, GuildChat::Entry entry)
{
    const auto& request = *entry.As<CGuildChatDonate>();
    // A quarter of the request, rounded up, falls due each minute. For 10 cards giftSize is 3, so
    // 6 are due after two minutes and min(12, 10) = 10 after four. Cards already given count
    // against this: with 5 given after two minutes, 1 is due. When players have given more than
    // that, due is negative and nobody gives.
    const int gifts = static_cast<int>((server.UtcSeconds() - entry.Date) / GiftInterval);
    const int giftSize = (request.NumberMax + 3) / 4;
    int due = std::min(std::min(gifts, 4) * giftSize, request.NumberMax) - request.Number;
    const int rarity = CoreObjects::Card::Resolve(request.CardID)->Rarity();
    for (ServerPlayer* const member : members) {
        // The record holds what each member has given to this request so far, and only the rest of
        // his limit is left. What one can't give passes to the next, and what none can give falls
        // due again at the next call.
        const auto given = request.Record.find(member->ID());
        const int limit = GuildDonations::RequestMax(member->Account, rarity);
        const int number = std::min(due, limit - (given == request.Record.end() ? 0 : given->second));
        if (number > 0) {
            due -= number;
            CardDonations::Deliver(*member, guild, entry, number);
        }
    }
}

// House members in friendly matches, and whom they play with.
struct TakenPartners
{
    explicit TakenPartners(GameServer&) {}
    // From the house member's ID to that of the player he plays with.
    std::map<std::int64_t, std::int64_t> Players;
};

struct NextAdmission
{
    explicit NextAdmission(GameServer&) {}
    double Time = 0;
};

// An applicant can't see the guild's chat, and so asks nothing that would make it catch up.
void AdmitWaitingPlayers(GameServer& server)
{
    double& next = server.Service<NextAdmission>().Time;
    if (server.Now() < next)
        return;
    // Going through everybody online is worth doing only now and then, not at every step.
    next = server.Now() + 1;
    for (const ServerClient* const client : server.Accounts.Online) {
        ServerPlayer& player = *client->Player;
        for (Guild* const guild : JoinRequests::AskedLongAgo(player, AdmissionDelay)) {
            // Asked anew for each guild, because an approval in this loop makes the player a
            // member and his other requests must then be passed over. Testing for room here keeps
            // Approve from throwing for a full guild.
            if (GuildOf(player) || !server.State.Find<HouseGuild>(guild->SerialNumber()) ||
                guild->MemberCount() >= guild->MaxMember())
                continue;
            JoinRequests::Approve(player, *guild);
        }
    }
}
ON_SERVER_STEP(AdmitWaitingPlayers);

} // namespace

namespace {

constexpr std::int64_t Everywhere = 40000001;
const WLClient::NetGuildCreate OpenGuild{
    0, "Open Sky", "GF_1", "GB_1", "Everybody is welcome! · Alle sind willkommen!", EGuildAllowWay::AutoAllow,
    0, Everywhere};

void CreateFirstGuilds(GameServer& server)
{
    // OpenGuild has to stay last, as CreateIfMissing judges by the newest guild whether there is
    // still room.
    const WLClient::NetGuildCreate guilds[] = {
        // From the strongest to the weakest.
        {0, "Polar Guard", "GF_9", "GB_5", "For experienced pilots. · Für erfahrene Piloten.",
         EGuildAllowWay::AutoAllow, 1000, Everywhere},
        {0, "Lantern Crew", "GF_5", "GB_3", "Just ask, we'll let you in. · Frag einfach, wir lassen dich rein.",
         EGuildAllowWay::ManualAllow, 0, Everywhere},
        OpenGuild};

    std::vector<ServerPlayer*> accounts = HouseAccounts::All(server);
    std::ranges::sort(accounts, std::greater{}, [](const ServerPlayer* account) { return account->Account.Trophy(); });
    // Rounded down: of 32 accounts each guild gets 10, and the two with the fewest trophies stay
    // without one.
    const std::size_t size = accounts.size() / std::size(guilds);
    for (std::size_t i = 0; i < std::size(guilds); ++i) {
        const auto first = accounts.begin() + static_cast<std::ptrdiff_t>(i * size);
        CreateHouseGuild({first, first + static_cast<std::ptrdiff_t>(size)}, guilds[i]);
    }
}

void CreateAnotherOpenGuild(GameServer& server)
{
    constexpr int Members = 4;
    WLClient::NetGuildCreate settings = OpenGuild;
    // Finds the first free name, such as "Open Sky 2", since SetName refuses a taken one.
    for (int number = 2; server.Names.Find("guild", settings.name); ++number)
        settings.name = Format("{0} {1}", OpenGuild.name, number);
    std::vector<ServerPlayer*> members;
    members.reserve(Members);
    for (int i = 0; i < Members; ++i)
        members.push_back(&HouseAccounts::CreateAnother(server));
    CreateHouseGuild(members, settings);
}

} // namespace

namespace HouseGuilds {

void CreateIfMissing(GameServer& server)
{
    const std::vector<HouseGuild> newest = server.State.First<HouseGuild>({}, 1); // Serials count downwards.
    if (newest.empty())
        return CreateFirstGuilds(server);
    // A newest guild that no longer exists counts like a full one.
    const auto* const guild = server.Records.getCoreObject<Guild>(Guild::Category, newest.front().Guild);
    if (!guild || guild->MemberCount() >= guild->MaxMember())
        CreateAnotherOpenGuild(server);
}

void TakeTurns(GameServer& server, Guild& guild)
{
    std::optional<HouseGuild> state = server.State.Find<HouseGuild>(guild.SerialNumber());
    const int turn = server.UtcSeconds() / TurnLength;
    // Also ends a second call within the same half hour, so that no turn is played twice.
    if (!state || state->LastTurn >= turn)
        return;
    const std::vector<ServerPlayer*> members = HouseMembers(server, guild);
    if (members.empty())
        return;
    // With LastTurn 500 and turn 1000 it starts at max(500, 664) + 1 = 665 and plays 336 turns,
    // the oldest first.
    for (int missed = std::max(state->LastTurn, turn - MaxTurnsMissed) + 1; missed <= turn; ++missed)
        TakeTurn(server, guild, members, missed);
    state->LastTurn = turn;
    server.State.Put(guild.SerialNumber(), *state);
}

void AnswerCardRequest(GameServer& server, Guild& guild, const GuildChat::Entry& request)
{
    const std::vector<ServerPlayer*> members = HouseMembers(server, guild);
    const std::int64_t askedBy = request.As<CGuildChatDonate>()->AccID;
    // A player's request gets cards. One from a house member is left for the players to fill, and
    // goes when its time is up. In a guild without house members the list is empty, and nobody
    // gives.
    if (std::ranges::count(members, askedBy, &ServerPlayer::ID) == 0)
        GiveCards(server, guild, members, request);
    else if (server.UtcSeconds() >= request.Date + CardRequestLifetime)
        GuildChat::Remove(server, guild, request);
}

ServerPlayer* PartnerFor(const ServerPlayer& player)
{
    GameServer& server = player.Server;
    std::map<std::int64_t, std::int64_t>& taken = server.Service<TakenPartners>().Players;
    // Members are freed here, when the next partner is sought, and not when a match ends. A player
    // who neither waits nor plays by then loses his claim.
    std::erase_if(taken, [&](const auto& pair) {
        const ServerPlayer& other = *server.Accounts.Find(pair.second);
        return !server.Matches.IsWaiting(other) && !server.Matches.FindFor(other);
    });
    // The player must be in a guild.
    std::vector<ServerPlayer*> members = HouseMembers(server, *GuildOf(player));
    std::erase_if(members, [&](const ServerPlayer* member) { return taken.contains(member->ID()); });
    const auto distance = [&](const ServerPlayer* member) {
        return std::abs(member->Account.Trophy() - player.Account.Trophy());
    };
    // The nearest in trophies: for a player with 1200, a member with 1100 comes before one with
    // 1350. Of equals the first in the list is taken.
    const auto nearest = std::ranges::min_element(members, {}, distance);
    if (nearest == members.end())
        return nullptr;
    taken[(*nearest)->ID()] = player.ID();
    return *nearest;
}

} // namespace HouseGuilds
