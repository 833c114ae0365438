// Unlocking and opening chests.
#include "datacenters/activities.h"
#include "datacenters/chests/chest_rules.h"
#include "datacenters/game_config.h"
#include "net/protocol/messages/chests.h"
#include "server/economy/open_chest.h"
#include "server/economy/progress.h"
#include "server/requests.h"

using ChestRules::ELockState;
using CoreObjects::ChestConfig;
using CoreObjects::ChestEntity;
using KSChestConfigDataCenter::GetArenaChestConfig;
using WLClient::EChestUnlockMode;
using WLClient::ErrorCode;

namespace {

// Every way of opening a chest ends here. Callers may pass the result of a lookup directly, since
// a null configuration is refused before anything is counted.
void OpenAndCount(ServerPlayer& player, const ChestConfig* chest, const Goods& extra = {})
{
    RefuseUnless(chest, ErrorCode::ERROR_CHEST_NOT_FOUND);
    CountProgress(player, Progress::OpenChest);
    OpenChest(player, chest->SerialNumber(), extra);
}

ChestEntity& OwnedChest(ServerPlayer& player, std::int64_t serial)
{
    ChestEntity* const chest = player.Server.Records.FindIn<ChestEntity>(player.Account.ChestList(), serial);
    // The return dereferences the pointer, so this relies on StateOf reporting a null chest as
    // EMPTY. The time is 0 because only emptiness matters here.
    RefuseUnless(ChestRules::StateOf(chest, 0) != ELockState::EMPTY, ErrorCode::ERROR_CHEST_NOT_FOUND);
    return *chest;
}

void StartCountdown(ServerPlayer& player, ChestEntity& chest, int now)
{
    const ELockState state = ChestRules::StateOf(&chest, now);
    RefuseUnless(state != ELockState::COOLDOWN, ErrorCode::ERROR_THIS_CHEST_COUNTDOWN_ONGOING);
    RefuseUnless(state != ELockState::FINISHED, ErrorCode::ERROR_THIS_CHEST_COUNTDOWN_DONE);
    // Only one chest can count down at a time; the two tests before it give a clearer answer when
    // that chest is the requested one.
    RefuseUnless(!ChestRules::CountingDown(player.Account, now), ErrorCode::ERROR_OTHER_CHEST_COUNTDOWN_ONGOING);
    // Stores the end of the countdown rather than its start: with 3600 seconds left at time 1000,
    // the date is 4600.
    chest.UnlockDate(now + ChestRules::SecondsLeft(&chest, now));
}

// The other chests keep their slots.
void OpenSlot(ServerPlayer& player, const ChestEntity& chest)
{
    // The configuration is looked up while the chest's record still exists.
    const ChestConfig* const config = ChestConfig::Resolve(chest.Template());
    const CoreIDs list = player.Account.ChestList();
    std::vector<CoreID> slots(list.begin(), list.end());
    // The id is set to 0 instead of being erased: opening 7 in 5, 7, 9 leaves 5, 0, 9. The search
    // must succeed, which holds because callers get the chest from OwnedChest, which looks in this
    // same list.
    std::ranges::find(slots, chest.ID())->ID = 0;
    player.Account.ChestList(slots);
    // The reference must not be used after this.
    player.Server.Records.Remove(chest);
    OpenAndCount(player, config);
}

void OpenFreeChest(ServerPlayer& player, int now)
{
    CoreObjects::Account& account = player.Account;
    const ChestRules::FreeChests free = ChestRules::FreeChestsOf(account, now);
    RefuseUnless(free.Held > 0, ErrorCode::ERROR_DAILY_COOLDOWN_GOING);
    // Time beyond the cap isn't banked.
    const int earliest = now - KSGameConfigDataCenter::GConfig().ChestDailyFreeCountMax() * free.Period;
    // Moves the start on by one period, which uses up one chest. Take a maximum of 2, a period of
    // 100 and the time 1000: a start of 300 is first raised to 800 and becomes 900, leaving one
    // more period. A start of 850 becomes 950, so the 50 seconds already waited are kept.
    account.ChestDailyFreeStartDate(std::max(account.ChestDailyFreeStartDate(), earliest) + free.Period);
    OpenAndCount(player, GetArenaChestConfig(account, ChestRules::FREE_CHEST_TYPE));
}

// What the mark beside the star chest promises.
Goods ZodiacFragments(int now)
{
    using namespace KSChestExtendsActivityDataCenter;
    constexpr int Fragments = 2;
    const CoreID item = KSZodiacActivityDataCenter::GetZodiac(now);
    // Outside the activity, or when no zodiac item is set, the result is empty and the chest opens
    // without extras.
    return InDate(ThreeWinActivity, now) && item != CoreID::Empty ? Goods{.Things = {{item, Fragments}}} : Goods{};
}

void OpenCrownChest(ServerPlayer& player, int now)
{
    const ChestRules::CrownState state = ChestRules::CrownsOf(player.Account, now).State;
    RefuseUnless(state != ChestRules::CrownState::Claimed, ErrorCode::ERROR_CHEST_ALREADY_RECEIVED);
    RefuseUnless(state == ChestRules::CrownState::Full, ErrorCode::ERROR_NOT_ENOUGH_CROWN_COUNT);
    // A chest carried over from an earlier day leaves a count of 0 when opened, so today's can
    // still be filled. Opening today's marks it as claimed, which blocks further crowns until the
    // new day or a paid reset.
    const bool isTodays = player.Account.ChestDailyCrownCount() != ChestRules::CrownsFullBefore;
    player.Account.ChestDailyCrownCount(isTodays ? ChestRules::CrownsClaimed : 0);
    OpenAndCount(player, GetArenaChestConfig(player.Account, ChestRules::WIN_CHEST_TYPE), ZodiacFragments(now));
}

WLClient::NetUnlockChestAck ServeUnlockChest(ServerPlayer& player, const WLClient::NetUnlockChest& request)
{
    const int now = player.Server.UtcSeconds();
    // The mode comes from the client, so a value that matches no case drops out of the switch and
    // is refused at the end.
    switch (request.mode) {
    case EChestUnlockMode::StartCountdown:
        StartCountdown(player, OwnedChest(player, request.chestID), now);
        return {};
    case EChestUnlockMode::PayToOpen: {
        const ChestEntity& chest = OwnedChest(player, request.chestID);
        // The price depends on the time left, so it is worked out and paid before OpenSlot removes
        // the chest.
        Pay(player, {.Stones = ChestRules::NeedStone(&chest, now)}, ErrorCode::ERROR_NOT_ENOUGH_DIAMOND_TO_UNLOCK);
        OpenSlot(player, chest);
        return {};
    }
    case EChestUnlockMode::NormalOpen: {
        const ChestEntity& chest = OwnedChest(player, request.chestID);
        // The state is worked out from the server's clock, so the client can't open a chest early.
        RefuseUnless(ChestRules::StateOf(&chest, now) == ELockState::FINISHED, ErrorCode::ERROR_CHEST_LOCKED);
        OpenSlot(player, chest);
        return {};
    }
    case EChestUnlockMode::DailyFreeOpen:
        OpenFreeChest(player, now);
        return {};
    case EChestUnlockMode::DailyCrownOpen:
        OpenCrownChest(player, now);
        return {};
    }
    throw Refusal{ErrorCode::ERROR_CHEST_UNLOCK_MODE};
}
SERVE(ServeUnlockChest);

WLClient::NetOpenStreakWinChestAck OpenStreakChest(ServerPlayer& player, const WLClient::NetOpenStreakWinChest&)
{
    RefuseUnless(player.Account.StreakChest() != 0, ErrorCode::ERROR_CHEST_NOT_FOUND);
    // Clearing the field makes the test above refuse a second request for the same chest.
    player.Account.StreakChest(0);
    player.Account.Streak2Expire(0);
    OpenAndCount(player, ChestRules::StreakChestOf(player.Account));
    return {};
}
SERVE(OpenStreakChest);

// The chests are records, which every answer brings up to date.
WLClient::NetGetChestInfoAck ServeGetChestInfo(ServerPlayer&, const WLClient::NetGetChestInfo&) { return {}; }
SERVE(ServeGetChestInfo);

} // namespace
