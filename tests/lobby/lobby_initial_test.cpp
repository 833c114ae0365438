/*
 * Loads the lobby twice for each request in the table, once with the link cut while the request
 * waits and once with the server refusing it. Each time a message must appear, and its first
 * button must lead into the lobby with the player's data. The rounds share one fixture, so each
 * begins by clearing what the last one left.
 */
#include "tests/lobby/lobby.h"

#include "kit/ks_data_cache.h"

using namespace WLClient;

REGISTER_COMPONENT(StartModule, "StartModule");

namespace {

// Op selects the request on the server's side, Slot its wait on the client's, and Name the number
// in the message.
struct Step
{
    ClientErrors Name;
    std::int16_t Op;
    AsyncEventSimple& (*Slot)();
};
template <class Request> Step StepOf(ClientErrors name)
{
    return {name, Request::Op, []() -> AsyncEventSimple& { return Slot<Request>(); }};
}

const Step Steps[] = {StepOf<NetGetPlayerInfo>(ClientErrors::GetPlayerInfo),
                      StepOf<NetRecommendSet>(ClientErrors::Recommend),
                      StepOf<NetGetPlayerUpdateInfo>(ClientErrors::GetPlayerUpdateInfo),
                      StepOf<NetGetChestInfo>(ClientErrors::GetChestInfo),
                      StepOf<NetGetServerTimestamp>(ClientErrors::GetServerTimestamp),
                      StepOf<NetSeasonRenew>(ClientErrors::SeasonRenew),
                      StepOf<NetShopGetPromotionSettings>(ClientErrors::PromotionSettings),
                      StepOf<NetGetShops>(ClientErrors::GetShops),
                      StepOf<NetGuildDonateReceive>(ClientErrors::GetGuild),
                      StepOf<NetRecommendInfo>(ClientErrors::Recommend),
                      StepOf<NetMatchInviteNotify>(ClientErrors::MatchInviteNotify),
                      StepOf<NetMissionRefresh>(ClientErrors::MissionRefresh),
                      StepOf<NetGetRandomSeed>(ClientErrors::GetRandomSeed)};

} // namespace

// The second time the server refuses instead.
TEST_F(Lobby, GoesOnAfterALostLinkAndARefusalInEveryStep)
{
    for (const Step& step : Steps)
        for (const bool refuse : {false, true}) {
            const std::string number = "(" + std::to_string(static_cast<int>(step.Name)) + ")";
            SCOPED_TRACE(std::to_string(step.Op) + (refuse ? " refused" : " lost"));
            KSDataCache::Clear(); // Another player: nothing is known of him.
            RunUntil([this] { return !m_Modules.isLoading(); });
            // The lobby of the round before must be gone, or the later check would pass on the old
            // one.
            ASSERT_FALSE(UILobby::Instance);

            StoredSettings::SetText(KSGlobalDefine::SAVEKEY_DL_INVITATION_SRC_ACCOUNT, "77");
            // Ends a wait left in the slot, so that isWaiting below means this round's request.
            step.Slot().Finish(ErrorCode::SUCCEED);
            if (refuse)
                m_Server->Refused[step.Op] = ErrorCode::FAILED;
            m_Modules.LoadModule(WLModuleManager::LOBBY);
            if (!refuse) {
                RunUntil([&] { return step.Slot().isWaiting(); });
                Disconnect();
            }
            // Here the clock must move, since a silent refusal shows only when its time runs out.
            RunUntil([this] { return m_Message.isShown(); }, 0.02); // Some refusals are only silence.
            EXPECT_TRUE(!refuse || Message().ends_with(number)) << Message();

            // Must come before the button, or the new attempt would be refused as well.
            m_Server->Refused.clear();
            Press("First");
            RunUntil([this] { return !m_Modules.isLoading(); });
            ASSERT_TRUE(UILobby::Instance);
            EXPECT_EQ(Account()->Gold(), 1234);
        }
}
