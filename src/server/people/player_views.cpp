#include "server/people/player_views.h"

#include "server/game_server.h"
#include "server/guilds/card_donations.h"
#include "server/guilds/guild_members.h"
#include "server/pvp/house_accounts.h"

using CoreObjects::Account;
using CoreObjects::Guild;

namespace {

// The fields that these views have in common.
template <class View> void FillPerson(View& view, const ServerPlayer& player)
{
    view.PlayerID(player.ID());
    view.PlayerName(player.Account.PlayerName());
    view.Trophy(player.Account.Trophy());
    if (const Guild* const guild = GuildOf(player)) {
        view.GuildName(guild->Name());
        view.GuildIcon(guild->Icon());
        view.GuildIconBackground(guild->IconBackground());
        if constexpr (requires { view.GuildID(0); })
            view.GuildID(guild->SerialNumber());
    }
}

int SecondsSinceLogin(const ServerPlayer& player)
{
    return player.Client ? 0 : std::max(0, player.Server.UtcSeconds() - player.Account.LastLoginDate());
}

} // namespace

WLClient::KSPlayerView MakePlayerView(const ServerPlayer& player)
{
    const Account& account = player.Account;
    WLClient::KSPlayerView view;
    FillPerson(*view, player);
    view->PlayerLv(account.Level());
    view->HighestTrophy(account.HighestTrophy());
    view->CollectCards(static_cast<int>(account.CardBackpack().size()));
    view->CareerWins(account.CareerWins());
    view->FullCrownWins(account.FullCrownWins());
    view->BestSeasonTrophy(account.BestSeasonTrophy());
    view->BestSeasonRank(account.BestSeasonRank());
    view->PreviousSeasonTrophy(account.PreviousSeasonTrophy());
    view->PreviousSeasonRank(account.PreviousSeasonRank());
    view->LeagueJoinCount(account.LeagueJoinCount());
    view->LeagueRewardAmount(account.LeagueRewardAmount());
    if (HouseAccounts::Contains(player))
        view->setAttribute("IsComputer", true); // A column of the table PlayerView.
    if (GuildOf(player)) {
        view->BelongGuild(account.BelongGuild());
        view->GuildIdentity(account.GuildIdentity());
        view->GuildDonaciones(account.GuildDonaciones());
        view->GuildWeekDonaciones(CardDonations::OfThisWeek(player));
    }
    return view;
}

WLClient::KSFriendListView MakeFriendView(const ServerPlayer& player)
{
    WLClient::KSFriendListView view;
    FillPerson(*view, player);
    view->PlayerLv(player.Account.Level());
    view->GuildIdentity(player.Account.GuildIdentity());
    view->LastLoginSecsBefore(SecondsSinceLogin(player));
    return view;
}

WLClient::KSRecommendView MakeRecommendView(const ServerPlayer& player, RecommendKind kind)
{
    WLClient::KSRecommendView view;
    FillPerson(*view, player);
    view->RecommendID(player.ID());
    view->Type(static_cast<int>(kind));
    view->LastLoginSecsBefore(SecondsSinceLogin(player));
    return view;
}

WLClient::KSLeaderboardInfo::SLeaderboardInfo MakeBoardEntry(const ServerPlayer& player, int trophies)
{
    WLClient::KSLeaderboardInfo::SLeaderboardInfo entry{};
    entry.accID = player.ID();
    entry.name = player.Account.PlayerName();
    entry.level = player.Account.Level();
    entry.trophy = trophies;
    if (const Guild* const guild = GuildOf(player))
        FillGuild(entry, *guild);
    return entry;
}

void FillGuild(WLClient::KSLeaderboardInfo::SLeaderboardInfo& entry, const Guild& guild)
{
    entry.guildID = guild.SerialNumber();
    entry.guildName = guild.Name();
    entry.guildIcon = guild.Icon();
    entry.guildIconBack = guild.IconBackground();
    entry.guildMemCount = guild.MemberCount();
    entry.guildMemMax = guild.MaxMember();
}
