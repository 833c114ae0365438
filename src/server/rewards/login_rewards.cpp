// One gift a day from each of the two series. The repeating one starts over on the day after its last gift.
#include "datacenters/shop/login_rewards.h"
#include "datacenters/game_config.h"
#include "net/protocol/messages/rewards.h"
#include "server/economy/open_chest.h"
#include "server/hooks.h"
#include "server/requests.h"

using KSGameConfigDataCenter::GConfig;
using WLClient::ErrorCode;

namespace {

// Only a chest has a reveal; the calendar shows the other gifts itself.
void GrantLoginGift(ServerPlayer& player, std::int64_t serial)
{
    const auto* const gift = CoreObjects::LoginRewardItem::Resolve(serial);
    RefuseUnless(gift, ErrorCode::ERROR_DATA_NOT_FOUND);
    const auto [id, count] = gift->Gift();
    if (id.Category != CoreObjects::ChestConfig::Category)
        return Grant(player, {.Things = {{id, count}}});
    Goods others;
    for (int i = 1; i < count; ++i)
        others += DrawChest(player, id.ID);
    OpenChest(player, id.ID, others);
}

WLClient::NetGetLoginRewardAck ClaimLoginReward(ServerPlayer& player, const WLClient::NetGetLoginReward& request)
{
    using namespace KSLoginRewardDataCenter;
    CoreObjects::Account& account = player.Account;
    if (request.IsGetNewbieReward) {
        RefuseUnless(IsCurrentlyHasNewbieLoginReward(account), ErrorCode::ERROR_ALREADY_GOT_LOGINREWARD);
        const int day = account.LoginRewardCount_newbie();
        account.LoginRewardCount_newbie(day + 1);
        account.LoginRewardReceived_newbie(true);
        GrantLoginGift(player, GConfig().LoginRewardNewbie() + day);
    } else {
        RefuseUnless(IsCurrentlyHasRepeatLoginReward(account), ErrorCode::ERROR_ALREADY_GOT_LOGINREWARD);
        const int day = account.LoginRewardCount();
        account.LoginRewardCount(day + 1);
        account.LoginRewardReceived(true);
        GrantLoginGift(player, GConfig().LoginRewardRepeat() + day);
    }
    return {};
}
SERVE(ClaimLoginReward);

void OfferNextLoginRewards(ServerPlayer& player)
{
    player.Account.LoginRewardReceived(false);
    player.Account.LoginRewardReceived_newbie(false);
    if (player.Account.LoginRewardCount() >= GConfig().LoginRewardRepeatCount())
        player.Account.LoginRewardCount(0);
}
ON_NEW_DAY(OfferNextLoginRewards);

} // namespace
