#include "shop/chests/chest_requests.h"

#include "coreobjects/global_string.h"
#include "datacenters/chests/chest_rules.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "net/client/goods/chests.h"
#include "net/client/session.h"
#include "shop/rewards/reward_requests.h"
#include "ui/windows/message_box.h"

namespace LobbyChests {

namespace {

using CoreObjects::ChestEntity;
using WLClient::EChestUnlockMode;

struct ChestEvents
{
    NetChestEvent Unlocked, Opened;
};

Routine Do_UnlockChest(std::int64_t chest)
{
    const auto started = [chest] {
        return ChestEntity::Resolve(chest) && ChestEntity::Resolve(chest)->UnlockDate() > 0;
    };
    co_await RequestOnce(ClientErrors::UnlockChest, started, WLClient::UnlockChest, chest,
                         EChestUnlockMode::StartCountdown);
    OnNetUnlockChest()(chest, EChestUnlockMode::StartCountdown);
}

// Returns a predicate that later infers from the records whether the chest has been opened since this call.
std::function<bool()> WasOpened(std::int64_t chest, EChestUnlockMode mode)
{
    using DataCenter::Account;
    if (mode == EChestUnlockMode::DailyFreeOpen)
        return [start = Account().ChestDailyFreeStartDate()] { return Account().ChestDailyFreeStartDate() != start; };
    if (mode == EChestUnlockMode::DailyCrownOpen)
        return [] { return Account().ChestDailyCrownCount() == ChestRules::CrownsClaimed; };
    return [chest] { return std::ranges::count(Account().ChestList(), CoreID{"ChestEntity", chest}) == 0; };
}

Routine Do_OpenChest(std::int64_t chest, EChestUnlockMode mode)
{
    if (mode == EChestUnlockMode::PayToOpen) {
        const int stones = ChestRules::NeedStone(ChestEntity::Resolve(chest), DataCenter::Outside.UtcSeconds());
        const std::string question =
            Format("{0}\n{1} <sprite name=stone>", WLLocalization::Get(KSGlobalString::OPEN_WITH_STONE), stones);
        const std::string yes = WLLocalization::Get(KSGlobalString::CONFIRM);
        const std::string no = WLLocalization::Get(KSGlobalString::CANCEL);
        if (co_await UIMessage::Instance->WaitClick2(question, yes, no, false) != UIMessage::BUTTON_1)
            co_return;
    }
    const auto opened = WasOpened(chest, mode);
    const RequestOutcome outcome =
        co_await RequestOnce(ClientErrors::UnlockChest, opened, WLClient::UnlockChest, chest, mode);
    if (outcome.AnswerLost)
        ShowRewardWasAdded();
    OnNetOpenChest()(chest, mode);
}

Routine Do_ResetDailyCrownChest(std::function<void()> onReset)
{
    const auto reset = [before = DataCenter::Account().ChestDailyCrownResetCount()] {
        return DataCenter::Account().ChestDailyCrownResetCount() > before;
    };
    co_await RequestOnce(ClientErrors::UnlockChest, reset, WLClient::ResetDailyCrownChest);
    UILobby::Instance->RefreshUserInfo(false);
    if (onReset)
        onReset();
}

} // namespace

void UnlockChest(std::int64_t chest) { UILobby::Instance->DoWork(Do_UnlockChest(chest)); }

void OpenChest(std::int64_t chest, EChestUnlockMode mode) { UILobby::Instance->DoWork(Do_OpenChest(chest, mode)); }

void ResetDailyCrownChest(std::function<void()> onReset)
{
    UILobby::Instance->DoWork(Do_ResetDailyCrownChest(std::move(onReset)));
}

Routine OpenStreakWinChest()
{
    const auto opened = [] { return DataCenter::Account().StreakChest() == 0; };
    const RequestOutcome outcome = co_await RequestAnswerOnce(opened, WLClient::OpenStreakWinChest);
    if (outcome.Error != WLClient::ErrorCode::SUCCEED)
        ShowRequestError(ClientErrors::StreakChest);
    else if (outcome.AnswerLost)
        ShowRewardWasAdded();
}

NetChestEvent& OnNetUnlockChest() { return WLClient::Session::Current().Get<ChestEvents>().Unlocked; }
NetChestEvent& OnNetOpenChest() { return WLClient::Session::Current().Get<ChestEvents>().Opened; }

} // namespace LobbyChests
