// Read-only snapshots of other players, guilds and leagues. A view lives outside the store and is never updated; fields
// that the server didn't send read 0, false or empty. Account serials are negative; players see them without the sign.
#pragma once

#include "coreobjects/records/player/account.h"
#include "coreobjects/records/player/guilds.h"

#include <cstdint>
#include <string>

namespace CoreObjects {

// A player's profile.
class PlayerView : public CoreObject
{
    RECORD(PlayerView)
    FIELD(std::int64_t, PlayerID, "Account")
    FIELD(std::string, PlayerName)
    FIELD(int, PlayerLv)
    FIELD(int, Trophy)
    FIELD(CoreIDs, BelongGuild, "Guild") // valid only with a GuildName
    FIELD(std::string, GuildName)        // empty: no guild
    FIELD(std::string, GuildIcon)
    FIELD(std::string, GuildIconBackground)
    FIELD(EGuildIdentity, GuildIdentity)
    FIELD(int, GuildDonaciones)
    FIELD(int, GuildWeekDonaciones)
    FIELD(CoreIDs, BattleDeck)
    FIELD(int, CurrentFavoriteCard)
    FIELD(int, CollectCards)
    FIELD(int, CareerWins)
    FIELD(int, FullCrownWins)
    FIELD(std::string, RaceTrophy)
    FIELD(std::string, RaceWins)
    FIELD(int, HighestTrophy)
    FIELD(CoreIDs, CurrentSeason, "Season")
    FIELD(int, CurrentSeasonHighestTrophy)
    FIELD(int, CurrentSeasonRank)
    FIELD(int, PreviousSeasonHighestTrophy)
    FIELD(int, PreviousSeasonRank)
    FIELD(int, PreviousSeasonTrophy)
    FIELD(int, BestSeasonRank)
    FIELD(int, BestSeasonTrophy)
    FIELD(int, LeagueJoinCount)
    FIELD(int, LeagueRewardAmount)
};

// The opponent in a match.
class PVPPlayerView : public CoreObject
{
    RECORD(PVPPlayerView)
    FIELD(std::int64_t, PlayerID, "Account")
    FIELD(std::string, PlayerName)
    FIELD(int, PlayerLv)
    FIELD(int, Trophy)
    FIELD(EGender, Gender)
    FIELD(std::string, GuildName)
    FIELD(std::string, GuildIcon)
    FIELD(std::string, GuildIconBackground)
};

// One of the player's friends.
class FriendListView : public CoreObject
{
    RECORD(FriendListView)
    FIELD(std::int64_t, PlayerID, "Account")
    FIELD(std::string, PlayerName)
    FIELD(int, PlayerLv)
    FIELD(int, Trophy)
    FIELD(std::int64_t, GuildID, "Guild") // 0: no guild
    FIELD(std::string, GuildName)
    FIELD(std::string, GuildIcon)
    FIELD(std::string, GuildIconBackground)
    FIELD(EGuildIdentity, GuildIdentity)
    FIELD(int, LastLoginSecsBefore) // seconds since the last login
    FIELD(int, SocialMethod)
};

// A player whom the friends page recommends.
class RecommendView : public CoreObject
{
    RECORD(RecommendView)
    FIELD(std::int64_t, RecommendID)
    FIELD(int, Type) // which icons the entry has, from 0
    FIELD(std::int64_t, PlayerID, "Account")
    FIELD(std::string, PlayerName)
    FIELD(int, Trophy)
    FIELD(int, LastLoginSecsBefore)       // seconds since the last login
    FIELD(std::int64_t, GuildID, "Guild") // 0: no guild
    FIELD(std::string, GuildName)
    FIELD(std::string, GuildIcon)
    FIELD(std::string, GuildIconBackground)
};

// A guild in a list of guilds.
class GuildView : public CoreObject
{
    RECORD(GuildView)
    FIELD(std::int64_t, GuildID, "Guild")
    FIELD(std::string, Name)
    FIELD(std::string, Icon)
    FIELD(std::string, IconBackground)
    FIELD(int, Trophy)
    FIELD(int, MemCount)
    FIELD(int, MemLimit)
};

// A guild in full; fields of the same name mean what they mean in Guild.
class GuildDetailView : public CoreObject
{
    RECORD(GuildDetailView)
    FIELD(std::int64_t, GuildID, "Guild")
    FIELD(std::string, Name)
    FIELD(std::string, Description)
    FIELD(std::string, Icon)
    FIELD(std::string, IconBackground)
    FIELD(CoreIDs, Location, "GuildLocation")
    FIELD(int, Trophy)
    FIELD(EGuildAllowWay, AllowWay)
    FIELD(int, TrophyMin)
    FIELD(int, MemCount)
    FIELD(int, MemLimit)
    FIELD(int, WeekDonaciones) // cards donated in the guild this week
    FIELD(CoreIDs, ChestConfig, "GuildChest")
    FIELD(int, ChestLevel)
    FIELD(int, ChestCount)
    FIELD(int, ChestDueDate)
    FIELD(bool, ChestFinished)
    FIELD(std::string, ChestRecord)
};

// One member of a guild.
class GuildUserView : public CoreObject
{
    RECORD(GuildUserView)
    FIELD(std::int64_t, PlayerID, "Account")
    FIELD(std::string, PlayerName)
    FIELD(int, Trophy)
    FIELD(EGuildIdentity, GuildIdentity)
    FIELD(int, GuildWeekDonaciones) // cards donated this week
};

// The state of a guild's chest. No message carries it.
class GuildChestView : public CoreObject
{
    RECORD(GuildChestView)
    FIELD(CoreIDs, ConfigID, "GuildChest")
    FIELD(int, Level)
    FIELD(int, Count)
    FIELD(int, DueDate)
    FIELD(bool, HasReward)
};

// A player-created league.
class LeagueView : public CoreObject
{
    RECORD(LeagueView)
    FIELD(std::int64_t, LeagueID, "League")
    FIELD(std::string, Title)
    FIELD(std::string, Description)
    FIELD(int, Scale) // its size, from 0
    FIELD(bool, HasPassword)
    FIELD(std::string, Password) // never log it
    FIELD(int, RegistrationFee)
    FIELD(bool, HasBegan)
    FIELD(bool, HasFinished)
    FIELD(int, RemainingTime) // seconds until it begins or, once it has, until it ends
    FIELD(int, Duration)      // in seconds
    FIELD(int, ParticipantCnt)
    FIELD(std::string, GroupNames)      // JSON array of strings, one for each group
    FIELD(std::string, GroupPlayerCnts) // JSON array of numbers, likewise
    FIELD(std::string, GroupScores)     // JSON array of objects, each {"group's index": score}; without one it is 0
    FIELD(std::string, Top3Prizes)      // JSON array of numbers
    FIELD(int, TopGroupPrize)
    FIELD(int, TotalPrize)
    FIELD(int, SelfScore)
    FIELD(std::int64_t, HostAccountID, "Account")
    FIELD(std::string, HostAccountName)
    FIELD(std::int64_t, HostAccountGuildID, "Guild")
    FIELD(std::string, HostAccountGuildName)
    FIELD(std::string, HostAccountGuildIcon)
    FIELD(std::string, HostAccountGuildIconBg)
    FIELD(std::string, GameOnMatchID)
    FIELD(std::string, GameOnTournamentID)
};

// One player in a league's ranking.
class LeaguePlayerView : public CoreObject
{
    RECORD(LeaguePlayerView)
    FIELD(std::int64_t, LeagueID, "League")
    FIELD(std::int64_t, PlayerID, "Account")
    FIELD(std::string, PlayerName)
    FIELD(int, PlayerLv)
    FIELD(int, Rank) // from 1
    FIELD(int, Score)
    FIELD(int, Group) // from 0
    FIELD(std::int64_t, GuildID, "Guild")
    FIELD(std::string, GuildName)
    FIELD(std::string, GuildIcon) // empty: no guild
    FIELD(std::string, GuildIconBg)
};

} // namespace CoreObjects
