// Opening chests. The contents arrive in their own message, see open_chest.h.
#pragma once

#include "net/client/request.h"
#include "net/protocol/messages/chests.h"

namespace WLClient {

// A daily chest has number 0.
NetAsyncOperation UnlockChest(std::int64_t chestID, EChestUnlockMode mode);
NetAsyncOperation TutorialChest(std::int32_t chestID);
NetAsyncOperation OpenStreakWinChest();
inline NetAsyncOperation ResetDailyCrownChest() { return Ask(NetResetDailyCrownChest{}); }
inline NetAsyncOperation GetChestInfo() { return Ask(NetGetChestInfo{}); }

} // namespace WLClient
