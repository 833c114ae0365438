// The board of the PVP page: the player among those with similar trophies, and the best of the last season.
#include "datacenters/account_queries.h"
#include "net/protocol/messages/leaderboards.h"
#include "server/matches/match_players.h"
#include "server/pvp/house_accounts.h"
#include "server/requests.h"

namespace {

using BoardEntry = WLClient::KSLeaderboardInfo::SLeaderboardInfo;

constexpr std::ptrdiff_t BoardNeighbours = 5; // Above the player, and as many below.
constexpr std::size_t PodiumPlaces = 3;

BoardEntry BoardEntryOf(const ServerPlayer& player, int trophies)
{
    BoardEntry entry{};
    entry.accID = player.ID();
    entry.name = player.Account.PlayerName();
    entry.level = player.Account.Level();
    entry.trophy = trophies;
    return entry;
}

// On a tie the older account comes first: serials count downwards.
void SortByTrophies(std::vector<BoardEntry>& entries)
{
    std::ranges::sort(entries, std::greater{}, [](const BoardEntry& e) { return std::pair(e.trophy, e.accID); });
}

// The answer has no result code: an unsupported board is returned empty.
WLClient::NetLeaderboardGetAck ServeLeaderboardGet(ServerPlayer& player, const WLClient::NetLeaderboardGet& request)
{
    if (request.type != WLClient::ELeaderboardType::Group)
        return {};
    HouseAccounts::CreateIfMissing(player.Server);

    std::vector<BoardEntry> current, previous;
    for (const auto& [id, other] : player.Server.Accounts.All()) {
        if (&other == &player || HasCompleteDeck(other))
            current.push_back(BoardEntryOf(other, other.Account.Trophy()));
        if (other.Account.PreviousSeasonTrophy() > 0)
            previous.push_back(BoardEntryOf(other, other.Account.PreviousSeasonTrophy()));
    }
    SortByTrophies(current);
    SortByTrophies(previous);
    previous.resize(std::min(previous.size(), PodiumPlaces));

    const auto own = std::ranges::find(current, player.ID(), &BoardEntry::accID);
    WLClient::KSLeaderboardInfo board{};
    board.RemainSecs = static_cast<int>(
        std::max<std::int64_t>(0, KSAccountDataCenter::GetCurrentSeasonRemainSecs(player.Server.UtcSeconds())));
    board.Previous.assign(previous.begin(), previous.end());
    board.Current.assign(own - std::min(BoardNeighbours, own - current.begin()),
                         own + std::min(BoardNeighbours + 1, current.end() - own));
    board.Rank = own - current.begin() + 1;
    return {std::move(board)};
}
SERVE(ServeLeaderboardGet);

} // namespace
