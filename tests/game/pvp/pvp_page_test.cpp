#include "coreobjects/records/cards.h"
#include "datacenters/campaign.h"
#include "net/protocol/messages/leaderboards.h"
#include "progression/campaign/campaign_stops.h"
#include "tests/game/battle/battle_test.h"

namespace {

using PVPPageTest = BattleTest;

TEST_F(PVPPageTest, StaysLockedUntilEnoughStagesAreCleared)
{
    m_Game.Tap("PageBar/Arena/Lock");
    m_Game.WaitFor("PVP_LOCK_UI");
    EXPECT_EQ(TimesSent<WLClient::NetLeaderboardGet>(), 0);

    RestartBoth();
    m_Game.Reach("pvp");
    m_Game.Tap("Board/Row 0/Challenge");
    m_Game.WaitFor("PVP_LOCK_UI");
}

TEST_F(PVPPageTest, BeatingARivalsDeckRaisesTheRank)
{
    EditPlayer([](ServerPlayer& player) {
        std::string cleared;
        for (const CoreObjects::Mission* const stage : KSGameTools::CampaignStages())
            cleared += Format(",\"{0}\":[3]", stage->SerialNumber());
        player.Account.MissionRecord("{" + cleared.substr(1) + "}");
        player.Account.Trophy(20);
        for (auto* const card : player.Server.Records.AllIn<CoreObjects::CardEntity>(player.Account.CardBackpack()))
            card->Lv(8);
    });
    LoseAnswerTo<WLClient::NetLeaderboardGet>();
    m_Game.Tap("PageBar/Arena");
    m_Game.WaitForText("Podium/First/Name", "Polaris");
    EXPECT_EQ(m_Game.Text("Board/Row 0/Rank"), "24");
    EXPECT_EQ(m_Game.Text("Board/Row 5/Name"), "Recruit");
    EXPECT_EQ(m_Game.Text("Board/Row 5/Rank"), "29");
    EXPECT_FALSE(m_Game.WaitFor("Board/Row 5/Challenge").Get<Button>()->Interactable());
    m_Game.Wait(1);
    m_Game.Shot("pvp-page");

    m_Game.Tap("Board/Row 4/Challenge");
    m_Game.PointOf("PVEDECK_UI/Fight");
    m_Game.Shot("pvp-deck");
    ASSERT_TRUE(CampaignStops::FightOnAuto(m_Game));
    EXPECT_EQ(Player().Account.Trophy(), 51);

    m_Game.Reach("lobby");
    m_Game.Tap("PageBar/Arena");
    m_Game.WaitForText("Board/Row 5/Rank", "28");
    m_Game.Tap("PVPPage/Buttons/Record");
    m_Game.WaitForText("PVP_RECORD_WINDOW/Best/Wins/Value", "1");
    EXPECT_EQ(m_Game.Text("PVP_RECORD_WINDOW/Current/Score/Value"), "51");
    m_Game.Wait(1);
    m_Game.Shot("pvp-record");
}

} // namespace
