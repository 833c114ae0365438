/*
 * Turns network traffic into analytics calls. ReportRequestEvents subscribes one handler each to
 * requests being sent, answers received, chests opened and tutorial steps. The first two work as a
 * pair: before a request that can change currencies the account's resources are recorded, and when
 * a purchase succeeds the spending is derived from the change since then.
 */
#include "app/analytics/request_events.h"

#include "app/analytics/analytics.h"
#include "app/analytics/attribution.h"
#include "app/analytics/currency_flow.h"
#include "app/module_manager.h"
#include "coreobjects/records/player/player_entities.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "net/client/all_requests.h"
#include "net/client/traffic.h"

namespace {

// Runs before the request goes out, while the account still holds the old amounts. A new purchase
// request has to be added here as well as in ReportReceived, or ReportPurchase would compare with
// an outdated snapshot.
void ReportSending(std::int16_t op)
{
    using namespace WLClient;
    for (const std::int16_t changesCurrencies :
         {NetCardEvolution::Op, NetActivateSpecialAbility::Op, NetMailReceive::Op, NetGetLoginReward::Op,
          NetMissionReplace::Op, NetMissionReset::Op, NetBuyShopItem::Op, NetShopBuyResource::Op})
    {
        if (op == changesCurrencies)
            KSDeltaDNAHelper::RecordAccountResources();
    }
}

// Spending shows as a negative change and is logged as a positive amount: a Soft change of -300 is
// logged as 300. Soft is looked at first, and Hard only when Soft hasn't fallen, so one purchase
// logs at most one currency to KSAppsFlyer.
void ReportPurchase()
{
    using namespace KSDeltaDNAHelper;
    if (const Currencies changes = ChangesSinceSnapshot(); changes.Soft < 0)
        KSAppsFlyer::LogSoftCurrencyConsume(-changes.Soft);
    else if (changes.Hard < 0)
        KSAppsFlyer::LogHardCurrencyConsume(-changes.Hard);
    Log_consumablesFlowResources(GeteConsumableFlowSource(), eKS_Log_ConsumableFlow::bought);
}

// Chooses the report by the answer's op. Account creation is recognised by the stored account ID
// being absent or "0", so the ID must not be stored before this handler has seen the player info.
void ReportReceived(std::int16_t op, WLClient::ErrorCode code)
{
    using namespace WLClient;
    using namespace KSDeltaDNAHelper;
    if (op == NetGetLoginReward::Answer::Op)
        Log_consumablesFlowResources(GeteConsumableFlowSource(), eKS_Log_ConsumableFlow::earn);
    if (code != ErrorCode::SUCCEED)
        return;
    if (op == NetBuyShopItemAck::Op || op == NetShopBuyResourceAck::Op)
        ReportPurchase();
    else if (op == NetAchievementReceiveReward::Answer::Op)
        KSAppsFlyer::TryLogFirstAchievement();
    else if (op == NetGetPlayerInfoAck::Op && StoredSettings::Text(KSGlobalDefine::SAVEKEY_ACCOUNT_ID, "0") == "0")
        KSAppsFlyer::LogAccountCreation();
}

// Goes from a reward to the player's own entity (Own) and from there to the record it is an
// instance of (Row). A reward for which either can't be resolved is skipped, and the others are
// still logged.
template <class Own, class Row>
void ReportCollected(const std::vector<WLClient::Reward>& rewards, eKS_Log_ConsumableFlowSource source)
{
    for (const WLClient::Reward& reward : rewards) {
        const Own* const own = Own::Resolve(reward.ID);
        if (const Row* const row = own ? Row::Resolve(own->Template()) : nullptr)
            KSDeltaDNAHelper::Log_collect(*row, source);
    }
}

void ReportChest(const WLClient::SOpenChestResult& chest, const WLClient::OpenChestInfo& why)
{
    using namespace KSDeltaDNAHelper;
    using enum WLClient::EOpenChestType;
    RememberGrant(why);
    const bool isMission = why.OpenChestType == MissionResolve;
    const bool isBought = why.OpenChestType == ShopBuyItem || why.OpenChestType == ShopBuyResource;
    // Only a mission chest opened during CAPTURE counts as alien_capture_battle; a mission chest
    // in another module, like a chest of any other type, takes the general source.
    const eKS_Log_ConsumableFlowSource source = isMission && WLModuleManager::Instance->IsIn(WLModuleManager::CAPTURE)
                                                    ? eKS_Log_ConsumableFlowSource::alien_capture_battle
                                                    : GeteConsumableFlowSource();
    if (!isMission) // The victory screen reports those cards.
        ReportCollected<CoreObjects::CardEntity, CoreObjects::Card>(chest.CardInfo, source);
    ReportCollected<CoreObjects::ItemEntity, CoreObjects::Item>(chest.MaterialInfo, source);
    ReportCollected<CoreObjects::ItemEntity, CoreObjects::Item>(chest.ChipInfo, source);
    // The two shop types count as bought and every other type as earned, whatever the source is.
    Log_consumablesFlowResources(source, isBought ? eKS_Log_ConsumableFlow::bought : eKS_Log_ConsumableFlow::earn,
                                 {chest.Resource, chest.Stone, chest.AP});
}

void ReportTutorialStep(CoreObjects::ETutorialStepsType type, std::int32_t value)
{
    // Step 4 is logged as "SpecialSteps:4" if it is a special one and as "Steps:4" for any other
    // type.
    const bool isSpecial = type == CoreObjects::ETutorialStepsType::SpecialSteps;
    KSDeltaDNAHelper::Log_tutorial(Format("{0}:{1}", isSpecial ? "SpecialSteps" : "Steps", value));
}

} // namespace

void ReportRequestEvents(Ref<EngineObject> owner)
{
    WLClient::Traffic::Current().OnSending.Add(owner, ReportSending);
    WLClient::Traffic::Current().OnReceived.Add(owner, ReportReceived);
    WLClient::OnOpenChest().Add(owner, ReportChest);
    WLClient::OnTutorialStep().Add(owner, ReportTutorialStep);
}
