// The rules of the game, in one record that is read all over the program. Unless a field says otherwise, times are in
// seconds, distances on the map in metres, and a list such as "10,20,40" has a value for each rarity from COMMON on;
// read lists with NumberLists::Values() and ValueAt(), as they may be too short.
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

    // The program and its server.
    FIELD(int, ABVersion)                  // sent along so that players of different versions don't meet
    FIELD(std::string, DefaultCountryCode) // for players whose address is unknown
    FIELD(std::string, DefaultIPAddress)
    FIELD(std::string, DefaultCountryCodeBlock) // the same where the outside world can't be reached
    FIELD(std::string, DefaultIPAddressBlock)
    FIELD(std::string, DefaultIPAddressException) // sent until an address is found
    FIELD(bool, RedeemCodeEnable)                 // whether the settings take gift codes
    FIELD(std::string, NotifycationReturnN) // "3,7,14,30": days after the last login when the player is called back

    // Pages. "{0}" in an address of news is the language.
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
    FIELD(std::string, NewsURL) // empty: there are none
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
    FIELD(double, DevilGuardsDeployRadius) // around the own core, for cards of DEVIL_ARMY
    FIELD(double, TypeAdvantagePlus)       // so many times the damage against the right sort of unit
    FIELD(double, CriticalCoefficient)     // likewise with a critical hit
    FIELD(double, SpellsValue)             // how much scripted opponents like to play spells

    // How units walk. Lengths are those of the battlefield.
    FIELD(double, CommonTurnSpeed)
    FIELD(double, RebuildPathTime)   // how long a path is good for
    FIELD(double, CanntMoveDistance) // a step that misses its aim by so much is blocked…
    FIELD(int, MaxReachRangeTurn)    // …and after so many of them the unit stays where it is
    FIELD(double, CollisionUnitPush)
    FIELD(double, CollisionCenterPush)
    FIELD(double, CollisionBoundPush)

    // How brilliant a victory was: the weights of what counts.
    FIELD(double, BrilliantTimeCoeff)
    FIELD(double, BrilliantScoreDiffCoeff)
    FIELD(double, BrilliantHpDiffCoeff)
    FIELD(double, BrilliantLegendCardCoeff)
    FIELD(double, BrilliantRankCoeff)

    // Which matches players get. New ones are protected: up to MinTrophy trophies always, up to MaxTrophy unless they
    // have won more than MaxStreakWins times in a row.
    FIELD(int, ProtectMatchMinTrophy)
    FIELD(int, ProtectMatchMaxStreakWins)
    FIELD(int, ProtectMatchMaxTrophy)
    FIELD(std::string, NewbieAILevel)       // "1,10": the scripted opponents' levels up to MinTrophy…
    FIELD(std::string, ProtectMatchAILevel) // …and above
    FIELD(int, GuardianMatchMinSuspect)     // who is suspected so much of cheating gets the strongest
    FIELD(int, Enable2V2)                   // trophies from which there are matches of two against two

    // Cards. Under competition rules all of a rarity have the same level.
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
    FIELD(int, SpecialAbilityCostZodiac)        // of cards that stand in Limit
    FIELD(int, MinEvolutionID, "CardEvolution") // the player's first level

    // Chests.
    FIELD(int, MaxChestCount)            // slots
    FIELD(std::string, ChestTrophyLimit) // {"3": [400, 1]}: below 400 trophies a chest of type 3 is one of type 1
    FIELD(int, ChestSpeedUpDiamond)      // see DiamondsForTime()
    FIELD(int, ChestDailyFreeCountMax)   // free ones that can wait
    FIELD(int, ChestDailyCrownCountMax)  // victories that fill the daily one
    FIELD(int, ChestDailyCrownResetCost) // diamonds for another one, each time so many more
    FIELD(int, ChestNotificationLimit)   // those that take longer tell when they are unlocked
    FIELD(int, StreakWinChestStart, "ChestConfig") // for victories in a row in arena 0, followed by the other arenas'

    // Other rewards. The login rewards of newcomers come once, the others again and again.
    FIELD(int, BattleRewardValidTimesMax)            // victories a day that bring gold
    FIELD(int, LoginRewardNewbie, "LoginRewardItem") // the first day's
    FIELD(int, LoginRewardNewbieCount)
    FIELD(int, LoginRewardRepeat, "LoginRewardItem")
    FIELD(int, LoginRewardRepeatCount)

    // The shop. Lists of prices are for the first purchase; the second costs twice as much, and so on.
    FIELD(std::string, ShopCardCostBase)
    FIELD(std::string, ShopAlienResourceCostBase) // in gold
    FIELD(std::string, ShopAlienStoneCostBase)    // in diamonds
    FIELD(std::string, ShopMaterialCostBase)
    FIELD(std::string, ShopCardBuyMax) // lists of how many can be bought
    FIELD(std::string, ShopAlienBuyMax)
    FIELD(std::string, ShopMaterialBuyMax)
    FIELD(double, ShopStoneToResource1) // see DiamondsForGold()
    FIELD(double, ShopStoneToResource2)
    FIELD(double, ShopStoneToResource3)
    FIELD(int, ShopBannerNotification) // how long before its end an offer is announced

    // The avatar on the map. Speeds are in km/h.
    FIELD(double, AgentCircle)    // how far it reaches
    FIELD(double, AgentView)      // how many times as far it sees
    FIELD(double, AgentSupply)    // how far it collects supplies
    FIELD(double, SoftSpeedLimit) // above it the player is asked to be a passenger
    FIELD(double, HardSpeedLimit) // above it nothing is found

    // What is on the map.
    FIELD(double, CreateAlienInterval_Map) // from one alien to the next
    FIELD(double, CreateAlienInterval_Mission)
    FIELD(double, CreateAlienInterval_Lure)
    FIELD(int, SupplyRecover)
    FIELD(std::string, PlayableVisibility) // "13,true,true": most aliens shown; the rarest first; the nearest first
    FIELD(bool, EnableMixedZoom)
    FIELD(bool, PlayAlienSpawnSFX)
    FIELD(bool, VibrateOnAlienSpawn)

    // Capture mode.
    FIELD(double, ARCaptureAlienY)      // how far the alien stands below the point on the real floor
    FIELD(double, CaptureHPCoefficient) // percent of the alien's HP that each hit takes besides the weapon's damage
    FIELD(double, Crosshair)            // how much the crosshair moves

    // Action points.
    FIELD(bool, ActionPointRecoverSwitch)
    FIELD(int, ActionPointRecoverUnit) // seconds for each

    // Missions and what is locked at first.
    FIELD(int, CampaignLock) // aliens that open the campaign
    FIELD(int, BranchLock)   // stages of it that open the branches' missions
    FIELD(int, PvPLock)      // and matches against players
    FIELD(std::int64_t, MissionCampaignStartID, "Mission")
    FIELD(int, MissionPermanentLimit)    // battles at a permanent place
    FIELD(int, MissionBountyResetCost)   // diamonds, each time so many more
    FIELD(int, MissionAssignReplaceCost) // likewise; the first one costs nothing

    // Leagues. Lists have blanks in them, as "100 200": by the league's scale or, for times, what the host can choose.
    FIELD(int, EnableLeague) // highest trophies from which there are leagues
    FIELD(int, LeagueMaxTitleLength)
    FIELD(int, LeagueMaxDescLength)
    FIELD(int, LeagueMaxPasswordLength)
    FIELD(int, LeagueMaxGroupNameLength)
    FIELD(int, LeagueMaxParticipants) // shown of the own league
    FIELD(std::string, LeagueScaleNames, SerialsOf("String"))
    FIELD(std::string, LeagueRegistrationFeeList)
    FIELD(std::string, LeagueHostFeeList)
    FIELD(std::string, LeagueDurationList)
    FIELD(std::string, LeaguePreparingTimeList)
    FIELD(int, LeagueSubForbidPer)       // a group is full with so many percent of the participants…
    FIELD(int, LeagueSubForbidTolerance) // …and so many more…
    FIELD(int, LeagueSubForbidMin)       // …once the league has so many

    // Friends and records of matches.
    FIELD(int, FriendMax)
    FIELD(int, RecommendMax)
    FIELD(int, FriendDelDays)      // without a login, after which a recommended player can be removed
    FIELD(int, GameRecordKeepTime) // how long a match can be shared and watched again

    // Guilds.
    FIELD(int, GuildCreateCost)
    FIELD(int, GuildChestReciprocal)            // how long before a chest's start it is counted down
    FIELD(std::string, GuildDonateScore)        // list
    FIELD(std::string, GuildDonateBonus)        // list
    FIELD(std::string, GuildDonateRequestLimit) // list of weekdays from 0, Sunday, for asking; -1: every day
    FIELD(int, GuildDonateRequestRefresh)       // from one request to the next

    // Not used: the program.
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

    // Not used: players among themselves.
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
    FIELD(int, LeagueBonusDistance)
    FIELD(int, LeagueBonusMax)
    FIELD(int, LeagueBonusMin)
    FIELD(int, LeagueBonusPer)
    FIELD(int, LeagueMatchBroadcastInterval)
    FIELD(int, LeagueRecommendedCount)
    FIELD(int, LeagueRewardSignUpBonusMin)
    FIELD(double, LeagueRewardMinMult)
    FIELD(double, LeagueRewardRankPrizeNumCoef)
    FIELD(double, LeagueRewardSignUpBonusCoef)
    FIELD(double, LeagueRewardStoneRate)
    FIELD(double, LeagueRewardTopGroupPrizeCoef)
    FIELD(std::string, LeagueRewardPercent)
    FIELD(std::string, LeagueRewardSegment)
    FIELD(std::string, LeagueSubScoreSegment)
    FIELD(std::string, LeagueSubScoreWeight)

    // The store's pages by country and program.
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

    // The rules in force: the record that the settings name or, for 0 and for one that isn't there, the defaults.
    static GameConfig& InForce(std::int64_t serial, CoreObjectManager& store = CoreObjectManager::Current());

    // By KSGlobalEnum::CARD_RARITY: the highest level, and the level and the highest one under competition rules.
    int CardMaxLV(int rarity) const;
    int CompetitionRulesCardLV(int rarity) const;
    int CompetitionRulesMaxCardLV(int rarity) const;

    // What it costs to open a chest so many seconds early, and to pay with diamonds where gold is missing.
    int DiamondsForTime(int seconds) const;
    int DiamondsForGold(int gold) const;

    // The page where the program, as "com.example.game", is updated.
    std::string StorePage(std::string_view country, std::string_view program) const;
};

} // namespace CoreObjects
