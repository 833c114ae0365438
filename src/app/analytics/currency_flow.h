// Analytics of the currencies: what the player has earned, bought and used since a snapshot, and where it came from.
#pragma once

#include "app/analytics/analytics_enums.h"
#include "net/client/goods/open_chest.h"

namespace KSDeltaDNAHelper {

struct Currencies
{
    int Soft = 0; // gold
    int Hard = 0; // stones
    int ActionPoints = 0;
};

// Takes the snapshot. Requests that change currencies do so automatically: see request_events.h.
void RecordAccountResources();
Currencies ChangesSinceSnapshot();

// An event for each currency that has changed: since the snapshot, or by the given amount. The snapshot advances by the
// same amount, so that nothing is reported twice, and a chest that arrives before its purchase is confirmed doesn't
// hide the price.
void Log_consumablesFlowResources(eKS_Log_ConsumableFlowSource source, eKS_Log_ConsumableFlow flow);
void Log_consumablesFlowResources(eKS_Log_ConsumableFlowSource source, eKS_Log_ConsumableFlow flow, Currencies changes);

void Log_consumablesFlow(eKS_Log_ConsumableCurrencyType type, eKS_Log_ConsumableFlow flow, int quantity,
                         eKS_Log_ConsumableFlowSource source);

// The grant that is awaited or, when none is, the one that arrived last.
void RememberGrant(const WLClient::OpenChestInfo& grant);
eKS_Log_ConsumableFlowSource GeteConsumableFlowSource();
std::string GetShopSourceString(); // "DailyDeals:ShopItem:3012"

} // namespace KSDeltaDNAHelper
