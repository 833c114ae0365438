#include "shop/rewards/reward_requests.h"

#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "net/client/goods/open_chest.h"
#include "net/client/goods/rewards.h"
#include "net/client/session.h"
#include "ui/windows/message_box.h"

using WLClient::ErrorCode;

void ShowRewardRefused(ErrorCode error)
{
    constexpr int RefusedText = 1600011004;
    UIMessage::Instance->Show(Format("{0} ({1})", WLLocalization::Get(RefusedText), static_cast<int>(error)),
                              WLLocalization::Get(KSGlobalString::CONFIRM));
}

namespace LobbyRewards {

namespace {

Routine Do_FortuneWheelExec(WLClient::EFortuneWheelType type)
{
    const auto spin = co_await RequestAnswerOnce(WLClient::FortuneWheelExec, type);
    if (!spin.isError())
        OnNetFortuneWheelResult()(spin.data().results, type);
    else if (spin.error() == ErrorCode::ERROR_FORTUNEWHEEL_COST)
        UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::RECOMMEND_ERROR_FORTUNEWHEEL_COST), 2);
    else
        ShowRewardRefused(spin.error());
}

Routine Do_SeasonChooseReward(WLClient::ESeasonRewardType type, int chooseIdx,
                              std::function<void(bool isClaimed)> onAnswer)
{
    WLClient::mOpenChestInfo() = {}; // A failed request may have left a stale reason.
    const auto claim = co_await RequestAnswerOnce(WLClient::SeasonReward, type, chooseIdx);
    if (claim.isError())
        ShowRewardRefused(claim.error());
    else
        co_await Seconds(0.3);
    onAnswer(!claim.isError());
}

} // namespace

void FortuneWheelExec(WLClient::EFortuneWheelType type) { UILobby::Instance->DoWork(Do_FortuneWheelExec(type)); }

WheelEvent& OnNetFortuneWheelResult() { return WLClient::Session::Current().Get<WheelEvent>(); }

void SeasonChooseReward(WLClient::ESeasonRewardType type, int chooseIdx, std::function<void(bool isClaimed)> onAnswer)
{
    UILobby::Instance->DoWork(Do_SeasonChooseReward(type, chooseIdx, std::move(onAnswer)));
}

void ShowFortuneWheel() { UILobby::Instance->DoWork(ShowWindow("FORTUNE_WHEEL_WINDOW")); }

void ShowRecommendRewardDetail() { UILobby::Instance->DoWork(ShowWindow("RECOMMEND_WINDOW_REWARD_DETAIL")); }

void ShowRedeemCodeWindow() { UILobby::Instance->DoWork(ShowWindow("REDEEMCODE_WINDOW")); }

} // namespace LobbyRewards
