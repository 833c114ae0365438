#include "shop/rewards/reward_requests.h"

#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "net/client/account_cache.h"
#include "net/client/goods/open_chest.h"
#include "net/client/goods/rewards.h"
#include "net/client/session.h"
#include "ui/windows/message_box.h"

using WLClient::ErrorCode;

void ShowRewardWasAdded()
{
    constexpr int AddedText = 1600011003;
    UIMessage::Instance->PopHint(WLLocalization::Get(AddedText), 3);
    UILobby::Instance->RefreshUserInfo(false);
}

void ShowRewardRefused(ErrorCode error)
{
    constexpr int RefusedText = 1600011004;
    UIMessage::Instance->Show(Format("{0}({1})", WLLocalization::Get(RefusedText), static_cast<int>(error)),
                              WLLocalization::Get(KSGlobalString::CONFIRM));
}

namespace LobbyRewards {

namespace {

Routine Do_FortuneWheelExec(WLClient::EFortuneWheelType type)
{
    if (!CNetworkManager::Instance().isConnected())
        co_await FetchRecords(ErrorCode::DISCONNECTED);
    const int tickets = DataCenter::Account().Tickets();
    auto spin = WLClient::FortuneWheelExec(type);
    co_await spin;
    if (spin.isLostConnection())
        co_await FetchRecords(spin.error());

    if (!spin.isError())
        OnNetFortuneWheelResult()(spin.data().results, type);
    else if (DataCenter::Account().Tickets() < tickets)
        ShowRewardWasAdded();
    else if (spin.error() == ErrorCode::ERROR_FORTUNEWHEEL_COST)
        UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::RECOMMEND_ERROR_FORTUNEWHEEL_COST), 2);
    else
        ShowRewardRefused(spin.error());
    UILobby::Instance->RefreshUserInfo(false);
}

Routine Do_SeasonChooseReward(WLClient::ESeasonRewardType type, int chooseIdx, std::function<void()> onClaimed)
{
    const auto claimed = [type] {
        const CoreObjects::Account& account = DataCenter::Account();
        return (type == WLClient::ESeasonRewardType::Fixed ? account.SeasonReward() : account.SeasonChooseReward())
            .empty();
    };
    KSGameTools::AccountCache(true);
    WLClient::mOpenChestInfo() = {}; // A failed request may have left a stale reason.
    const RequestOutcome outcome = co_await RequestAnswerOnce(claimed, WLClient::SeasonReward, type, chooseIdx);
    if (outcome.Error != ErrorCode::SUCCEED) {
        ShowRewardRefused(outcome.Error);
        co_return;
    }
    if (outcome.AnswerLost)
        ShowRewardWasAdded();
    co_await Seconds(0.3);
    if (onClaimed)
        onClaimed();
}

} // namespace

void FortuneWheelExec(WLClient::EFortuneWheelType type) { UILobby::Instance->DoWork(Do_FortuneWheelExec(type)); }

WheelEvent& OnNetFortuneWheelResult() { return WLClient::Session::Current().Get<WheelEvent>(); }

void SeasonChooseReward(WLClient::ESeasonRewardType type, int chooseIdx, std::function<void()> onClaimed)
{
    UILobby::Instance->DoWork(Do_SeasonChooseReward(type, chooseIdx, std::move(onClaimed)));
}

void ShowFortuneWheel() { UILobby::Instance->DoWork(ShowWindow("FORTUNE_WHEEL_WINDOW")); }

void ShowRecommendRewardDetail() { UILobby::Instance->DoWork(ShowWindow("RECOMMEND_WINDOW_REWARD_DETAIL")); }

void ShowRedeemCodeWindow() { UILobby::Instance->DoWork(ShowWindow("REDEEMCODE_WINDOW")); }

} // namespace LobbyRewards
