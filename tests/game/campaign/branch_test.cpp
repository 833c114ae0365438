#include "battle/view/wl_battle.h"
#include "coreobjects/records/cards.h"
#include "engine/ui/controls/button.h"
#include "net/protocol/messages/missions.h"
#include "progression/campaign/campaign_stops.h"
#include "tests/game/map/map_test.h"

namespace {

struct BranchTest : MapTest
{
    void OpenBranch()
    {
        MapStops::TapNearest(m_Game, Kind::Branch);
        m_Game.PointOf("BRANCH_UI/Entries/#0/Detail");
    }

    bool CanFight(int entry)
    {
        return m_Game.WaitFor(Format("Entries/#{0}/Fight", entry)).Get<Button>()->Interactable();
    }
};

} // namespace

TEST_F(BranchTest, AWonBountyIsResetOnceEvenWhenTheAnswerIsLost)
{
    m_Game.Reach("map");
    EditPlayer([](ServerPlayer& player) {
        player.Account.Diamond(50);
        for (const CoreID& card : player.Account.CardBackpack())
            player.Server.Records.getCoreObject<CoreObjects::CardEntity>(card)->Lv(9);
    });
    OpenBranch();
    m_Game.Shot("branch");
    EXPECT_EQ(m_Game.Text("Entries/#2/Times"), "3/3");
    EXPECT_FALSE(m_Game.IsShown("Entries/#0/Reset"));
    m_Game.Tap("Entries/#0/Fight");
    ASSERT_TRUE(CampaignStops::FightOnAuto(m_Game));

    m_Game.Reach("lobby");
    OpenBranch();
    EXPECT_FALSE(CanFight(0));
    EXPECT_TRUE(CanFight(1));
    m_Game.Shot("branch-fought");
    LoseAnswerTo<WLClient::NetMissionReset>();
    m_Game.Tap("Entries/#0/Reset");
    EXPECT_EQ(m_Game.WaitForMessage(), "Reset for 10 stones?");
    m_Game.Answer();
    m_Game.WaitUntil("the bounty to reopen", [&] { return CanFight(0); });
    EXPECT_EQ(TimesSent<WLClient::NetMissionReset>(), 1);
    EXPECT_EQ(Player().Account.Diamond(), 40);

    m_Game.Tap("BRANCH_UI/Close");
    WaitUntilZoomedOut();
}

TEST_F(BranchTest, TheDetailShowsTheEntrysScaledReward)
{
    m_Game.Reach("map");
    EditPlayer([](ServerPlayer& player) { player.Account.Level(5); });
    OpenBranch();
    const std::string rewards = m_Game.Text("Entries/#0/Rewards");
    EXPECT_TRUE(rewards.starts_with("240–360 gold")) << rewards;
    m_Game.Tap("Entries/#0/Detail");
    m_Game.WaitForText("BOUNTY_DETAIL_UI/Rewards", rewards);
    m_Game.PointOf("BOUNTY_DETAIL_UI/Close");
    m_Game.Shot("bounty-detail");
}

TEST_F(BranchTest, DueMissionsAreFetchedAnew)
{
    m_Game.Reach("map");
    OpenBranch();
    m_Game.SkipPastMidnight();
    m_Game.WaitFor("BRANCH_UI/Waiting");
    m_Game.Shot("branch-waiting");
    m_Game.WaitUntilGone("BRANCH_UI/Waiting");
    m_Game.Tap("Entries/#0/Fight");
    m_Game.Tap("PVEDECK_UI/Fight");
    m_Game.WaitUntil("the battle", [] { return static_cast<bool>(WLBattle::Instance); });
}
