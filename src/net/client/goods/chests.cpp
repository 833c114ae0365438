#include "net/client/goods/chests.h"

#include "net/client/account_cache.h"
#include "net/client/goods/open_chest.h"
#include "net/client/login.h"

namespace WLClient {

namespace {

std::string ChestName(std::int64_t chestID) { return CoreID{"ChestConfig", chestID}.CombinedID(); }

} // namespace

NetAsyncOperation UnlockChest(std::int64_t chestID, EChestUnlockMode mode)
{
    KSGameTools::AccountCache(true);
    OpenChestInfo& why = mOpenChestInfo();
    if (mode != EChestUnlockMode::StartCountdown)
        why = {.OpenChestType = EOpenChestType::unlockChest, .ID = ChestName(chestID), .unlock_mod = mode};
    else if (why.OpenChestType == EOpenChestType::unlockChest)
        why = {}; // A countdown brings nothing: what comes next must not end its request.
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
    KSGameTools::AccountCache(true);
    mOpenChestInfo() = {}; // An earlier request may have failed and left its own.
    return Ask(NetOpenStreakWinChest{account ? account->StreakChest() : 0});
}

} // namespace WLClient
