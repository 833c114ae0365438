// The leaderboards: the best players and guilds, of the world or of the viewer's region, and the PVP page's board with
// the players around the viewer.
#include "base/dates.h"
#include "coreobjects/global_enum.h"
#include "coreobjects/records/cards.h"
#include "datacenters/account_queries.h"
#include "server/guilds/guild_members.h"
#include "server/hooks.h"
#include "server/matches/match_players.h"
#include "server/people/player_views.h"
#include "server/pvp/house_accounts.h"
#include "server/requests.h"

#include <unordered_map>

using WLClient::ELeaderboardLocation;
using WLClient::ELeaderboardType;

namespace {

using BoardEntry = WLClient::KSLeaderboardInfo::SLeaderboardInfo;

constexpr std::size_t BoardSize = 100, PodiumPlaces = 3;
constexpr std::ptrdiff_t BoardNeighbours = 5; // Above the player, and as many below.

// A player's trophies when the day began. By the day and the player.
struct DayStart
{
    static constexpr std::string_view Kind = "day start";
    std::int64_t Player;
    std::int32_t Trophies;
};

std::int64_t Today(const GameServer& server) { return server.UtcSeconds() / Dates::SecondsPerDay; }

void NoteDayStart(ServerPlayer& player)
{
    ServerState& state = player.Server.State;
    state.EraseBelow<DayStart>({}, Today(player.Server));
    state.Put({Today(player.Server), player.ID()}, DayStart{player.ID(), player.Account.Trophy()});
}
ON_NEW_DAY(NoteDayStart);

// The race of most aliens in the deck in use. Orcs fight for every race and don't count.
std::optional<ELeaderboardType> RaceOf(const ServerPlayer& player)
{
    using enum KSGlobalEnum::CARD_RACE;
    const CoreObjects::CardDeck* const deck = DeckInUse(player);
    if (!deck)
        return std::nullopt;
    std::array<int, 3> aliens{};
    for (const auto* const owned : player.Server.Records.AllIn<CoreObjects::CardEntity>(deck->CardList())) {
        const auto* const card = CoreObjects::Card::Resolve(owned->Template());
        const int race = card ? card->Race() - static_cast<int>(HUMAN) : -1;
        if (card && card->Type() == static_cast<int>(KSGlobalEnum::CARD_TYPE::ARMY) && race >= 0 && race < 3)
            ++aliens[static_cast<std::size_t>(race)];
    }
    const auto most = std::ranges::max_element(aliens);
    return *most == 0 ? std::nullopt : std::optional(static_cast<ELeaderboardType>(most - aliens.begin()));
}

struct Ranked
{
    int Trophies;
    const ServerPlayer* Player;

    // On a tie the older account comes first: serials count downwards.
    std::pair<int, std::int64_t> Order() const { return {Trophies, Player->ID()}; }
};

template <class TrophiesOf>
std::vector<Ranked> RankPlayers(const std::vector<const ServerPlayer*>& players, TrophiesOf trophiesOf)
{
    std::vector<Ranked> ranking;
    for (const ServerPlayer* const player : players)
        if (const std::optional<int> trophies = trophiesOf(*player))
            ranking.push_back({*trophies, player});
    std::ranges::sort(ranking, std::greater{}, &Ranked::Order);
    return ranking;
}

std::vector<const ServerPlayer*> PlayersOn(const ServerPlayer& viewer, ELeaderboardType type,
                                           ELeaderboardLocation location)
{
    std::vector<const ServerPlayer*> players;
    for (const auto& [id, player] : viewer.Server.Accounts.All()) {
        const bool isHere =
            location == ELeaderboardLocation::Global || &player == &viewer ||
            (!player.Account.Location().empty() && player.Account.Location() == viewer.Account.Location());
        const bool isOfRace = type > ELeaderboardType::Illusion || RaceOf(player) == type;
        if (isHere && isOfRace && (&player == &viewer || HasCompleteDeck(player)))
            players.push_back(&player);
    }
    return players;
}

// How each player stood when the day began, from 0.
std::unordered_map<const ServerPlayer*, int> RanksOfYesterday(const GameServer& server,
                                                              const std::vector<const ServerPlayer*>& players)
{
    std::unordered_map<std::int64_t, int> changed;
    for (const DayStart& start : server.State.All<DayStart>(Today(server)))
        changed[start.Player] = start.Trophies;
    const auto ranking = RankPlayers(players, [&](const ServerPlayer& player) -> std::optional<int> {
        const auto start = changed.find(player.ID());
        return start == changed.end() ? player.Account.Trophy() : start->second;
    });
    std::unordered_map<const ServerPlayer*, int> ranks;
    for (const Ranked& ranked : ranking)
        ranks.emplace(ranked.Player, static_cast<int>(ranks.size()));
    return ranks;
}

std::vector<BoardEntry> BestOfLastSeason(const GameServer& server, std::size_t count)
{
    std::vector<const ServerPlayer*> players;
    for (const auto& [id, player] : const_cast<GameServer&>(server).Accounts.All())
        players.push_back(&player);
    std::vector<BoardEntry> best;
    for (const Ranked& ranked : RankPlayers(players, [](const ServerPlayer& player) {
             const int trophies = player.Account.PreviousSeasonTrophy();
             return trophies > 0 ? std::optional(trophies) : std::nullopt;
         }))
    {
        if (best.size() == count)
            break;
        best.push_back(MakeBoardEntry(*ranked.Player, ranked.Trophies));
    }
    return best;
}

std::vector<BoardEntry> BestGuilds(const ServerPlayer& viewer, ELeaderboardLocation location)
{
    using CoreObjects::Guild;
    constexpr std::size_t Page = 100;
    const Guild* const own = GuildOf(viewer);
    std::vector<BoardEntry> best;
    for (std::size_t offset = 0;; offset += Page) {
        const std::vector<Guild*> guilds = viewer.Server.Records.Best<Guild>("Trophy", Page, offset);
        for (const Guild* const guild : guilds) {
            if (best.size() == BoardSize)
                return best;
            if (location == ELeaderboardLocation::Local && (!own || own->Location() != guild->Location()))
                continue;
            BoardEntry& entry = best.emplace_back(BoardEntry{});
            FillGuild(entry, *guild);
            entry.trophy = guild->Trophy();
        }
        if (guilds.size() < Page)
            return best;
    }
}

// The PVP page shows the players around the viewer, the others show the best.
WLClient::NetLeaderboardGetAck ServeLeaderboardGet(ServerPlayer& player, const WLClient::NetLeaderboardGet& request)
{
    HouseAccounts::CreateIfMissing(player.Server);
    WLClient::KSLeaderboardInfo board{};
    board.RemainSecs = static_cast<int>(
        std::max<std::int64_t>(0, KSAccountDataCenter::GetCurrentSeasonRemainSecs(player.Server.UtcSeconds())));
    const bool isPrevious = request.type == ELeaderboardType::PersonalPrevious;
    const auto previous = BestOfLastSeason(player.Server, isPrevious ? BoardSize : PodiumPlaces);
    board.Previous.assign(previous.begin(), previous.end());
    if (isPrevious)
        return {std::move(board)};
    if (request.type == ELeaderboardType::Guild) {
        const auto guilds = BestGuilds(player, request.location);
        board.Current.assign(guilds.begin(), guilds.end());
        return {std::move(board)};
    }

    const auto players = PlayersOn(player, request.type, request.location);
    const auto ranking =
        RankPlayers(players, [](const ServerPlayer& other) { return std::optional(other.Account.Trophy()); });
    const auto own = std::ranges::find(ranking, &player, &Ranked::Player);
    board.Rank = own == ranking.end() ? 0 : own - ranking.begin() + 1;
    auto first = ranking.begin(), end = first + std::min(std::ssize(ranking), std::ptrdiff_t{BoardSize});
    if (request.type == ELeaderboardType::Group) {
        first = own - std::min(BoardNeighbours, own - ranking.begin());
        end = own + std::min(BoardNeighbours + 1, ranking.end() - own);
    }
    const auto yesterday = RanksOfYesterday(player.Server, players);
    for (; first != end; ++first) {
        BoardEntry entry = MakeBoardEntry(*first->Player, first->Trophies);
        entry.diffRank = yesterday.at(first->Player) - static_cast<int>(first - ranking.begin());
        board.Current.push_back(std::move(entry));
    }
    return {std::move(board)};
}
SERVE(ServeLeaderboardGet);

} // namespace
