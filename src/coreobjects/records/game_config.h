// The game's tuning values, in one global record. Unless a field says otherwise, times are in seconds, map distances in
// metres, and a list such as "10,20,40" has one value per rarity from COMMON up. Read lists with NumberLists::Values()
// and ValueAt(), as they may be too short.
#pragma once

#include "coreobjects/core_object_manager.h"
#include "coreobjects/record_class.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace CoreObjects {

class GameConfig : public CoreObject
{
    RECORD(GameConfig)

    // Client and server.
    FIELD(int, ABVersion)                  // sent to the server so that different versions aren't matched
    FIELD(std::string, DefaultCountryCode) // for players whose IP address is unknown
    FIELD(std::string, DefaultIPAddress)
    FIELD(std::string, DefaultCountryCodeBlock) // the same when the internet can't be reached
    FIELD(std::string, DefaultIPAddressBlock)
    FIELD(std::string, DefaultIPAddressException) // sent until an IP address is found
    FIELD(bool, RedeemCodeEnable)                 // whether the settings accept gift codes
    FIELD(std::string, NotifycationReturnN)       // "3,7,14,30": days after the last login at which a reminder is sent

    // Web pages. "{0}" in a news URL is the language.
    FIELD(std::string, GooglePlayStorePageURL) // see StorePage()
    FIELD(std::string, GooglePrivacyPolicyURL)
    FIELD(std::string, GoogleOpenSourceLicenseURL)
    FIELD(std::string, GoogleMapsPlatformTermsOfServiceURL)
    FIELD(std::string, PrivacyURL)
    FIELD(std::string, TermsOfServiceURL)
    FIELD(std::string, AmericaMailTo) // for feedback and support: {0} the subject, {1} the text
    FIELD(std::string, FacebookFanPageURL)
    FIELD(std::string, TwitterFanPageURL)
    FIELD(std::string, JoinDiscordPageURL)
    FIELD(std::string, NewsURL) // a web page; empty: the table News
    FIELD(std::string, NewsVersionCheckURL)
    FIELD(std::string, NewsPopupURL)
    FIELD(int, NewsMax) // titles in the list of news

    // Battles. Fields with "2v2" are for four players.
    FIELD(double, TotalTime)
    FIELD(double, DoubleCrystalTime)
    FIELD(double, ExtraTime)
    FIELD(int, DefaultCrystal) // at the start
    FIELD(int, DefaultCrystal2v2)
    FIELD(int, CrystalLimit)
    FIELD(int, CrystalLimit2v2)
    FIELD(double, CrystalGenerateRate) // seconds for each crystal
    FIELD(double, CrystalGenerateRate2v2)
    FIELD(double, DevilGuardsDeployRadius) // radius around the player's core, for DEVIL_ARMY cards
    FIELD(double, TypeAdvantagePlus)       // damage multiplier with the type advantage
    FIELD(double, CriticalCoefficient)     // damage multiplier of a critical hit
    FIELD(double, SpellsValue)             // the AI's bias toward playing spells

    // Unit movement, in battlefield units.
    FIELD(double, CommonTurnSpeed)
    FIELD(double, RebuildPathTime)   // repath interval
    FIELD(double, CanntMoveDistance) // a step that misses its goal by this much counts as blocked…
    FIELD(int, MaxReachRangeTurn)    // …and after this many the unit gives up moving
    FIELD(double, CollisionUnitPush)
    FIELD(double, CollisionCenterPush)
    FIELD(double, CollisionBoundPush)

    // Weights of a victory's "brilliant" score.
    FIELD(double, BrilliantTimeCoeff)
    FIELD(double, BrilliantScoreDiffCoeff)
    FIELD(double, BrilliantHpDiffCoeff)
    FIELD(double, BrilliantLegendCardCoeff)
    FIELD(double, BrilliantRankCoeff)

    // Matchmaking. New players are protected: up to MinTrophy trophies always, up to MaxTrophy unless they have won
    // more than MaxStreakWins times in a row.
    FIELD(int, ProtectMatchMinTrophy)
    FIELD(int, ProtectMatchMaxStreakWins)
    FIELD(int, ProtectMatchMaxTrophy)
    FIELD(std::string, NewbieAILevel)       // "1,10": the AI levels up to MinTrophy…
    FIELD(std::string, ProtectMatchAILevel) // …and above
    FIELD(int, GuardianMatchMinSuspect)     // cheat suspicion from which a player gets the strongest AI
    FIELD(int, Enable2V2)                   // trophies that unlock 2v2

    // Cards. Under competition rules all cards of a rarity have the same level.
    FIELD(int, CommonCardMaxLV)
    FIELD(int, RareCardMaxLV)
    FIELD(int, EpicCardMaxLV)
    FIELD(int, LegendaryCardMaxLV)
    FIELD(int, CompetitionRulesCommonCardLV)
    FIELD(int, CompetitionRulesRareCardLV)
    FIELD(int, CompetitionRulesEpicCardLV)
    FIELD(int, CompetitionRulesLegendaryCardLV)
    FIELD(int, CompetitionRulesMaxCommonCardLV)
    FIELD(int, CompetitionRulesMaxRareCardLV)
    FIELD(int, CompetitionRulesMaxEpicCardLV)
    FIELD(int, CompetitionRulesMaxLegendaryCardLV)
    FIELD(std::string, SpecialAbilityCostBase)  // list, in gold
    FIELD(int, SpecialAbilityCostZodiac)        // for cards listed in Limit
    FIELD(int, MinEvolutionID, "CardEvolution") // the player's first level

    // Chests.
    FIELD(int, MaxChestCount)            // slots
    FIELD(std::string, ChestTrophyLimit) // {"3": [400, 1]}: below 400 trophies a chest of type 3 is one of type 1
    FIELD(int, ChestSpeedUpDiamond)      // see DiamondsForTime()
    FIELD(int, ChestDailyFreeCountMax)   // free chests that can accumulate
    FIELD(int, ChestDailyCrownCountMax)  // victories that fill the daily one
    FIELD(int, ChestDailyCrownResetCost) // diamonds for another one; the price rises by this each time
    FIELD(int, ChestNotificationLimit)   // chests that take longer notify when unlocked
    FIELD(int, StreakWinChestStart, "ChestConfig") // win streak chest of arena 0; the other arenas' follow it

    // Other rewards. The new-player login rewards run once, the others repeat.
    FIELD(int, BattleRewardValidTimesMax)            // victories per day that pay gold
    FIELD(int, LoginRewardNewbie, "LoginRewardItem") // the first day's
    FIELD(int, LoginRewardNewbieCount)
    FIELD(int, LoginRewardRepeat, "LoginRewardItem")
    FIELD(int, LoginRewardRepeatCount)

    // The shop. Lists of prices are for the first purchase; the second costs twice as much, and so on.
    FIELD(std::string, ShopCardCostBase)
    FIELD(std::string, ShopAlienResourceCostBase) // in gold
    FIELD(std::string, ShopAlienStoneCostBase)    // in diamonds
    FIELD(std::string, ShopMaterialCostBase)
    FIELD(std::string, ShopCardBuyMax) // lists of purchase limits
    FIELD(std::string, ShopAlienBuyMax)
    FIELD(std::string, ShopMaterialBuyMax)
    FIELD(double, ShopStoneToResource1) // see DiamondsForGold()
    FIELD(double, ShopStoneToResource2)
    FIELD(double, ShopStoneToResource3)
    FIELD(int, ShopBannerNotification) // how long before its end an offer is announced

    // The avatar on the map. Speeds are in km/h.
    FIELD(double, AgentCircle)    // interaction radius
    FIELD(double, AgentView)      // view radius, as a multiple of that
    FIELD(double, AgentSupply)    // supply pickup radius
    FIELD(double, SoftSpeedLimit) // above it the player must confirm being a passenger
    FIELD(double, HardSpeedLimit) // above it nothing is found

    // Map objects.
    FIELD(double, CreateAlienInterval_Map)     // delay between alien spawns
    FIELD(double, CreateAlienInterval_Mission) // how long a place's alien stays without another check
    FIELD(double, CreateAlienInterval_Lure)
    FIELD(int, SupplyRecover)
    FIELD(std::string, PlayableVisibility) // "13,true,true": max aliens shown; rarest first; nearest first
    FIELD(bool, EnableMixedZoom)
    FIELD(bool, PlayAlienSpawnSFX)
    FIELD(bool, VibrateOnAlienSpawn)

    // Capture mode.
    FIELD(double, ARCaptureAlienY)      // the alien's offset below the detected floor point
    FIELD(double, CaptureHPCoefficient) // percent of the alien's HP that each hit takes besides the weapon's damage
    FIELD(double, Crosshair)            // crosshair sway

    // Action points.
    FIELD(bool, ActionPointRecoverSwitch)
    FIELD(int, ActionPointRecoverUnit) // seconds for each

    // Missions and what is locked at first.
    FIELD(int, CampaignLock) // aliens needed to unlock the campaign
    FIELD(int, BranchLock)   // campaign stages needed to unlock branch missions
    FIELD(int, PvPLock)      // the same for PVP
    FIELD(std::int64_t, MissionCampaignStartID, "Mission")
    FIELD(int, MissionPermanentLimit)    // battles at a permanent place
    FIELD(int, MissionBountyResetCost)   // diamonds; the price rises by this each time
    FIELD(int, MissionAssignReplaceCost) // diamonds, rising the same way; the first is free

    // Leagues. Lists are space-separated, as "100 200": by league scale or, for times, the host's choices.
    FIELD(int, EnableLeague) // best trophy count that unlocks leagues
    FIELD(int, LeagueMaxTitleLength)
    FIELD(int, LeagueMaxDescLength)
    FIELD(int, LeagueMaxPasswordLength)
    FIELD(int, LeagueMaxGroupNameLength)
    FIELD(int, LeagueMaxParticipants) // shown for the player's own league
    FIELD(std::string, LeagueScaleNames, SerialsOf("String"))
    FIELD(std::string, LeagueRegistrationFeeList)
    FIELD(std::string, LeagueHostFeeList)
    FIELD(std::string, LeagueDurationList)
    FIELD(std::string, LeaguePreparingTimeList)
    FIELD(int, LeagueSubForbidPer)       // a group is full with this percentage of the participants…
    FIELD(int, LeagueSubForbidTolerance) // …plus this many…
    FIELD(int, LeagueSubForbidMin)       // …once the league has this many

    // Friends and match records.
    FIELD(int, FriendMax)
    FIELD(int, RecommendMax)
    FIELD(int, FriendDelDays)      // without a login, after which a recommended player can be removed
    FIELD(int, GameRecordKeepTime) // how long a match can be shared and replayed

    // Guilds.
    FIELD(int, GuildCreateCost)
    FIELD(int, GuildChestReciprocal)            // countdown length before a chest's start
    FIELD(std::string, GuildDonateScore)        // list
    FIELD(std::string, GuildDonateBonus)        // list
    FIELD(std::string, GuildDonateRequestLimit) // weekdays on which requests are allowed, 0 is Sunday; -1: every day
    FIELD(int, GuildDonateRequestRefresh)       // cooldown between requests

    // Not used: the client.
    FIELD(bool, AccountTransferEnable)
    FIELD(int, AccountTransferTTL)
    FIELD(bool, SocialBindingEnable)
    FIELD(bool, SocialBindingFacebookEnable)
    FIELD(bool, SocialBindingLineEnable)
    FIELD(int, DefaultCoin)
    FIELD(int, DefaultDiamond)
    FIELD(int, DefaultData)
    FIELD(std::string, FacebookChatBotURL)
    FIELD(std::string, LineChatBotURL)
    FIELD(std::string, GuideNewsURL)
    FIELD(std::string, AppStorePageURL)

    // Not used: battles.
    FIELD(int, LengthOfBattleArea)
    FIELD(int, WidthOfBattleArea)
    FIELD(int, PixelsOfLength)
    FIELD(int, PixelsOfWidth)
    FIELD(double, DeployAreaLowerLeftX)
    FIELD(double, DeployAreaLowerLeftY)
    FIELD(double, DeployAreaUpperRightX)
    FIELD(double, DeployAreaUpperRightY)
    FIELD(double, FirstAreaLowerLeftX)
    FIELD(double, FirstAreaLowerLeftY)
    FIELD(double, FirstAreaUpperRightX)
    FIELD(double, FirstAreaUpperRightY)
    FIELD(double, SecondAreaLowerLeftX)
    FIELD(double, SecondAreaLowerLeftY)
    FIELD(double, SecondAreaUpperRightX)
    FIELD(double, SecondAreaUpperRightY)
    FIELD(double, LeftAreaLowerLeftX)
    FIELD(double, LeftAreaLowerLeftY)
    FIELD(double, LeftAreaUpperRightX)
    FIELD(double, LeftAreaUpperRightY)
    FIELD(double, RightAreaLowerLeftX)
    FIELD(double, RightAreaLowerLeftY)
    FIELD(double, RightAreaUpperRightX)
    FIELD(double, RightAreaUpperRightY)
    FIELD(double, DoubleCrystalGenerateRate)
    FIELD(double, DoubleCrystalGenerateRate2v2)
    FIELD(double, RebirthPlaceX)
    FIELD(double, RebirthPlaceY)
    FIELD(double, RebirthTime)
    FIELD(double, DiffCoefficient)
    FIELD(double, ScoreCoefficient)
    FIELD(double, NegativePriority)
    FIELD(int, PickUpEnemyItem)
    FIELD(int, HitSpeedConvertCoefficient)
    FIELD(int, GuardianID)
    FIELD(double, BrilliantFilterMinScore)
    FIELD(int, BrilliantFilterSecs)
    FIELD(int, BrilliantFilterSecsFill)

    // Not used: matchmaking.
    FIELD(int, NormalGame)
    FIELD(int, NormalGame2v2)
    FIELD(int, FixedCardLevelGame)
    FIELD(int, FixedCardLevelGame2v2)
    FIELD(int, MaxCardLevelGame)
    FIELD(int, MaxCardLevelGame2v2)
    FIELD(int, ProtectedNormalGame)
    FIELD(int, LeagueGame)
    FIELD(int, NonMatchGame)
    FIELD(int, NormalScoreDiff)
    FIELD(int, Normal2v2ScoreDiff)
    FIELD(int, Normal2v2ScoreOffset)
    FIELD(int, NormalGameVeteranScore)
    FIELD(int, NormalLevel)
    FIELD(int, VeteranLevel)
    FIELD(int, FixedCardLevelScoreDiff)
    FIELD(int, FixedCardLevel2v2ScoreDiff)
    FIELD(int, FixedCardLevelGameVeteranScore)
    FIELD(int, MaxCardLevelScoreDiff)
    FIELD(int, MaxCardLevel2v2ScoreDiff)
    FIELD(int, MaxCardLevelGameVeteranScore)
    FIELD(int, LadderSeasonMatchTopN)
    FIELD(int, LadderSeasonScoreDiff)
    FIELD(int, ProtectMatchTutorialStep1Trophy)

    // Not used: cards, chests and the shop.
    FIELD(int, CommonCardReduce)
    FIELD(int, CommonCardWeight)
    FIELD(int, RareCardReduce)
    FIELD(int, RareCardWeight)
    FIELD(int, EpicCardReduce)
    FIELD(int, EpicCardWeight)
    FIELD(int, LegendaryCardReduce)
    FIELD(int, LegendaryCardWeight)
    FIELD(int, RandomCardSystem)
    FIELD(int, MaxEvolutionID)
    FIELD(int, ChestDailyCrownType)
    FIELD(int, ChestDailyFreeType)
    FIELD(int, ChestDefaultProb)
    FIELD(int, MaxCrownCount)
    FIELD(int, StreakMinTrophy)
    FIELD(int, StreakWinChestDailyMax)
    FIELD(int, StreakWinTTL)
    FIELD(double, StreakWinProb)
    FIELD(std::string, ShopArenaPackAvailableDaysMinMax)
    FIELD(std::string, ShopEpicChestAvailableDaysMinMax)
    FIELD(std::string, ShopLegendaryChestAvailableDaysMinMax)

    // Not used: missions.
    FIELD(std::string, MissionAssignInfo)
    FIELD(int, MissionAssignRefresh)
    FIELD(int, MissionAssignTutorialRefresh)
    FIELD(int, MissionAssignUpperLimit)
    FIELD(int, MissionBountyLimit)
    FIELD(int, MissionBountyRefresh)

    // Social features; only the server reads these. Those without a comment aren't used.
    FIELD(int, FriendDelMax)
    FIELD(int, MaxUserMailNum)
    FIELD(int, MaxRecommendedGuild)
    FIELD(int, GameRecordKeepCount)
    FIELD(int, GuildChatKeepCount)
    FIELD(int, GuildShareKeepCount)
    FIELD(int, GuildDonateRefresh)
    FIELD(int, GuildLiveDueDateSecs)
    FIELD(int, GuildSearchTrophyOffset)
    FIELD(int, GuildWeekDonacionesRefreshWDay)
    FIELD(int, LeaderboardGetPreN)
    FIELD(int, LeaderboardGetPostN)
    FIELD(int, LeaderboardKeepTopN)
    FIELD(int, LeagueBonusDistance) // points by which the opponent is ahead…
    FIELD(int, LeagueBonusMax)      // the most points for a victory, and the least
    FIELD(int, LeagueBonusMin)
    FIELD(int, LeagueBonusPer) // …that add these to the least
    FIELD(int, LeagueMatchBroadcastInterval)
    FIELD(int, LeagueRecommendedCount) // listed at once
    FIELD(int, LeagueRewardSignUpBonusMin)
    FIELD(double, LeagueRewardMinMult)          // of the fee: the least prize of a rank
    FIELD(double, LeagueRewardRankPrizeNumCoef) // the part of the players who get one
    FIELD(double, LeagueRewardSignUpBonusCoef)
    FIELD(double, LeagueRewardStoneRate)         // gold in the pool for each of the host's stones
    FIELD(double, LeagueRewardTopGroupPrizeCoef) // the best group's part of the pool
    FIELD(std::string, LeagueRewardPercent)      // "30 20": the weight of each rank…
    FIELD(std::string, LeagueRewardSegment)      // "1 3": …up to this one
    FIELD(std::string, LeagueSubScoreSegment)    // likewise for a group's score, by its best players
    FIELD(std::string, LeagueSubScoreWeight)     // in percent

    // Store pages by country and app id.
    FIELD(std::string, GooglePlayStorePageURL_BN_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_HK_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_ID_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_IL_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_JP_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_KH_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_KR_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_LA_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_MD_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_MO_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_MY_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_PH_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_RU_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_SG_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_TH_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_TN_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_TW_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL_VN_com_kestova_wardline)
    FIELD(std::string, GooglePlayStorePageURL__com_kestova_wardline)

    // Not used: the other store's.
    FIELD(std::string, AppStorePageURL_BN_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_HK_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_ID_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_IL_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_JP_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_KH_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_KR_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_LA_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_MD_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_MO_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_MY_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_PH_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_RU_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_SG_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_TH_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_TN_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_TW_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL_VN_com_kestova_wardlines)
    FIELD(std::string, AppStorePageURL__com_kestova_wardlines)

    // The active config: the record with this serial, or the defaults for 0 or a missing record.
    static GameConfig& InForce(std::int64_t serial, CoreObjectManager& store = CoreObjectManager::Current());

    // By KSGlobalEnum::CARD_RARITY: the max level, and the level and max level under competition rules.
    int CardMaxLV(int rarity) const;
    int CompetitionRulesCardLV(int rarity) const;
    int CompetitionRulesMaxCardLV(int rarity) const;

    // Diamond cost of skipping seconds of a chest's timer, and of making up missing gold.
    int DiamondsForTime(int seconds) const;
    int DiamondsForGold(int gold) const;

    // The store page for updating the game: the country's, if there is one.
    static constexpr std::string_view AppID = "com.kestova.wardline"; // The fields above carry it.
    std::string StorePage(std::string_view country) const;
};

} // namespace CoreObjects
