#include "app/module_manager.h"
#include "engine/services/stored_settings.h"
#include "kit/client_errors.h"
#include "kit/data_cache.h"
#include "kit/saved_keys.h"
#include "net/client/all_requests.h"
#include "tests/game/game_test.h"

namespace {

struct LoadStep
{
    ClientErrors Name;
    std::int16_t Op;
};

constexpr LoadStep LoadSteps[] = {
    {ClientErrors::GetPlayerInfo, WLClient::NetGetPlayerInfo::Op},
    {ClientErrors::Recommend, WLClient::NetRecommendSet::Op},
    {ClientErrors::GetPlayerUpdateInfo, WLClient::NetGetPlayerUpdateInfo::Op},
    {ClientErrors::GetChestInfo, WLClient::NetGetChestInfo::Op},
    {ClientErrors::GetServerTimestamp, WLClient::NetGetServerTimestamp::Op},
    {ClientErrors::SeasonRenew, WLClient::NetSeasonRenew::Op},
    {ClientErrors::PromotionSettings, WLClient::NetShopGetPromotionSettings::Op},
    {ClientErrors::GetShops, WLClient::NetGetShops::Op},
    {ClientErrors::GetGuild, WLClient::NetGuildDonateReceive::Op},
    {ClientErrors::Recommend, WLClient::NetRecommendInfo::Op},
    {ClientErrors::MatchInviteNotify, WLClient::NetMatchInviteNotify::Op},
    {ClientErrors::MissionRefresh, WLClient::NetMissionRefresh::Op},
    {ClientErrors::GetRandomSeed, WLClient::NetGetRandomSeed::Op},
};

class LobbyLoad : public GameTest
{
protected:
    LobbyLoad() { m_Game.Reach("lobby"); }

    // As a brand-new, invited player, so that every step is due.
    static void LoadAgain()
    {
        KSDataCache::Clear();
        StoredSettings::SetText(KSGlobalDefine::SAVEKEY_DL_INVITATION_SRC_ACCOUNT, "77");
        WLModuleManager::Instance->LoadModule(WLModuleManager::LOBBY);
    }
};

} // namespace

TEST_F(LobbyLoad, ContinuesAfterALostConnectionInEveryStep)
{
    for (const LoadStep& step : LoadSteps) {
        SCOPED_TRACE(step.Op);
        LoseAnswerTo(step.Op);
        LoadAgain();
        m_Game.Answer();
        m_Game.Reach("lobby");
    }
}

TEST_F(LobbyLoad, NamesTheStepThatWasRefusedAndGoesOn)
{
    for (const LoadStep& step : LoadSteps) {
        SCOPED_TRACE(step.Op);
        m_Server->Refused[step.Op] = WLClient::ErrorCode::FAILED;
        LoadAgain();
        const std::string message = m_Game.WaitForMessage(); // Some refusals send no answer, and time out.
        EXPECT_TRUE(message.ends_with(Format("({0})", static_cast<int>(step.Name)))) << message;
        m_Server->Refused.clear();
        m_Game.Answer();
        m_Game.Reach("lobby");
    }
}
