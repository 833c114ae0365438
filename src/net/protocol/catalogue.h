// Every message of the protocol. To add one, write its struct into a file under messages/ and its name in here.
#pragma once

#include "net/protocol/message.h"
#include "net/protocol/messages/account.h"
#include "net/protocol/messages/agents.h"
#include "net/protocol/messages/battle.h"
#include "net/protocol/messages/cards.h"
#include "net/protocol/messages/chests.h"
#include "net/protocol/messages/connection.h"
#include "net/protocol/messages/friends.h"
#include "net/protocol/messages/game_records.h"
#include "net/protocol/messages/guilds.h"
#include "net/protocol/messages/leaderboards.h"
#include "net/protocol/messages/leagues.h"
#include "net/protocol/messages/login.h"
#include "net/protocol/messages/mail.h"
#include "net/protocol/messages/map.h"
#include "net/protocol/messages/matches.h"
#include "net/protocol/messages/missions.h"
#include "net/protocol/messages/outfits.h"
#include "net/protocol/messages/pvp.h"
#include "net/protocol/messages/recommendations.h"
#include "net/protocol/messages/reports.h"
#include "net/protocol/messages/rewards.h"
#include "net/protocol/messages/shop.h"
#include "net/protocol/messages/tutorial.h"

namespace WLClient {

using ClientMessages = MessageList< //
    NetGuildCreate, NetGuildJoin, NetGuildDrop, NetGuildChangeRole, NetQueryRecommendGuilds, NetSearchGuild,
    NetQueryGuildInfo, NetAllowJoinGuild, NetGuildChangeAllowWay, NetGuildChangeFlag, NetGuildChangeDesc,
    NetGuildChangeTrophyMin, NetGuildChangeLocation, NetGuildChestReceive, NetGuildShare, NetGuildDonateReceive,
    NetGuildChat, NetGuildDonateRequest, NetGuildDonate, NetGuildMatchInvite, NetGuildMatchInviteCancel,
    NetGuildMatchInviteJoin,                                                                                  //
    NetQueryFriends, NetQueryFriendshipStatus, NetMailCount, NetMailList, NetMailReceive, NetGetPlayerDetail, //
    NetRecommendInfo, NetRecommendSet, NetRecommendReceive, NetRecommendsGet, NetRecommendDel, NetRecommendStatusQuery,
    NetLeaderboardGet, //
    NetLeagueCreate, NetLeagueQuery, NetLeaguePlayerQuery, NetLeagueJoin, NetLeagueGetReward, NetLeagueEditInfo,
    NetLeagueQueryPrizeDetail, //
    NetMatchRequest, NetCancelMatch, NetQueryUnfinishedGame, NetMatchInvite, NetMatchInviteCancel, NetMatchInvited,
    NetMatchInvitedCancel, NetMatchInviteNotify, NetMatchInviteWaitMatchedCancel,                             //
    NetMatchCheckIn, NetMatchStart, NetSendAction, NetMatchAudienceAction,                                    //
    NetGetGameRecordList, NetGetGameRecord, NetSyncGameRecords, NetPVPPreBattle, NetPVPRequest, NetPVPResult, //
    AIBotServiceAgent::NetAIBotCheckIn, MatchValidateServiceAgent::NetMatchValidatorRequestAck,
    MatchValidateServiceAgent::NetMatchValidatorResult, MatchValidateServiceAgent::NetMatchValidatorWaiting, //
    NetEnterMaps, NetGetCells, NetGetPlaces, NetGetRandomSeed, NetSupplyReceive, NetUseLure, NetMissionRefresh,
    NetMissionAccept, NetMissionResolve, NetMissionReceive, NetMissionReplace, NetMissionReset, NetPutOnOutfit,
    NetGetAllOutfits, NetChangeBodyInfo, NetExchangeCurrentSuit, NetSetTutorialSteps, NetSetRateGame, //
    NetApplyAccountTransfer, NetBindAccountTransferCode, NetBindSocialId, NetGetAccountStatus, NetSocialBind,
    NetSocialUnbind, NetRedisLog, NetAmazonGameOnSessionUpdate,                                             //
    NetUpdateDeck, NetChangePlayerName, NetCardEvolution, NetSynthesis, NetActivateSpecialAbility,          //
    NetUnlockChest, NetTutorialChest, NetOpenStreakWinChest, NetResetDailyCrownChest, NetGetChestInfo,      //
    NetGetShops, NetBuyShopItem, NetShopBuyResource, NetSale, NetShopGetPromotionSettings, NetGetLimitInfo, //
    NetFortuneWheelExec, NetGetLoginReward, NetRedeemCode, NetSeasonRenew, NetSeasonReward, NetFinishAchievement,
    NetAchievementReceiveReward, //
    NetLogin, NetGetRCode, NetMemberLogin, NetGetSocialInfo, NetCheckVersion, NetGetPlayerInfo, NetGetPlayerUpdateInfo,
    NetGetServerTimestamp, NetPing>;

using ServerMessages = MessageList< //
    NetGuildCreateAck, NetGuildJoinAck, NetGuildDropAck, NetGuildChangeRoleAck, NetQueryRecommendGuildsAck,
    NetSearchGuildAck, NetQueryGuildInfoAck, NetAllowJoinGuildAck, NetGuildChangeAllowWayAck, NetGuildChangeFlagAck,
    NetGuildChangeDescAck, NetGuildChangeTrophyMinAck, NetGuildChangeLocationAck, NetGuildChestReceiveAck,
    NetGuildShareAck, NetGuildDonateReceiveAck, NetGuildChatAck, NetInGameMsgAck, //
    NetQueryFriendsAck, NetQueryFriendshipStatusAck, NetMailCountAck, NetMailListAck, NetMailReceiveAck,
    NetGetPlayerDetailAck, //
    NetRecommendInfoAck, NetRecommendSetAck, NetRecommendReceiveAck, NetRecommendsGetAck, NetRecommendDelAck,
    NetRecommendStatusQueryAck, NetLeaderboardGetAck, //
    NetLeagueCreateAck, NetLeagueQueryAck, NetLeaguePlayerQueryAck, NetLeagueJoinAck, NetLeagueGetRewardAck,
    NetLeagueEditInfoAck, NetLeagueQueryPrizeDetailAck, //
    NetMatchedAck, NetQueryUnfinishedGameAck, NetMatchInviteAck, NetMatchInviteCancelAck, NetMatchInvitedAck,
    NetMatchInvitedCancelAck, NetMatchInviteNotifyAck, NetMatchInviteWaitMatchedCancelAck, //
    NetMatchCheckInAck, NetMatchStartAck, NetRecvAction, NetRecvMultiAction, NetMatchOverAck,
    NetMatchPlayerConnectionStateChanged, NetMatchRecvAudienceAction, NetMatchPropertyChanged,             //
    NetGetGameRecordListAck, NetSyncGameRecordsAck, NetPVPPreBattleAck, NetPVPRequestAck, NetPVPResultAck, //
    AIBotServiceAgent::NetAIBotCheckInAck, AIBotServiceAgent::NetAIBotMatchNow,
    MatchValidateServiceAgent::NetMatchValidatorRequest, //
    NetEnterMapsAck, NetGetCellsAck, NetGetPlacesAck, NetGetRandomSeedAck, NetSupplyReceiveAck, NetUseLureAck,
    NetMissionRefreshAck, NetMissionAcceptAck, NetMissionResolveAck, NetMissionReceiveAck, NetMissionReplaceAck,
    NetMissionResetAck, NetPutOnOutfitAck, NetGetAllOutfitsAck, NetChangeBodyInfoAck, NetExchangeCurrentSuitAck,
    NetSetTutorialStepsAck, NetSetRateGameAck,                                                                    //
    NetApplyAccountTransferAck, NetBindAccountTransferCodeAck, NetBindSocialIdAck, NetGetAccountStatusAck,        //
    NetUpdateDeckAck, NetChangePlayerNameAck, NetCardEvolutionAck, NetSynthesisAck, NetActivateSpecialAbilityAck, //
    NetUnlockChestAck, NetOpenChestAck, NetTutorialChestAck, NetOpenStreakWinChestAck, NetResetDailyCrownChestAck,
    NetGetChestInfoAck, //
    NetGetShopsAck, NetBuyShopItemAck, NetShopBuyResourceAck, NetSaleAck, NetShopGetPromotionSettingsAck,
    NetGetLimitInfoAck, //
    NetFortuneWheelExecAck, NetGetLoginRewardAck, NetRedeemCodeAck, NetSeasonRenewAck, NetSeasonRewardAck,
    NetFinishAchievementAck, NetAchievementReceiveRewardAck, //
    NetGetRCodeAck, NetMemberLoginAck, NetGetSocialInfoAck, NetCheckVersionAck, NetGetPlayerInfoAck,
    NetGetPlayerUpdateInfoAck, NetUniversalRequestAck, NetGetServerTimestampAck, NetUserKickAck, NetPong>;

} // namespace WLClient
