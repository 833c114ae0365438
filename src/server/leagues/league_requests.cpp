// Making, changing and joining a league, and collecting its prizes.
#include "coreobjects/number_lists.h"
#include "datacenters/game_config.h"
#include "datacenters/leagues.h"
#include "server/economy/goods.h"
#include "server/leagues/league_password.h"
#include "server/leagues/league_standings.h"
#include "server/leagues/leagues.h"
#include "server/requests.h"

using CoreObjects::League;

namespace {

using namespace WLClient;

NetLeagueCreateAck ServeLeagueCreate(ServerPlayer& player, const NetLeagueCreate& request)
{
    RefuseUnless(!Leagues::Of(player), ErrorCode::ERROR_SERVICE_UNAVAILABLE);
    RefuseUnless(LeagueRules::AreOpenTo(player.Account), ErrorCode::ERROR_NOT_QUALIFIED);
    Leagues::CatchUp(player.Server);
    const League& league = Leagues::Create(player, request);
    Pay(player, {.Stones = league.HostFee()}, ErrorCode::ERROR_SHORT_OF_RESOURCE);
    Leagues::Host(player, league);
    return {};
}
SERVE(ServeLeagueCreate);

NetLeagueEditInfoAck ServeLeagueEditInfo(ServerPlayer& player, const NetLeagueEditInfo& request)
{
    League* const league = Leagues::Of(player);
    RefuseUnless(league && league->HostAccountID() == player.ID(), ErrorCode::ERROR_UNAUTHORIZED);
    RefuseUnless(!Leagues::HasBegun(player.Server, *league), ErrorCode::ERROR_OUT_OF_DATE);
    Leagues::Change(player.Server, *league, request);
    return {ErrorCode::SUCCEED};
}
SERVE(ServeLeagueEditInfo);

void RefuseWithoutRoom(const League& league, std::uint32_t group)
{
    const auto groups = static_cast<std::uint32_t>(LeagueRules::GroupNames(league.GroupNames()).size());
    RefuseUnless(group < groups, ErrorCode::ERROR_INVALID_PARAMS);
    const int players = NumberLists::ValueAt(LeagueRules::Counts(league.GroupPlayerCnts()), static_cast<int>(group));
    RefuseUnless(league.ParticipantCnt() < KSGameConfigDataCenter::GConfig().LeagueMaxParticipants() &&
                     !LeagueRules::IsGroupFull(static_cast<int>(group), static_cast<int>(groups),
                                               league.ParticipantCnt(), players),
                 ErrorCode::ERROR_GUILD_ARRIVE_MAX_MEMBER);
}

NetLeagueJoinAck ServeLeagueJoin(ServerPlayer& player, const NetLeagueJoin& request)
{
    GameServer& server = player.Server;
    League* const league = Leagues::Find(server, request.leagueID);
    RefuseUnless(league, ErrorCode::ERROR_DATA_NOT_FOUND);
    const bool isHost = league->HostAccountID() == player.ID() && Leagues::Of(player) == league;
    RefuseUnless(isHost ? player.Account.LeagueSubGroup() < 0 : !Leagues::Of(player),
                 ErrorCode::ERROR_SERVICE_UNAVAILABLE);
    RefuseUnless(isHost || LeagueRules::AreOpenTo(player.Account), ErrorCode::ERROR_NOT_QUALIFIED);
    RefuseUnless(!Leagues::HasFinished(server, *league), ErrorCode::ERROR_OUT_OF_DATE);
    RefuseWithoutRoom(*league, request.grpIdx);
    if (!isHost) {
        LeaguePassword::Check(player, *league, request.password);
        Pay(player, {.Gold = league->RegistrationFee()}, ErrorCode::ERROR_SHORT_OF_RESOURCE);
        league->TotalPrize(league->TotalPrize() + league->RegistrationFee());
    }
    Leagues::Join(player, *league, static_cast<int>(request.grpIdx));
    return {};
}
SERVE(ServeLeagueJoin);

NetLeagueGetRewardAck ServeLeagueGetReward(ServerPlayer& player, const NetLeagueGetReward& request)
{
    RefuseUnless(player.Account.LeagueID() < 0, ErrorCode::ERROR_UNAUTHORIZED);
    const League* const league = Leagues::Of(player);
    const bool isDecided = !league || (Leagues::HasFinished(player.Server, *league) &&
                                       !player.Server.Matches.IsLeaguePlaying(league->SerialNumber()));
    RefuseUnless(isDecided || !request.redeem, ErrorCode::ERROR_OUT_OF_DATE);
    if (!isDecided)
        return {-1, 0, 0, ErrorCode::SUCCEED, {}};
    const LeagueStandings::Result result =
        league ? LeagueStandings(player.Server, *league).Of(player) : LeagueStandings::Result{};
    if (request.redeem) {
        const int gold = result.Prize + result.GroupPrize;
        Grant(player, {.Gold = gold});
        player.Account.LeagueRewardAmount(player.Account.LeagueRewardAmount() + gold);
    }
    if (request.redeem || result.Rank < 0) // A host who has joined no group has nothing to collect.
        Leagues::Leave(player);
    return {result.Rank, result.Prize, result.GroupPrize, ErrorCode::SUCCEED, {}};
}
SERVE(ServeLeagueGetReward);

} // namespace
