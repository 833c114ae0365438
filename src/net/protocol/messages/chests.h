// Chests, and the reward message, which also delivers everything else that the player wins or buys.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "net/protocol/error_code.h"
#include "net/protocol/messages/records_answer.h"
#include "net/protocol/messages/reward.h"
#include "net/protocol/net_event_id.h"

namespace WLClient {

enum class EChestUnlockMode
{
    StartCountdown = 0,
    PayToOpen = 1,
    NormalOpen = 2, // The countdown is over.
    DailyFreeOpen = 3,
    DailyCrownOpen = 4
};

struct NetUnlockChest
{
    static constexpr auto Op = WLNetEventID::EVTID_UNLOCK_CHEST;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_UNLOCK_CHEST_ACK>;

    std::int64_t chestID; // A ChestEntity serial; 0 for the daily chests.
    EChestUnlockMode mode;
};
using NetUnlockChestAck = NetUnlockChest::Answer;

// Follows every request that earns the player something, before or after the request's own answer.
struct NetOpenChestAck
{
    static constexpr auto Op = WLNetEventID::EVTID_OPEN_CHEST_ACK;

    ErrorCode errorCode;
    std::int64_t chestID;
    std::int32_t resource;
    std::int32_t stone;
    std::int32_t bonus;
    std::int32_t AP;
    std::vector<PackedReward<std::int64_t>> chipInfo;     // Serials of Item.
    std::vector<PackedReward<std::int64_t>> materialInfo; // Serials of Item.
    std::vector<PackedReward<std::int64_t>> cardInfo;     // Serials of Card.
    std::vector<std::int32_t> unused;
    MultiCoreObjectSync records;
};

// A chest that the tutorial gives.
struct NetTutorialChest
{
    static constexpr auto Op = WLNetEventID::EVTID_TUTORIAL_CHEST;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_TUTORIAL_CHEST_ACK>;

    std::int64_t chestID; // A ChestConfig serial. The reward message carries the same one.
};
using NetTutorialChestAck = NetTutorialChest::Answer;

struct NetOpenStreakWinChest
{
    static constexpr auto Op = WLNetEventID::EVTID_OPEN_STREAKWIN_CHEST;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_OPEN_STREAKWIN_CHEST_ACK>;

    std::int64_t streakChest; // The account's StreakChest.
};
using NetOpenStreakWinChestAck = NetOpenStreakWinChest::Answer;

// Pays for another daily crown chest.
struct NetResetDailyCrownChest
{
    static constexpr auto Op = WLNetEventID::EVTID_RESET_DAILY_CROWN_CHEST;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_RESET_DAILY_CROWN_CHEST_ACK>;
};
using NetResetDailyCrownChestAck = NetResetDailyCrownChest::Answer;

// Asks for the state of all chests, which comes as records.
struct NetGetChestInfo
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_CHEST_INFO;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_GET_CHEST_INFO_ACK>;
};
using NetGetChestInfoAck = NetGetChestInfo::Answer;

} // namespace WLClient
