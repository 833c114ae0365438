// The requests whose failure is shown to the player, and their error texts.
#pragma once

#include <string>

enum class ClientErrors
{
    Reconnect = 1000,
    GetRCode,
    MemberLogin,
    CheckVersion,
    Login,
    GetPlayerInfo,
    GetPlayerUpdateInfo,
    GetChestInfo,
    GetServerTimestamp,
    SeasonRenew,
    SetPlayerName,
    MatchResume,
    CardEvolution,
    UnlockChest,
    GetGameRecordList,
    GetLeaderboard,
    MatchStart,
    GetShops,
    ActivateSpecialAbility,
    WrongRecipe,
    Synthesize,
    LookupIP,
    BlockLookupIP,
    ApplyAccountTransfer,
    BindAccountTransferCode,
    Recommend,
    GetGuild,
    UpdateDeck,
    GetPlayerDetail,
    GetMail,
    MatchInviteNotify,
    StreakChest,
    GuildShare,
    FinishAchievement,
    MissionRefresh,
    MissionAccept,
    MissionResolve,
    MissionReceive,
    BindSocialId,
    GetRandomSeed,
    ChangeBodyInfo,
    PVPRequest,
    PVPResult,
    PromotionSettings
};

namespace KSGlobalString {

// "Login failed. Please try again later. (1002)", in the player's language. The number is the error code, for support.
std::string SVError(ClientErrors code);
std::string CNError(ClientErrors code); // Asks the player to log in again. Not used.

} // namespace KSGlobalString
