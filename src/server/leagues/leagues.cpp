#include "server/leagues/leagues.h"

#include "base/strings.h"
#include "coreobjects/number_lists.h"
#include "datacenters/league_prizes.h"
#include "datacenters/leagues.h"
#include "datacenters/plain_line.h"
#include "datacenters/word_filters.h"
#include "server/hooks.h"
#include "server/leagues/house_league.h"
#include "server/leagues/league_password.h"
#include "server/leagues/league_standings.h"
#include "server/requests.h"

using WLClient::ErrorCode;

namespace {

using CoreObjects::League;

// What only the server knows of a league.
struct LeagueFounding
{
    static constexpr std::string_view Kind = "league founding";
    std::int32_t Time = 0;
};

// Sorted by the end.
struct OpenLeague
{
    static constexpr std::string_view Kind = "open league";
    std::int64_t League = 0;
};
StateKey OpenKey(const League& league) { return {Leagues::EndOf(league), league.SerialNumber()}; }

// An index into one of the host's lists of choices.
int ChosenFrom(const std::vector<int>& choices, std::uint32_t index)
{
    RefuseUnless(index < choices.size(), ErrorCode::ERROR_INVALID_PARAMS);
    return choices[index];
}

void RefuseForbiddenWords(const std::string& text)
{
    RefuseUnless(!KSFilterWordDataCenter::IsMatch(text), ErrorCode::ERROR_AVATARNAME_NOTINRULE);
}

void SetTitle(GameServer& server, League& league, const std::string& text)
{
    const std::string title(Strings::Trim(text));
    RefuseUnless(LeagueRules::IsTitle(title), ErrorCode::ERROR_INVALID_PARAMS);
    RefuseForbiddenWords(title);
    if (const auto owner = server.Names.Find("league", title)) {
        const League* const other = Leagues::Find(server, *owner);
        if (!other || Leagues::HasFinished(server, *other)) // A damaged record has kept it.
            server.Names.Free("league", title);
    }
    RefuseUnless(server.Names.Claim("league", title, league.SerialNumber()), ErrorCode::ERROR_AVATARNAME_REPEAT);
    league.Title(title);
}

void SetDescription(League& league, const std::string& text)
{
    RefuseUnless(LeagueRules::IsDescription(text), ErrorCode::ERROR_INVALID_PARAMS);
    RefuseForbiddenWords(text);
    league.Description(WithFewLines(text));
}

void SetGroupNames(League& league, const std::vector<std::string>& names)
{
    RefuseUnless(LeagueRules::AreGroupNames(names), ErrorCode::ERROR_INVALID_PARAMS);
    for (const std::string& name : names)
        RefuseForbiddenWords(name);
    league.GroupNames(LeagueRules::ToJson(names));
}

// Counts from the founding, so that a host can't keep the others waiting for ever.
int StartAfter(GameServer& server, const League& league, std::uint32_t preparingTime)
{
    const std::vector<int> choices = LeagueRules::PreparingTimes();
    RefuseUnless(std::ranges::count(choices, std::int64_t{preparingTime}) > 0, ErrorCode::ERROR_INVALID_PARAMS);
    const int founded = server.State.Find<LeagueFounding>(league.SerialNumber()).value_or(LeagueFounding{}).Time;
    return std::max(founded + static_cast<int>(preparingTime), server.UtcSeconds());
}

void SetPassword(GameServer& server, const League& league, const std::string& password)
{
    RefuseUnless(LeagueRules::IsPassword(password), ErrorCode::ERROR_INVALID_PARAMS);
    LeaguePassword::Set(server, league, password);
}

// Others can take the title of a finished league, even while its prizes wait.
void Close(GameServer& server, const League& league)
{
    if (server.Names.Find("league", league.Title()) == league.SerialNumber())
        server.Names.Free("league", league.Title());
    server.State.Erase<OpenLeague>(OpenKey(league));
}

void SetLeague(ServerPlayer& player, const League& league, int group)
{
    player.Account.LeagueID(static_cast<int>(league.SerialNumber()));
    player.Account.LeagueSubGroup(group);
    player.Subscribe(league);
}
void ClearLeague(ServerPlayer& player)
{
    if (const League* const league = Leagues::Of(player))
        player.Unsubscribe(*league);
    player.Account.LeagueID(0);
    player.Account.LeagueSubGroup(-1);
}

void Delete(GameServer& server, const League& league)
{
    const std::int64_t id = league.SerialNumber();
    ServerPlayer* const host = server.Accounts.Find(league.HostAccountID());
    if (host && host->Account.LeagueID() == id) // He has joined none of its groups.
        ClearLeague(*host);
    Close(server, league);
    server.State.Erase<LeagueFounding>(id);
    server.State.Erase<LeaguePlayer>(id);
    LeaguePassword::Set(server, league, "");
    server.Records.Remove(league);
}

// The entries only repeat what the leagues say. One that names no league, or is sorted by another date, would never go.
void ListOpenLeagues(GameServer& server)
{
    server.State.Erase<OpenLeague>({});
    for (const std::int64_t id : server.Records.StoredSerials(League::Category))
        if (const League* const league = Leagues::Find(server, id)) // Finished ones are closed again.
            server.State.Put(OpenKey(*league), OpenLeague{id});
}
ON_SERVER_START(ListOpenLeagues);

void SubscribeToLeague(ServerPlayer& player)
{
    if (const League* const league = Leagues::Of(player))
        player.Subscribe(*league);
}
ON_LOGIN(SubscribeToLeague);

} // namespace

namespace Leagues {

League* Find(GameServer& server, std::int64_t id)
{
    League* const league = server.Records.getCoreObject<League>(League::Category, id);
    return league && league->isDynamic() ? league : nullptr;
}

League* Of(const ServerPlayer& player)
{
    return player.Account.LeagueID() < 0 ? Find(player.Server, player.Account.LeagueID()) : nullptr;
}

int EndOf(const League& league) { return league.StartTime() + league.Duration(); }
bool HasBegun(const GameServer& server, const League& league) { return server.UtcSeconds() >= league.StartTime(); }
bool HasFinished(const GameServer& server, const League& league) { return server.UtcSeconds() >= EndOf(league); }
bool IsRunning(const GameServer& server, const League& league)
{
    return HasBegun(server, league) && !HasFinished(server, league);
}

void CatchUp(GameServer& server)
{
    while (true) {
        const std::vector<OpenLeague> next = server.State.First<OpenLeague>({}, 1);
        const League* const league = next.empty() ? nullptr : Find(server, next[0].League);
        if (!league || !HasFinished(server, *league))
            break;
        Close(server, *league);
        if (!LeagueStandings::IsAwaited(server, *league))
            Delete(server, *league);
    }
    HouseLeague::CreateIfNoneRuns(server);
}

void Schedule(GameServer& server, League& league, int start, int duration)
{
    server.State.Erase<OpenLeague>(OpenKey(league));
    league.StartTime(start);
    league.Duration(duration);
    server.State.Put(OpenKey(league), OpenLeague{league.SerialNumber()});
}

League& Create(const ServerPlayer& host, const WLClient::NetLeagueCreate& settings)
{
    GameServer& server = host.Server;
    League& league = server.Records.Make<League>();
    server.State.Put(league.SerialNumber(), LeagueFounding{server.UtcSeconds()});
    SetTitle(server, league, settings.title);
    SetDescription(league, settings.desc);
    SetGroupNames(league, LeagueRules::GroupNames(settings.groupNames));
    SetPassword(server, league, settings.password);
    league.HostFee(ChosenFrom(LeagueRules::HostFees(), settings.scaleType));
    league.RegistrationFee(ChosenFrom(LeagueRules::JoinFees(), settings.scaleType));
    league.Scale(static_cast<int>(settings.scaleType));
    league.TotalPrize(LeaguePrizes::HostFeeWorth(league.HostFee()));
    league.HostAccountID(static_cast<int>(host.ID()));
    Schedule(server, league, StartAfter(server, league, settings.startTime),
             ChosenFrom(LeagueRules::Durations(), settings.durationType));
    return league;
}

void Change(GameServer& server, League& league, const WLClient::NetLeagueEditInfo& changes)
{
    using enum WLClient::NetLeagueEditInfo::Changes;
    if (changes.flags & Description)
        SetDescription(league, changes.desc);
    if (changes.flags & GroupNames) {
        const std::vector<std::string> names = LeagueRules::GroupNames(changes.groupNames);
        RefuseUnless(names.size() == LeagueRules::GroupNames(league.GroupNames()).size(),
                     ErrorCode::ERROR_INVALID_PARAMS); // Players may have joined each of them.
        SetGroupNames(league, names);
    }
    if (changes.flags & PreparingTime)
        Schedule(server, league, StartAfter(server, league, changes.preparingSecs), league.Duration());
    if (changes.flags & Duration)
        Schedule(server, league, league.StartTime(), ChosenFrom(LeagueRules::Durations(), changes.durationType));
    if (changes.flags & Password)
        SetPassword(server, league, changes.password);
}

void Host(ServerPlayer& player, const League& league) { SetLeague(player, league, -1); }

void Join(ServerPlayer& player, League& league, int group)
{
    SetLeague(player, league, group);
    player.Account.LeagueJoinCount(player.Account.LeagueJoinCount() + 1);
    LeagueStandings::Enter(player, league, group);
}

void Leave(ServerPlayer& player)
{
    const League* const league = Of(player);
    ClearLeague(player);
    if (!league)
        return;
    LeagueStandings::Leave(player, *league);
    if (!LeagueStandings::IsAwaited(player.Server, *league))
        Delete(player.Server, *league);
}

std::vector<League*> Open(GameServer& server, std::size_t count)
{
    std::vector<League*> leagues;
    for (const OpenLeague& open : server.State.Last<OpenLeague>({}, count))
        leagues.push_back(Find(server, open.League));
    return leagues;
}

} // namespace Leagues
