#include "net/client/goods/chests.h"

#include "net/client/goods/open_chest.h"
#include "net/client/login.h"

namespace WLClient {

namespace {

std::string ChestName(std::int64_t chestID) { return CoreID{"ChestConfig", chestID}.CombinedID(); }

} // namespace

NetAsyncOperation UnlockChest(std::int64_t chestID, EChestUnlockMode mode)
{
    OpenChestInfo& why = mOpenChestInfo();
    if (mode != EChestUnlockMode::StartCountdown)
        why = {.OpenChestType = EOpenChestType::unlockChest, .ID = ChestName(chestID), .unlock_mod = mode};
    else if (why.OpenChestType == EOpenChestType::unlockChest)
        why = {}; // Starting a countdown gives no reward: the next reward must not complete its request.
    return Ask(NetUnlockChest{chestID, mode});
}

NetAsyncOperation TutorialChest(std::int32_t chestID)
{
    mOpenChestInfo() = {.OpenChestType = EOpenChestType::Tutorial, .ID = ChestName(chestID)};
    return Ask(NetTutorialChest{chestID});
}

NetAsyncOperation OpenStreakWinChest()
{
    const CoreObjects::Account* const account = Account();
    mOpenChestInfo() = {}; // A failed request may have left a stale reason.
    return Ask(NetOpenStreakWinChest{account ? account->StreakChest() : 0});
}

} // namespace WLClient
