// Lures, called scanners in the game's texts, bring aliens to the player for a while. These are the lobby's operations
// for them.
#pragma once

#include "coreobjects/records/items.h"

namespace Lures {

void ShowLureBackpackUI();
void ShowScannerSummaryWindow();

// By the serials of the LureEntity and its Lure.
void ConfirmUseLure(std::int64_t lureEID, std::int64_t lureCID);
void UseLure(std::int64_t lureEID); // Sends nothing when the player has none left.

// The lure used last, which may have expired; null when there is none.
const CoreObjects::Lure* Current();
std::int64_t SecondsLeft();

} // namespace Lures
