// The leaderboards: the best players and guilds, of the world or of the viewer's region, and the PVP page's board with
// the players around the viewer.
#include "base/dates.h"
#include "coreobjects/global_enum.h"
#include "coreobjects/records/cards.h"
#include "datacenters/account_queries.h"
#include "server/guilds/guild_members.h"
#include "server/guilds/house_guilds.h"
#include "server/hooks.h"
#include "server/matches/match_players.h"
#include "server/people/player_views.h"
#include "server/pvp/house_accounts.h"
#include "server/requests.h"

using CoreObjects::Account;
using WLClient::ELeaderboardLocation;
using WLClient::ELeaderboardType;

namespace {

using BoardEntry = WLClient::KSLeaderboardInfo::SLeaderboardInfo;

constexpr std::size_t BoardSize = 100, PodiumPlaces = 3;
constexpr std::size_t BoardNeighbours = 5; // Above the player, and as many below.

// The trophies of a player or a guild when the day began. By the day and the record.
struct DayStart
{
    static constexpr std::string_view Kind = "day start";
    std::int64_t Record;
    std::int32_t Trophies;
};

std::int64_t Today(const GameServer& server) { return server.UtcSeconds() / Dates::SecondsPerDay; }

template <class Record> void NoteDayStart(GameServer& server, const Record& record)
{
    const StateKey key{Today(server), record.SerialNumber()};
    if (!server.State.Find<DayStart>(key))
        server.State.Put(key, DayStart{record.SerialNumber(), record.Trophy()});
}

void NotePlayer(ServerPlayer& player) { NoteDayStart(player.Server, player.Account); }
ON_NEW_DAY(NotePlayer);

struct GuildsNoted
{
    explicit GuildsNoted(GameServer&) {}
    std::int64_t Day = 0;
};

void NoteGuilds(GameServer& server)
{
    const std::int64_t today = Today(server);
    if (std::exchange(server.Service<GuildsNoted>().Day, today) == today)
        return;
    server.State.EraseBelow<DayStart>({}, today);
    for (const CoreObjects::Guild* const guild : server.Records.Best<CoreObjects::Guild>("Trophy", 2 * BoardSize))
        NoteDayStart(server, *guild);
}
ON_SERVER_STEP(NoteGuilds);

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

// Calls `visit` for the records with the highest numbers first, until it returns false.
template <class Record, class Visit> void VisitBest(ServerRecords& records, std::string_view field, Visit visit)
{
    constexpr std::size_t Page = 100;
    for (std::size_t offset = 0;; offset += Page) {
        const std::vector<Record*> page = records.Best<Record>(field, Page, offset);
        if (!std::ranges::all_of(page, visit, [](const Record* record) -> const Record& { return *record; }) ||
            page.size() < Page)
            return;
    }
}

bool IsOfRace(ELeaderboardType type) { return type >= ELeaderboardType::Human && type <= ELeaderboardType::Illusion; }

bool IsRanked(const ServerPlayer& player, ELeaderboardType type)
{
    if (type == ELeaderboardType::PersonalPrevious)
        return player.Account.PreviousSeasonTrophy() > 0;
    return !IsOfRace(type) || RaceOf(player) == type;
}

// The best of the world or of a country, now or in the last season.
std::vector<const ServerPlayer*> SearchBest(GameServer& server, ELeaderboardType type, const std::string& country,
                                            std::size_t count)
{
    const bool isPrevious = type == ELeaderboardType::PersonalPrevious;
    std::vector<const ServerPlayer*> best;
    VisitBest<Account>(server.Records, isPrevious ? "PreviousSeasonTrophy" : "Trophy", [&](const Account& account) {
        const ServerPlayer& player = *server.Accounts.Find(account.SerialNumber());
        const bool isRanked = IsRanked(player, type);
        if (isRanked && (country.empty() || account.Location() == country))
            best.push_back(&player);
        return best.size() < count && (isRanked || !isPrevious); // The rest were in no season.
    });
    return best;
}

// Where few match, the search visits every account. So the boards of a race or a country are kept for a while.
struct SearchedBoards
{
    explicit SearchedBoards(GameServer&) {}

    struct Board
    {
        double Expires = 0;
        std::vector<std::int64_t> Players; // Ids, as some may be house accounts that have just been created.
    };
    std::map<std::pair<ELeaderboardType, std::string>, Board> Boards; // By type and country.
};

std::vector<const ServerPlayer*> BestPlayers(const ServerPlayer& viewer, ELeaderboardType type,
                                             ELeaderboardLocation location, std::size_t count)
{
    constexpr double SecondsKept = 10;
    const bool isLocal = location != ELeaderboardLocation::Global;
    const std::string country = isLocal ? viewer.Account.Location() : "";
    if (isLocal && country.empty())
        return IsRanked(viewer, type) ? std::vector{&viewer} : std::vector<const ServerPlayer*>{};
    if (!isLocal && !IsOfRace(type))
        return SearchBest(viewer.Server, type, "", count);
    auto& boards = viewer.Server.Service<SearchedBoards>().Boards;
    const double now = viewer.Server.Now();
    std::erase_if(boards, [now](const auto& board) { return board.second.Expires <= now; });
    const auto [board, isNew] = boards.try_emplace({type, country});
    if (isNew) {
        board->second.Expires = now + SecondsKept;
        for (const ServerPlayer* const player : SearchBest(viewer.Server, type, country, count))
            board->second.Players.push_back(player->ID());
    }
    std::vector<const ServerPlayer*> best;
    for (const std::int64_t id : board->second.Players)
        if (const ServerPlayer* const player = viewer.Server.Accounts.Find(id))
            best.push_back(player);
    return best;
}

// The viewer among those with similar trophies who can be fought.
std::vector<const ServerPlayer*> PlayersAround(const ServerPlayer& viewer)
{
    constexpr std::size_t Searched = 3 * BoardNeighbours; // In each direction.
    ServerRecords& records = viewer.Server.Records;
    const std::size_t place = records.PlaceOf(viewer.Account, "Trophy"), first = place - std::min(place, Searched);
    std::vector<const ServerPlayer*> players;
    for (const Account* const account : records.Best<Account>("Trophy", place - first + 1 + Searched, first)) {
        const ServerPlayer& player = *viewer.Server.Accounts.Find(account->SerialNumber());
        if (&player == &viewer || HasCompleteDeck(player))
            players.push_back(&player);
    }
    const auto own = std::ranges::find(players, &viewer);
    constexpr std::ptrdiff_t Shown = BoardNeighbours;
    return {own - std::min(Shown, own - players.begin()), own + std::min(Shown + 1, players.end() - own)};
}

// How many places each has climbed among these since the day began.
template <class Record>
std::vector<int> ChangesOfToday(const GameServer& server, const std::vector<const Record*>& best)
{
    struct Standing
    {
        int Trophies;
        std::int64_t Serial; // On a tie the older one comes first: serials count downwards.
        int PlaceNow;
        auto operator<=>(const Standing&) const = default;
    };
    std::vector<Standing> yesterday;
    for (const Record* const record : best) {
        const auto start = server.State.Find<DayStart>({Today(server), record->SerialNumber()});
        yesterday.push_back(
            {start ? start->Trophies : record->Trophy(), record->SerialNumber(), static_cast<int>(yesterday.size())});
    }
    std::ranges::sort(yesterday, std::greater{});
    std::vector<int> changes(best.size());
    for (int place = 0; place < std::ssize(yesterday); ++place)
        changes[yesterday[place].PlaceNow] = place - yesterday[place].PlaceNow;
    return changes;
}

std::vector<BoardEntry> BestGuilds(const ServerPlayer& viewer, ELeaderboardLocation location)
{
    using CoreObjects::Guild;
    const Guild* const own = GuildOf(viewer);
    std::vector<const Guild*> best;
    VisitBest<Guild>(viewer.Server.Records, "Trophy", [&](const Guild& guild) {
        if (location == ELeaderboardLocation::Global || (own && own->Location() == guild.Location()))
            best.push_back(&guild);
        return best.size() < 2 * BoardSize;
    });
    const std::vector<int> changes = ChangesOfToday(viewer.Server, best);
    std::vector<BoardEntry> entries(std::min(best.size(), BoardSize));
    for (std::size_t i = 0; i < entries.size(); ++i) {
        FillGuild(entries[i], *best[i]);
        entries[i].trophy = best[i]->Trophy();
        entries[i].diffRank = changes[i];
    }
    return entries;
}

// The PVP page shows the players around the viewer, the others show the best.
WLClient::NetLeaderboardGetAck ServeLeaderboardGet(ServerPlayer& player, const WLClient::NetLeaderboardGet& request)
{
    using enum ELeaderboardType;
    constexpr std::array Others{Personal, Guild, PersonalPrevious, Group};
    if (!IsOfRace(request.type) && std::ranges::count(Others, request.type) == 0)
        return {};
    HouseAccounts::CatchUp(player.Server);
    WLClient::KSLeaderboardInfo board{};
    board.RemainSecs = static_cast<int>(
        std::max<std::int64_t>(0, KSAccountDataCenter::GetCurrentSeasonRemainSecs(player.Server.UtcSeconds())));
    const bool isPrevious = request.type == PersonalPrevious;
    for (const ServerPlayer* const best :
         BestPlayers(player, PersonalPrevious, isPrevious ? request.location : ELeaderboardLocation::Global,
                     isPrevious ? BoardSize : PodiumPlaces))
        board.Previous.push_back(MakeBoardEntry(*best, best->Account.PreviousSeasonTrophy()));
    if (isPrevious)
        return {std::move(board)};
    if (request.type == Guild) {
        HouseGuilds::CreateIfMissing(player.Server);
        const auto guilds = BestGuilds(player, request.location);
        board.Current.assign(guilds.begin(), guilds.end());
        return {std::move(board)};
    }

    // Those who have fallen off the board today count for the changes, too.
    const auto players = request.type == Group ? PlayersAround(player)
                                               : BestPlayers(player, request.type, request.location, 2 * BoardSize);
    std::vector<const Account*> accounts;
    accounts.reserve(players.size());
    for (const ServerPlayer* const ranked : players)
        accounts.push_back(&ranked->Account);
    const std::vector<int> changes = ChangesOfToday(player.Server, accounts);
    for (std::size_t i = 0; i < std::min(players.size(), BoardSize); ++i) {
        BoardEntry entry = MakeBoardEntry(*players[i], players[i]->Account.Trophy());
        entry.diffRank = changes[i];
        board.Current.push_back(std::move(entry));
    }
    const auto own = std::ranges::find(players, &player);
    if (request.type == Group || (request.type == Personal && request.location == ELeaderboardLocation::Global))
        board.Rank = static_cast<std::int64_t>(player.Server.Records.PlaceOf(player.Account, "Trophy")) + 1;
    else
        board.Rank = own == players.end() ? 0 : own - players.begin() + 1; // 0: far from the best.
    return {std::move(board)};
}
SERVE(ServeLeaderboardGet);

} // namespace
