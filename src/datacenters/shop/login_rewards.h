// The two series of login rewards, the new-player one and the repeating one.
#pragma once

#include "coreobjects/records/calendar.h"
#include "coreobjects/records/player/account.h"

#include <vector>

// One page of the calendar.
struct LoginRewardInfo
{
    std::vector<CoreObjects::LoginRewardItem*> CurrentCycle; // null where a row is missing
    CoreObjects::LoginRewardItem* NextItem = nullptr;
    int CurrentIndex = 0; // in the page; -1: before the first reward
    bool IsNewbieLoginReward = false;
};

namespace KSLoginRewardDataCenter {

// Whether a reward is due.
bool IsCurrentlyHasRepeatLoginReward(const CoreObjects::Account& account);
bool IsCurrentlyHasNewbieLoginReward(const CoreObjects::Account& account);

// The page with the reward that is due or, with justDisplayed, with the one just claimed.
LoginRewardInfo GetCurrentInfo(const CoreObjects::Account& account, int perPage, bool newbie, bool justDisplayed);

// The index in a cycle of that length; a total of 0 means no cycle.
inline int RepeatIndex(int index, int total) { return total == 0 ? index : total == -1 ? 0 : index % total; }

} // namespace KSLoginRewardDataCenter
