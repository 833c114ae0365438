// Login rewards, the fortune wheel, seasons and achievements.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "net/protocol/error_code.h"
#include "net/protocol/messages/records_answer.h"
#include "net/protocol/messages/reward.h"
#include "net/protocol/net_event_id.h"

namespace WLClient {

enum class EFortuneWheelType
{
    Single = 0,
    Multiple = 1 // A series of spins at once.
};

// 0 for any other value.
constexpr int SpinsOf(EFortuneWheelType type)
{
    return type == EFortuneWheelType::Single ? 1 : type == EFortuneWheelType::Multiple ? 10 : 0;
}

// What one spin of the wheel has won. It needs no opening.
struct KSFortuneWheelResult
{
    std::int64_t ChestID;
    std::int32_t Resource;
    std::int32_t Stone;
    std::int32_t Bonus;
    std::vector<PackedReward<std::int32_t>> ChipInfo;     // Serials of Item.
    std::vector<PackedReward<std::int32_t>> MaterialInfo; // Serials of Item.
    std::vector<PackedReward<std::int32_t>> CardInfo;     // Serials of Card.
};

struct NetFortuneWheelExec
{
    static constexpr auto Op = WLNetEventID::EVTID_FORTUNEWHEEL_EXEC;
    using Answer = struct NetFortuneWheelExecAck;

    EFortuneWheelType type;
};
struct NetFortuneWheelExecAck
{
    static constexpr auto Op = WLNetEventID::EVTID_FORTUNEWHEEL_EXEC_ACK;

    ErrorCode errorCode;
    std::vector<KSFortuneWheelResult> results;
    MultiCoreObjectSync records;
};

struct NetGetLoginReward
{
    static constexpr auto Op = WLNetEventID::EVTID_LOGIN_REWARD;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_LOGIN_REWARD_ACK>;

    bool IsGetNewbieReward;
};
using NetGetLoginRewardAck = NetGetLoginReward::Answer;

// A gift code that the player has typed. Its reward comes by mail.
struct NetRedeemCode
{
    static constexpr auto Op = WLNetEventID::EVTID_ENTER_REDEEM_CODE;
    using Answer = struct NetRedeemCodeAck;

    std::string redeemCode;
};
struct NetRedeemCodeAck
{
    static constexpr auto Op = WLNetEventID::EVTID_ENTER_REDEEM_CODE_ACK;

    ErrorCode errorCode;
};

// Moves the account into the new season.
struct NetSeasonRenew
{
    static constexpr auto Op = WLNetEventID::EVTID_SEASON_RENEW;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_SEASON_RENEW_ACK>;
};
using NetSeasonRenewAck = NetSeasonRenew::Answer;

enum class ESeasonRewardType
{
    Fixed = 0,
    Choose = 1 // One of several.
};

struct NetSeasonReward
{
    static constexpr auto Op = WLNetEventID::EVTID_SEASON_REWARD;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_SEASON_REWARD_ACK>;

    ESeasonRewardType type;
    std::int32_t chooseIdx; // 0 for the fixed one.
};
using NetSeasonRewardAck = NetSeasonReward::Answer;

// Reports an action that only the client can see, such as opening a link.
struct NetFinishAchievement
{
    static constexpr auto Op = WLNetEventID::EVTID_FINISH_ACHIEVEMENT;
    using Answer = struct NetFinishAchievementAck;

    std::int64_t id; // An AchievementEntity serial.
};
struct NetFinishAchievementAck
{
    static constexpr auto Op = WLNetEventID::EVTID_FINISH_ACHIEVEMENT_ACK;

    ErrorCode errorCode;
    std::int64_t id;
    MultiCoreObjectSync records;
};

struct NetAchievementReceiveReward
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_ACHIEVEMENT_REWARD;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_GET_ACHIEVEMENT_REWARD_ACK>;

    std::int64_t achievementID;
};
using NetAchievementReceiveRewardAck = NetAchievementReceiveReward::Answer;

// Never sent.
struct NetUploadBrilliantScore
{
    static constexpr auto Op = WLNetEventID::EVTID_BRILLIANT_SCORE_UPLOAD;

    std::int64_t gameRecord;
    double score;
};

} // namespace WLClient
