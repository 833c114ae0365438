// The requests for spins and season rewards, and the windows of rewards, run in the lobby's slot. A refusal is shown.
#pragma once

#include "engine/core/event.h"
#include "engine/core/routine.h"
#include "net/protocol/messages/rewards.h"

namespace LobbyRewards {

void FortuneWheelExec(WLClient::EFortuneWheelType type);
using WheelEvent = Event<const std::vector<WLClient::KSFortuneWheelResult>&, WLClient::EFortuneWheelType>;
WheelEvent& OnNetFortuneWheelResult();

void SeasonChooseReward(WLClient::ESeasonRewardType type, int chooseIdx, std::function<void(bool isClaimed)> onAnswer);

void ShowFortuneWheel();
void ShowRecommendRewardDetail();
void ShowRedeemCodeWindow();

} // namespace LobbyRewards

// "The reward couldn't be claimed. (840)"
void ShowRewardRefused(WLClient::ErrorCode error);
