#include "shop/chests/chest_requests.h"

#include "coreobjects/global_string.h"
#include "datacenters/chests/chest_rules.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "net/client/goods/chests.h"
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
    co_await RequestOnce(ClientErrors::UnlockChest, WLClient::UnlockChest, chest, EChestUnlockMode::StartCountdown);
    OnNetUnlockChest()(chest, EChestUnlockMode::StartCountdown);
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
    co_await RequestOnce(ClientErrors::UnlockChest, WLClient::UnlockChest, chest, mode);
    OnNetOpenChest()(chest, mode);
}

Routine Do_ResetDailyCrownChest(std::function<void()> onReset)
{
    co_await RequestOnce(ClientErrors::UnlockChest, WLClient::ResetDailyCrownChest);
    if (onReset)
        onReset();
}

} // namespace

void UnlockChest(std::int64_t chest) { UILobby::Instance->DoWork(Do_UnlockChest(chest)); }

void OpenChest(std::int64_t chest, EChestUnlockMode mode) { UILobby::Instance->DoWork(Do_OpenChest(chest, mode)); }

void ResetDailyCrownChest(std::function<void()> onReset)
{
    UILobby::Instance->PostWork(Do_ResetDailyCrownChest(std::move(onReset)));
}

Routine OpenStreakWinChest()
{
    const auto answer = co_await RequestAnswerOnce(WLClient::OpenStreakWinChest);
    if (answer.isError())
        ShowRequestError(ClientErrors::StreakChest);
}

NetChestEvent& OnNetUnlockChest() { return WLClient::Session::Current().Get<ChestEvents>().Unlocked; }
NetChestEvent& OnNetOpenChest() { return WLClient::Session::Current().Get<ChestEvents>().Opened; }

} // namespace LobbyChests
