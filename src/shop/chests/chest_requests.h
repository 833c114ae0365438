// The player's chests on the town page: the slots, the free chest, the daily crown chest and the win streak's, and the
// windows that show a chest's contents. This file has their requests, which run in the lobby's slot. What a chest gave
// is revealed by the lobby (lobby/chest_reveal.h).
#pragma once

#include "engine/core/event.h"
#include "engine/core/routine.h"
#include "net/protocol/messages/chests.h"

namespace LobbyChests {

// By the serial of the ChestEntity; 0 for the daily chests.
void UnlockChest(std::int64_t chest);
void OpenChest(std::int64_t chest, WLClient::EChestUnlockMode mode); // PayToOpen asks for confirmation.

void ResetDailyCrownChest(std::function<void()> onReset = nullptr);

Routine OpenStreakWinChest(); // Runs outside the slot. A refusal is shown.

// Raised after a success.
using NetChestEvent = Event<std::int64_t, WLClient::EChestUnlockMode>;
NetChestEvent& OnNetUnlockChest();
NetChestEvent& OnNetOpenChest();

} // namespace LobbyChests
