// Claims of achievements, daily and newbie tasks. Their progress is counted in economy/progress.h.
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/achievements.h"
#include "net/protocol/messages/rewards.h"
#include "server/economy/open_chest.h"
#include "server/economy/progress.h"
#include "server/game_server.h"
#include "server/requests.h"

using CoreObjects::Achievement;
using CoreObjects::AchievementEntity;
using WLClient::ErrorCode;

namespace {

std::pair<AchievementEntity&, const Achievement&> OwnAchievement(ServerPlayer& player, std::int64_t serial)
{
    auto* const entity = player.Server.Records.FindIn<AchievementEntity>(player.Account.Achievements(), serial);
    const Achievement* const row = entity ? Achievement::Resolve(entity->Template()) : nullptr;
    RefuseUnless(row, ErrorCode::ERROR_ACHIEVEMENT_NOT_FOUND);
    return {*entity, *row};
}

WLClient::NetAchievementReceiveRewardAck ServeAchievementReward(ServerPlayer& player,
                                                                const WLClient::NetAchievementReceiveReward& request)
{
    const auto [entity, row] = OwnAchievement(player, request.achievementID);
    RefuseUnless(entity.HasReward(), ErrorCode::ERROR_ACHIEVEMENT_REWARD_NOT_FOUND);
    const int level = entity.Level();
    entity.HasReward(false); // Before the grant, whose cards may advance this very achievement.
    if (!entity.Done()) {
        if (row.Type() != CoreObjects::EAchievementType::Daily) // It was an earlier day's reward.
            entity.Level(level + 1);
        UpdateAchievement(entity);
    }
    OpenChest(player, Achievements::RewardChest(player.Account, row, level), {.Experience = row.ExpOf(level)});
    return {};
}
SERVE(ServeAchievementReward);

WLClient::NetFinishAchievementAck ServeFinishAchievement(ServerPlayer& player,
                                                         const WLClient::NetFinishAchievement& request)
{
    const auto [entity, row] = OwnAchievement(player, request.id);
    RefuseUnless(Achievements::IsSocial(row), ErrorCode::ERROR_ACHIEVEMENT_NOT_MATCH);
    entity.Value(row.TargetOf(1));
    UpdateAchievement(entity);
    return {ErrorCode::SUCCEED, request.id, {}};
}
SERVE(ServeFinishAchievement);

} // namespace
