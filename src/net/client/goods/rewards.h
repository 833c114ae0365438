// Login rewards, the fortune wheel, seasons and achievements. The goods of logins and achievements arrive in their own
// message, see open_chest.h.
#pragma once

#include "net/client/request.h"
#include "net/protocol/messages/rewards.h"

namespace WLClient {

inline auto FortuneWheelExec(EFortuneWheelType type) { return Ask(NetFortuneWheelExec{type}); }
NetAsyncOperation LoginRewardSync(bool IsGetNewbieReward);
inline NetAsyncOperation RedeemCode(std::string redeemCode) { return Ask(NetRedeemCode{std::move(redeemCode)}); }
inline NetAsyncOperation SeasonRenew() { return Ask(NetSeasonRenew{}); }
inline NetAsyncOperation SeasonReward(ESeasonRewardType type, std::int32_t chooseIdx)
{
    return Ask(NetSeasonReward{type, chooseIdx});
}
inline NetAsyncOperation FinishAchievement(std::int64_t id) { return Ask(NetFinishAchievement{id}); }
NetAsyncOperation AchievementReceiveReward(std::int64_t achievementID);

void Receive(NetFinishAchievementAck&& answer);

} // namespace WLClient
