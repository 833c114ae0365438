// Every reward arrives in a message of its own, be it from a chest, a mission or a purchase, before or after the answer
// to the request that earned it. Such a request sets the reward's reason before it is sent:
//
//   mOpenChestInfo() = {.OpenChestType = EOpenChestType::SupplyReceive};
//
// The reveal's listener gets both:
//
//   OnOpenChest().Add(*this, [](const SOpenChestResult& result, const OpenChestInfo& why) { ... });
#pragma once

#include "coreobjects/records/shop.h"
#include "engine/core/event.h"
#include "net/protocol/messages/chests.h"
#include "net/protocol/messages/mail.h"

namespace WLClient {

enum class EOpenChestType
{
    None = 0,
    MissionResolve = 1,
    MissionReceive = 2,
    SupplyReceive = 3,
    ShopBuyItem = 4,
    Tutorial = 5,
    LoginReward = 6,
    LoginReward_newbie = 7,
    unlockChest = 8,
    Achievement = 9,
    ShopBuyResource = 10,
    Redeem_code = 11
};

// The reason for a reward.
struct OpenChestInfo
{
    EOpenChestType OpenChestType = EOpenChestType::None;
    std::string ID = {}; // Such as "ChestConfig:7"; for a mail, just the number.
    CoreObjects::EShopType ShopType = CoreObjects::EShopType::All;  // For a purchase.
    EMailType MailType = EMailType::EMT_MAX;                        // For a mail.
    EChestUnlockMode unlock_mod = EChestUnlockMode::StartCountdown; // For a chest that the player opens.
};

// The rewards received.
struct SOpenChestResult
{
    std::int64_t ChestID = 0;
    std::int32_t Resource = 0;
    std::int32_t Stone = 0;
    std::int32_t AP = 0;
    std::vector<Reward> ChipInfo = {};     // Serials of ItemEntity.
    std::vector<Reward> MaterialInfo = {}; // Serials of ItemEntity.
    std::vector<Reward> CardInfo = {};     // Serials of CardEntity, the rarest card last.
};

// The reason of the next reward. Cleared before OnOpenChest() is raised: a listener that expects more of the same, as
// after a battle with several chests, sets it again.
OpenChestInfo& mOpenChestInfo();

// The last rewards received.
const SOpenChestResult& ChestResult();

Event<const SOpenChestResult&, const OpenChestInfo&>& OnOpenChest();

// Maps the table rows that the server names to the player's entities in a backpack. A missing one keeps its number and
// is logged.
std::vector<Reward> ConvertInfo(const CoreIDs& backpack, std::vector<Reward> rewards);

void Receive(NetOpenChestAck&& answer);

} // namespace WLClient
