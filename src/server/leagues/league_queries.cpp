// Finding leagues, and looking at one.
#include "base/strings.h"
#include "datacenters/game_config.h"
#include "datacenters/leagues.h"
#include "server/guilds/guild_members.h"
#include "server/leagues/league_password.h"
#include "server/leagues/league_standings.h"
#include "server/leagues/leagues.h"
#include "server/requests.h"

#include <nlohmann/json.hpp>

using CoreObjects::Guild;
using CoreObjects::League;

namespace {

using namespace WLClient;

constexpr std::size_t MaxLeaguesFound = 64, MaxLeaguesConsidered = 200;

bool IsFull(const League& league)
{
    return league.ParticipantCnt() >= KSGameConfigDataCenter::GConfig().LeagueMaxParticipants();
}

KSLeagueView MakeLeagueView(GameServer& server, const League& league)
{
    const bool hasBegun = Leagues::HasBegun(server, league);
    KSLeagueView view;
    view->LeagueID(league.SerialNumber());
    view->Title(league.Title());
    view->Description(league.Description());
    view->Scale(league.Scale());
    view->HasPassword(LeaguePassword::IsSet(server, league));
    view->RegistrationFee(league.RegistrationFee());
    view->HasBegan(hasBegun);
    view->HasFinished(Leagues::HasFinished(server, league));
    view->RemainingTime(std::max(0, (hasBegun ? Leagues::EndOf(league) : league.StartTime()) - server.UtcSeconds()));
    view->Duration(league.Duration());
    view->ParticipantCnt(league.ParticipantCnt());
    view->GroupNames(league.GroupNames());
    view->GroupPlayerCnts(league.GroupPlayerCnts());
    view->TotalPrize(league.TotalPrize());
    view->HostAccountID(league.HostAccountID());
    if (const ServerPlayer* const host = server.Accounts.Find(league.HostAccountID())) {
        view->HostAccountName(host->Account.PlayerName());
        if (const Guild* const guild = GuildOf(*host)) {
            view->HostAccountGuildID(guild->SerialNumber());
            view->HostAccountGuildName(guild->Name());
            view->HostAccountGuildIcon(guild->Icon());
            view->HostAccountGuildIconBg(guild->IconBackground());
        }
    }
    return view;
}

// With what takes all scores to know.
KSLeagueView MakeDetailedView(const ServerPlayer& player, const League& league)
{
    const LeagueStandings standings(player.Server, league);
    nlohmann::json scores = nlohmann::json::array();
    for (const int group : standings.BestGroups())
        scores.push_back({{std::to_string(group), standings.GroupScore(group)}});
    KSLeagueView view = MakeLeagueView(player.Server, league);
    view->GroupScores(scores.dump());
    view->Top3Prizes(standings.Prizes().Top3());
    view->TopGroupPrize(standings.Prizes().GroupPrize);
    view->SelfScore(standings.Of(player).Score);
    return view;
}

std::vector<League*> RecommendedTo(GameServer& server)
{
    std::vector<League*> leagues = Leagues::Open(server, MaxLeaguesConsidered);
    std::erase_if(leagues, [](const League* league) { return IsFull(*league); });
    std::stable_partition(leagues.begin(), leagues.end(),
                          [&](const League* league) { return !LeaguePassword::IsSet(server, *league); });
    const auto count = static_cast<std::size_t>(KSGameConfigDataCenter::GConfig().LeagueRecommendedCount());
    leagues.resize(std::min(leagues.size(), count));
    return leagues;
}

NetLeagueQueryAck ServeLeagueQuery(ServerPlayer& player, const NetLeagueQuery& request)
{
    GameServer& server = player.Server;
    NetLeagueQueryAck answer{};
    if (request.leagueID != 0) {
        if (const League* const league = Leagues::Find(server, request.leagueID))
            answer.leagueViews.push_back(MakeDetailedView(player, *league));
        return answer;
    }
    Leagues::CatchUp(server);
    const std::string_view keyword = Strings::Trim(request.keyword);
    if (keyword.empty()) {
        for (const League* const league : RecommendedTo(server))
            answer.leagueViews.push_back(MakeLeagueView(server, *league));
    } else {
        for (const std::int64_t id : server.Names.Search("league", keyword, MaxLeaguesFound))
            if (const League* const league = Leagues::Find(server, id))
                answer.leagueViews.push_back(MakeLeagueView(server, *league));
    }
    return answer;
}
SERVE(ServeLeagueQuery);

const League& LeagueOrRefuse(const ServerPlayer& player, std::int64_t id)
{
    const League* const league = Leagues::Find(player.Server, id);
    RefuseUnless(league, ErrorCode::ERROR_DATA_NOT_FOUND);
    return *league;
}

NetLeaguePlayerQueryAck ServeLeaguePlayerQuery(ServerPlayer& player, const NetLeaguePlayerQuery& request)
{
    const LeagueStandings standings(player.Server, LeagueOrRefuse(player, request.leagueID));
    const std::vector<LeaguePlayer>& players = standings.Players();
    const std::size_t end = std::min<std::size_t>(players.size(), std::size_t{request.offset} + request.count);
    NetLeaguePlayerQueryAck answer{};
    for (std::size_t place = request.offset; place < end; ++place) {
        const ServerPlayer& participant = *player.Server.Accounts.Find(players[place].Account);
        CoreObjects::LeaguePlayerView& view = *answer.leaguePlayerViews.emplace_back();
        view.LeagueID(request.leagueID);
        view.PlayerID(participant.ID());
        view.PlayerName(participant.Account.PlayerName());
        view.PlayerLv(participant.Account.Level());
        view.Rank(static_cast<int>(place) + 1);
        view.Score(players[place].Score);
        view.Group(players[place].Group);
        if (const Guild* const guild = GuildOf(participant)) {
            view.GuildID(guild->SerialNumber());
            view.GuildName(guild->Name());
            view.GuildIcon(guild->Icon());
            view.GuildIconBg(guild->IconBackground());
        }
    }
    return answer;
}
SERVE(ServeLeaguePlayerQuery);

NetLeagueQueryPrizeDetailAck ServeLeagueQueryPrizeDetail(ServerPlayer& player, const NetLeagueQueryPrizeDetail& request)
{
    const LeagueStandings standings(player.Server, LeagueOrRefuse(player, request.leagueID));
    const LeaguePrizes::Table& prizes = standings.Prizes();
    return {static_cast<std::int32_t>(standings.Players().size()), prizes.Pool, prizes.GroupPrize, prizes.Detail(),
            ErrorCode::SUCCEED};
}
SERVE(ServeLeagueQueryPrizeDetail);

} // namespace
