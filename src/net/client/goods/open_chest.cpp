#include "net/client/goods/open_chest.h"

#include "base/format.h"
#include "base/log.h"
#include "coreobjects/core_object_manager.h"
#include "coreobjects/records/cards.h"
#include "kit/event_bus.h"
#include "kit/guide_flags.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "net/client/goods/chest_flags.h"
#include "net/client/login.h"
#include "net/protocol/messages/rewards.h"

#include <unordered_map>

namespace WLClient {

namespace {

struct OpenChestState
{
    OpenChestInfo Info;
    SOpenChestResult Result;
    Event<const SOpenChestResult&, const OpenChestInfo&> OnOpenChest;
};

OpenChestState& GetOpenChestState() { return Session::Current().Get<OpenChestState>(); }

// The rarity of an owned card; the lowest for a missing one.
int Rarity(const Reward& reward)
{
    const auto* const owned = CoreObjects::CardEntity::Resolve(reward.ID);
    const auto* const card = owned ? CoreObjects::Card::Resolve(owned->Template()) : nullptr;
    return card ? card->Rarity() : 0;
}

SOpenChestResult ToResult(const NetOpenChestAck& answer)
{
    SOpenChestResult result{answer.chestID, answer.resource, answer.stone, answer.AP};
    const CoreObjects::Account* const account = Account();
    const CoreIDs items = account ? account->ItemBackpack() : CoreIDs();
    const CoreIDs cards = account ? account->CardBackpack() : CoreIDs();
    result.ChipInfo = ConvertInfo(items, {answer.chipInfo.begin(), answer.chipInfo.end()});
    result.MaterialInfo = ConvertInfo(items, {answer.materialInfo.begin(), answer.materialInfo.end()});
    result.CardInfo = ConvertInfo(cards, {answer.cardInfo.begin(), answer.cardInfo.end()});
    std::ranges::stable_sort(result.CardInfo, {}, Rarity);
    return result;
}

// Completes the request that earned the reward, without waiting for its own answer.
void FinishRequest(EOpenChestType type, ErrorCode code)
{
    switch (type) {
    case EOpenChestType::unlockChest:
        Finish<NetUnlockChest>({code, {}});
        break;
    case EOpenChestType::LoginReward:
    case EOpenChestType::LoginReward_newbie:
        Finish<NetGetLoginReward>({code, {}});
        break;
    default:
        break;
    }
}

} // namespace

OpenChestInfo& mOpenChestInfo() { return GetOpenChestState().Info; }

const SOpenChestResult& ChestResult() { return GetOpenChestState().Result; }

Event<const SOpenChestResult&, const OpenChestInfo&>& OnOpenChest() { return GetOpenChestState().OnOpenChest; }

std::vector<Reward> ConvertInfo(const CoreIDs& backpack, std::vector<Reward> rewards)
{
    std::unordered_map<std::int64_t, std::int64_t> owned; // Table rows mapped to the player's entities.
    for (const Reward& reward : rewards)
        owned.emplace(reward.ID, 0);
    if (owned.empty())
        return rewards;
    for (const CoreID& id : backpack) {
        const CoreObject* const thing = CoreObjectManager::Instance().getCoreObject(id);
        const auto found = thing ? owned.find(thing->getAttribute("Template").ToInt64()) : owned.end();
        if (found != owned.end() && found->second == 0)
            found->second = id.ID;
    }
    for (Reward& reward : rewards) {
        if (const std::int64_t serial = owned[reward.ID])
            reward.ID = serial;
        else
            Log::Error(Format("[KSChestConfigDataCenter::_ConvertInfo] failed to find info, id:{0}", reward.ID));
    }
    return rewards;
}

void Receive(NetOpenChestAck&& answer)
{
    using namespace KSGlobalDefine;
    if (KSGameData.GetData<int>(SAVEKEY_SKIP_CHEST_PERFORMANCE) != 0) {
        KSGameData.SetData(SAVEKEY_SKIP_CHEST_PERFORMANCE, 0); // The tutorial skips one reveal.
        return;
    }
    const OpenChestInfo why = std::exchange(mOpenChestInfo(), {});
    const bool succeeded = answer.errorCode == ErrorCode::SUCCEED;
    if (succeeded) {
        GetOpenChestState().Result = ToResult(answer);
        if (why.OpenChestType == EOpenChestType::ShopBuyItem)
            GuideFlags::Close(SAVEKEY_FIRST_BUY_WEAPON);
        if (const auto key = KSGameTools::TryGetSetKeyChest(answer.chestID)) {
            GuideFlags::Close(*key);
            KSGameTools::RemoveSetKeyChest(answer.chestID);
        }
    } else {
        Log::Error(Format("[CHECK ACK] {0}:{1}", answer.chestID, ToString(answer.errorCode)));
    }
    FinishRequest(why.OpenChestType, answer.errorCode);
    KSEventManager::SendEvent(EGameEvent::RECEIVE_CHEST);
    if (succeeded)
        OnOpenChest()(ChestResult(), why);
}

} // namespace WLClient
