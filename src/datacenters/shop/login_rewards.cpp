/*
 * Decides from the account's claim counts whether a login reward is due, and cuts the page to show
 * out of the chosen series. A series is a run of consecutive LoginRewardItem rows, given by its
 * first serial and its length.
 */
#include "datacenters/shop/login_rewards.h"

#include "datacenters/game_config.h"

#include <algorithm>

namespace KSLoginRewardDataCenter {

using CoreObjects::LoginRewardItem;
using KSGameConfigDataCenter::GConfig;

bool IsCurrentlyHasRepeatLoginReward(const CoreObjects::Account& account)
{
    return !account.LoginRewardReceived() && account.LoginRewardCount() < GConfig().LoginRewardRepeatCount();
}

bool IsCurrentlyHasNewbieLoginReward(const CoreObjects::Account& account)
{
    return !account.LoginRewardReceived_newbie() &&
           account.LoginRewardCount_newbie() < GConfig().LoginRewardNewbieCount();
}

LoginRewardInfo GetCurrentInfo(const CoreObjects::Account& account, int perPage, bool newbie, bool justDisplayed)
{
    const int first = newbie ? GConfig().LoginRewardNewbie() : GConfig().LoginRewardRepeat();
    const int total = newbie ? GConfig().LoginRewardNewbieCount() : GConfig().LoginRewardRepeatCount();
    // After a claim the count is one ahead, so justDisplayed steps back. With 7 per page and a
    // count of 7, the due reward opens the second page, while the one just claimed is index 6 of
    // the first.
    const int day = (newbie ? account.LoginRewardCount_newbie() : account.LoginRewardCount()) - justDisplayed;

    LoginRewardInfo info;
    info.IsNewbieLoginReward = newbie;
    info.CurrentIndex = RepeatIndex(day, perPage);
    const int pageStart = day - info.CurrentIndex;
    const int pageEnd = std::min(pageStart + perPage, total);
    for (int shown = pageStart; shown < pageEnd; ++shown)
        info.CurrentCycle.push_back(LoginRewardItem::Resolve(first + shown));
    // The newbie series looks ahead across pages up to its end, the repeating one only within the
    // page.
    if (day + 1 < (newbie ? total : pageEnd))
        info.NextItem = LoginRewardItem::Resolve(first + day + 1);
    return info;
}

} // namespace KSLoginRewardDataCenter
