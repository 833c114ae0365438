#include "tests/net/client/client.h"

#include "coreobjects/records/player/player_entities.h"

using namespace WLClient;

using Rewards = Client;

TEST_F(Rewards, TheLinkOfAFinishedAchievementIsForgotten)
{
    Load({{"AchievementEntity", {}}, {"Achievement", {{3, {{"Keyword", "TwitterFollow"}}}}}});
    Get<CoreObjects::AchievementEntity>(-1).Template(3);
    for (const char* const setting : {"AchievementTwitterFollow", "AchievementFacebookLike"})
        StoredSettings::SetInt(setting, 1);

    FinishAchievement(-1);
    Answer(NetFinishAchievementAck{ErrorCode::SUCCEED, -1, {}});
    EXPECT_FALSE(StoredSettings::Has("AchievementTwitterFollow"));
    EXPECT_TRUE(StoredSettings::Has("AchievementFacebookLike"));
}
