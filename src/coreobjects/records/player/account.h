// The signed-in player: its server-side state and inventory lists. Times are in epoch seconds. The serial is negative;
// players see it without the sign.
#pragma once

#include "coreobjects/records/player/guilds.h"

#include <string>

namespace CoreObjects {

enum class EAccountStatus
{
    Offline = 0,
    Online = 1,
    Busy = 2 // in a match
};

enum class EBodyType
{
    Tall = 0,
    Short = 1,
    Fat = 2,
    Thin = 3
};

enum class EClientVariant
{
    Global = 0,
    America = 1,
    Tolvani = 2
};

enum class EColor
{
    White = 0,
    Black = 1,
    Yellow = 2
};

enum class EGender
{
    Male = 0,
    Female = 1
};

// Which of the two kinds of tutorial progress a report to the server carries.
enum class ETutorialStepsType
{
    Both = 0,
    Steps = 1,
    SpecialSteps = 2
};

class Account : public CoreObject
{
    RECORD(Account)

    FIELD(std::string, PlayerName) // a new player's is made by the server
    FIELD(int, Level)
    FIELD(int, Exp)
    FIELD(EGender, Gender)
    FIELD(EBodyType, BodyType)
    FIELD(EColor, SkinColor)
    FIELD(int, CreateDate)
    FIELD(int, LastLoginDate)
    FIELD(EAccountStatus, Status)
    FIELD(int, UnfinishedGame)
    FIELD(std::string, SocialID) // the linked sign-in account; empty: none
    FIELD(std::string, TransferCode)
    FIELD(std::string, RateGame) // whether the player was asked to rate the game, JSON: {"key": text, "vaule": number}
    FIELD(std::string, Location)
    FIELD(int, Platform)

    // Currencies. Action points recover from the stored date on, up to the maximum.
    FIELD(int, Gold)
    FIELD(int, Diamond) // called stones
    FIELD(int, Tickets) // for the fortune wheel
    FIELD(int, ActionPoint)
    FIELD(int, ActionPointRefreshDate)
    FIELD(int, MaximumActionPoint)

    // Cards and decks.
    FIELD(CoreIDs, CardBackpack, "CardEntity")
    FIELD(CoreIDs, DeckList, "CardDeck")
    FIELD(int, Deck) // the one in use, an index into DeckList
    FIELD(int, DeckVersion)
    FIELD(CoreIDs, BattleDeck)
    FIELD(int, CurrentFavoriteCard)

    // Battles against other players.
    FIELD(int, Trophy)
    FIELD(int, HighestTrophy)
    FIELD(int, BattleCount)
    FIELD(int, BattleRewardValidTimes)        // victories rewarded with gold…
    FIELD(int, BattleRewardValidTimesRefresh) // …until this time, when the count resets
    FIELD(int, StreakWins)
    FIELD(int, ArenaStreakWins)
    FIELD(int, CareerWins)
    FIELD(int, FullCrownWins)
    FIELD(int, DefenseCount)
    FIELD(int, DefenseWins)
    FIELD(std::string, RaceTrophy)
    FIELD(std::string, RaceWins) // JSON array of numbers
    FIELD(int, Suspect)          // cheat suspicion, used to choose protected matches
    FIELD(CoreIDs, GameRecordList, "GameRecord")

    // Seasons.
    FIELD(CoreIDs, CurrentSeason, "Season") // empty: none is running
    FIELD(int, CurrentSeasonHighestTrophy)
    FIELD(int, PreviousSeasonTrophy) // at its end
    FIELD(int, PreviousSeasonHighestTrophy)
    FIELD(int, PreviousSeasonRank)
    FIELD(int, BestSeasonTrophy)
    FIELD(int, BestSeasonRank)
    FIELD(CoreIDs, SeasonReward)       // not empty: a reward is pending
    FIELD(CoreIDs, SeasonChooseReward) // not empty: a reward choice is pending

    // Chests.
    FIELD(CoreIDs, ChestList, "ChestEntity") // one entry for each slot; serial 0: an empty slot
    FIELD(int, ChestIndex, "ChestCycle")     // 0: the first row
    FIELD(CoreIDs, InvalidChestList, "ChestEntity")
    FIELD(int, ChestDailyCrownCount) // victories that count for the daily crown chest
    FIELD(int, ChestDailyCrownCountOverflow)
    FIELD(int, ChestDailyCrownRefreshDate) // when that count resets
    FIELD(int, ChestDailyCrownResetCount)  // times that the player has paid for another one
    FIELD(int, ChestDailyFreeStartDate)    // free chests accumulate from this time
    FIELD(int, StreakChest)                // not 0: a win streak chest is pending
    FIELD(int, StreakChestCount)
    FIELD(int, Streak2Expire) // when its countdown ends
    FIELD(int, StreakWinRefreshDate)

    // Items, lures and outfits.
    FIELD(CoreIDs, ItemBackpack, "ItemEntity")
    FIELD(CoreIDs, LureBackpack, "LureEntity")
    FIELD(CoreIDs, LureCurrent, "Lure") // the active one, until LureCurrentExpire
    FIELD(int, LureCurrentExpire)
    FIELD(CoreIDs, LureSpawns, "LureSpawnEntity") // what lures have attracted
    FIELD(int, CaptureSuccessCount)
    FIELD(CoreIDs, OutfitBackpack, "OutfitItem")
    FIELD(CoreIDs, OutfitSuits, "OutfitSuitEntity")
    FIELD(CoreIDs, CurrentOutfitSuit, "OutfitSuitEntity")

    // Missions and achievements.
    FIELD(CoreIDs, MissionAssignBackpack, "MissionEntity")
    FIELD(int, MissionAssignRefresh)
    FIELD(int, MissionAssignReplaceCount) // each replacement costs more than the last; the first is free
    FIELD(int, MissionAssignReplaceRefresh)
    FIELD(int, MissionBountyResetCount) // the same, but the first isn't free
    FIELD(int, MissionBountyResetRefresh)
    FIELD(CoreIDs, MissionCache) // those of MissionAssignBackpack that were finished before the current batch came
    FIELD(CoreIDs, MissionDailyBackpack, "MissionEntity")
    FIELD(int, MissionDailyRefresh)
    FIELD(CoreIDs, MissionEventBackpack, "EventEntity")
    FIELD(int, MissionPermanentResetCount)
    FIELD(int, MissionPermanentResetRefresh)
    FIELD(std::string, MissionPermanentResetTimes) // JSON, by mission serial: resets used
    FIELD(std::string, MissionRecord)              // JSON, by mission serial: array of numbers
    FIELD(CoreIDs, Achievements, "AchievementEntity")
    FIELD(std::string, AchievementRandom) // JSON, by serial of a RandomDaily achievement: [_, code, number]

    // Login rewards and the tutorial.
    FIELD(int, LoginRewardCount) // claimed in the repeating series
    FIELD(bool, LoginRewardReceived)
    FIELD(int, LoginRewardCount_newbie) // claimed in the new-player series
    FIELD(bool, LoginRewardReceived_newbie)
    FIELD(int, LoginRepeatRefreshDate)
    FIELD(int, Tutorial_Steps)         // progress; 500 or more: finished
    FIELD(int, Tutorial_SpecialSteps)  // bits; 0x400: the campaign is open
    FIELD(std::string, TutorialRecord) // numbers, as "3,12": stages to resume at and chests already given

    // The shop.
    FIELD(std::string, ShopTimesInfo) // JSON, by TimesIndex of a shop item: [_, purchases left, time, time]
    FIELD(std::string, ShopArenas)    // JSON, by string key: whether an arena's pack is bought
    FIELD(std::string, ShopArenaPack)
    FIELD(int, ShopArenaPackRefreshDate) // start of the offer's period
    FIELD(int, ShopArenaPackAvailableDays)
    FIELD(std::string, ShopChestOffer)
    FIELD(int, ShopChestOfferRefreshDate) // start of the offer's period
    FIELD(int, ShopEpicChestAvailableDays)
    FIELD(int, ShopLegendaryChestAvailableDays)
    FIELD(int, ShopFreeChestsIndex)      // which free chest is next
    FIELD(int, ShopFreeChestReadyTime)   // when it is ready
    FIELD(int, ShopFreeChestRefreshDate) // the same for the first one, index 0
    FIELD(std::string, ShopAliens)
    FIELD(int, ShopAliensRefreshDate)
    FIELD(std::string, ShopCards)
    FIELD(int, ShopCardsRefreshDate)
    FIELD(std::string, ShopMaterials)
    FIELD(int, ShopMaterialsRefreshDate)
    FIELD(int, ShopReturnNDays)

    // Guild, league and friends.
    FIELD(CoreIDs, BelongGuild, "Guild") // empty, or the empty id: none
    FIELD(EGuildIdentity, GuildIdentity)
    FIELD(int, GuildRefreshTime)
    FIELD(int, GuildDonateScore) // for cards donated, until GuildDonateRefresh
    FIELD(int, GuildDonateRefresh)
    FIELD(int, GuildDonateRequestRefresh)       // when it can request cards again
    FIELD(std::string, GuildDonateRequestLimit) // the same by rarity, as "0,1772366400,0" for common, rare and epic
    FIELD(int, GuildDonaciones)
    FIELD(int, GuildWeekDonaciones)
    FIELD(int, GuildWeekDonacionesRefresh)
    FIELD(int, LeagueID, "League") // negative while it is in a league
    FIELD(int, LeagueSubGroup, -1) // its group there, from 0; -1: none
    FIELD(int, LeagueJoinCount)
    FIELD(int, LeagueRewardAmount)
    FIELD(CoreIDs, Recommend)
    FIELD(int, FriendDelCount)
    FIELD(int, FriendDelRefresh)
    FIELD(int, LastSysMailSyncTime)
    FIELD(std::string, GameOnPlayerToken) // of an outside tournament service
    FIELD(std::string, GameOnSessionID)

    // The device, as reported at the last login.
    FIELD(std::string, BundleVersion)
    FIELD(EClientVariant, ClientVariant)
    FIELD(std::string, Language)
    FIELD(std::string, LastDevice)
    FIELD(std::string, LastIP)
    FIELD(std::string, LastOsVersion)
    FIELD(std::string, LastPlatform)
    FIELD(std::string, NotificationToken)
    FIELD(std::string, RCode)
    FIELD(int, TimeZone)

    CoreID DeckInUse() const { return DeckList()[static_cast<std::size_t>(Deck())]; } // Empty if Deck is out of range.
};

} // namespace CoreObjects
