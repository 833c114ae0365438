#include "net/client/goods/rewards.h"

#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/player_entities.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "net/client/goods/open_chest.h"

namespace WLClient {

namespace {

// Achievements for opening a link: the setting records that the player has done so, until it is reported to the server.
constexpr std::pair<std::string_view, std::string_view> LinkAchievements[] = {
    {"FacebookLike", KSGlobalDefine::SAVEKEY_ACHIEVEMENT_FACEBOOK_LIKE},
    {"TwitterFollow", KSGlobalDefine::SAVEKEY_ACHIEVEMENT_TWITTER_FOLLOW},
    {"JoinDiscord", KSGlobalDefine::SAVEKEY_ACHIEVEMENT_JOIN_DISCORD},
};

} // namespace

NetAsyncOperation LoginRewardSync(bool IsGetNewbieReward)
{
    mOpenChestInfo() = {.OpenChestType =
                            IsGetNewbieReward ? EOpenChestType::LoginReward_newbie : EOpenChestType::LoginReward};
    return Ask(NetGetLoginReward{IsGetNewbieReward});
}

NetAsyncOperation AchievementReceiveReward(std::int64_t achievementID)
{
    mOpenChestInfo() = {.OpenChestType = EOpenChestType::Achievement,
                        .ID = CoreID{"Achievement", achievementID}.CombinedID()};
    return Ask(NetAchievementReceiveReward{achievementID});
}

void Receive(NetFinishAchievementAck&& answer)
{
    const auto* const own = CoreObjects::AchievementEntity::Resolve(answer.id);
    const auto* const achievement = own ? CoreObjects::Achievement::Resolve(own->Template()) : nullptr;
    for (const auto& [keyword, setting] : LinkAchievements)
        if (achievement && achievement->Keyword() == keyword)
            StoredSettings::Delete(setting);
    Finish<NetFinishAchievement>(std::move(answer));
}

} // namespace WLClient
