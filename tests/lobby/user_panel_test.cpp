#include "lobby/user_panel.h"

#include "coreobjects/records/game_config.h"
#include "coreobjects/records/player/account.h"
#include "engine/graphics/texture.h"
#include "engine/services/stored_settings.h"
#include "tests/datacenters/game.h"
#include "tests/engine/core/memory_content.h"
#include "tests/ui/windows_test.h"

namespace {

class Records final : public Game
{
public:
    using Game::m_Now, Game::SignIn;
    Records()
    {
        Load({{"Account", {}}, {"Guild", {}}, {"String", {}}, {"CardEvolution", {{9003, {{"Number", 80}}}}}});
        Load({{"GameConfig", {}}},
             {{"MinEvolutionID", 9001}, {"ActionPointRecoverSwitch", true}, {"ActionPointRecoverUnit", 300}});
    }
    void TestBody() override {}
};

class UserPanel : public WindowsTest
{
protected:
    const MemoryContent m_Face{MemoryContent::Files{{"pictures/common/Face200010.png", Picture(1, 1).EncodePng()}}};

    UserPanel()
    {
        StoredSettings::Open({});
        m_Account.Gold(1000);
        m_Account.Diamond(50);
        m_Account.Trophy(200);
    }

    UIUserPanel& Enter()
    {
        m_Strip = Make(R"(
name: Strip
Rect: {}
UserPanel:
  Exp: Exp
  ExpFill: Fill
  Guild: Guild
  ActionPoints: Points
  Trophy: Trophy
  StarSand: Gold
  StarStone: Stones
children:
  - { name: Exp, Label: {} }
  - { name: Fill, Rect: {} }
  - { name: Guild, Label: {} }
  - { name: Points, Label: {} }
  - { name: Trophy, Label: {}, GrowingNumber: {} }
  - { name: Gold, Label: {}, GrowingNumber: {} }
  - { name: Stones, Label: {}, GrowingNumber: {} }
)",
                       &m_Screen);
        UIUserPanel& panel = *m_Strip->Get<UIUserPanel>();
        panel.ResetContent(true);
        return panel;
    }
    void Leave()
    {
        Destroy(m_Strip.Get());
        Frame();
    }
    std::string Text(const char* label) const { return m_Strip->Find(label)->Get<Label>()->Text(); }

    Records m_Records;
    CoreObjects::Account& m_Account = m_Records.SignIn();
    Ref<SceneObject> m_Strip;
};

} // namespace

TEST_F(UserPanel, WhatABattleBroughtCountsUpInTheNextLobby)
{
    Enter();
    EXPECT_EQ(Text("Gold"), "1,000"); // There was no lobby before.
    Leave();

    m_Account.Gold(3000);
    m_Account.Diamond(20);
    Enter();
    EXPECT_EQ(Text("Gold"), "1,000");
    EXPECT_EQ(Text("Stones"), "20"); // A loss isn't animated.
    Frames(0.9);
    EXPECT_EQ(Text("Gold"), "1,000");
    Frames(0.4);
    const int between = m_Strip->Find("Gold")->Get<UIGrowingNumber>()->Shown();
    EXPECT_GT(between, 1000);
    EXPECT_LT(between, 3000);
    Frames(1);
    EXPECT_EQ(Text("Gold"), "3,000");
    EXPECT_EQ(m_Strip->Find("Gold")->Scale().x, 1);
    Leave();

    auto& other = *CoreObjectManager::Instance().getCoreObject<CoreObjects::Account>("Account", -8);
    other.Gold(5000);
    DataCenter::Outside.Account = [&other] { return &other; };
    Enter();
    EXPECT_EQ(Text("Gold"), "5,000");
}

TEST_F(UserPanel, GainsWaitForAWindowThatCoversThemAndLossesDoNot)
{
    UIUserPanel& panel = Enter();
    int coins = 0, stones = 0;
    panel.OnEVTCoinChanged.Add(panel, [&] { ++coins; });
    panel.OnEVTStoneChanged.Add(panel, [&] { ++stones; });
    UIGenericWindow& window = Window(WindowStyles::FullScreen);
    window.Show();

    m_Account.Gold(400);
    RecordWatch::NoteChange();
    Frame();
    EXPECT_EQ(Text("Gold"), "400");
    EXPECT_EQ(coins, 1);

    m_Account.Gold(900);
    RecordWatch::NoteChange();
    Frame();
    Frames(2);
    EXPECT_EQ(Text("Gold"), "400");
    window.Close();
    Frames(2);
    EXPECT_EQ(Text("Gold"), "900");
    EXPECT_EQ(coins, 2);
    EXPECT_EQ(stones, 0);
}

TEST_F(UserPanel, ShowsLevelAndGuild)
{
    m_Account.Level(3);
    m_Account.Exp(20);
    Enter();
    EXPECT_EQ(Text("Exp"), "20/80");
    Frames(0.6);
    EXPECT_FLOAT_EQ(m_Strip->Find("Fill")->Get<RectTransform>()->AnchorMax().x, 0.25f);

    m_Account.Level(4); // Max level: there is no further step.
    m_Account.BelongGuild({{"Guild", -5}});
    CoreObjectManager::Instance().getCoreObject<CoreObjects::Guild>("Guild", -5)->Name("Night Shift");
    RecordWatch::NoteChange();
    Frame();
    EXPECT_EQ(Text("Exp"), "");
    EXPECT_EQ(Text("Guild"), "Night Shift");
}

TEST_F(UserPanel, ActionPointsRegenerate)
{
    struct Case
    {
        int Points, Max, Elapsed, Now;
    };
    for (const auto& [points, maximum, elapsed, now] :
         {Case{25, 30, 700, 27}, Case{25, 30, 1499, 29}, Case{25, 30, 2000, 30}, Case{35, 30, 700, 35},
          Case{25, 30, -900, 25}, Case{0, 30, 1'700'000'000, 30}})
    {
        m_Account.ActionPoint(points);
        m_Account.MaximumActionPoint(maximum);
        m_Account.ActionPointRefreshDate(static_cast<int>(m_Records.m_Now - elapsed));
        EXPECT_EQ(UIUserPanel::UpdateAP(), now) << points << " points, " << elapsed << " s ago";
    }

    m_Account.ActionPointRefreshDate(static_cast<int>(m_Records.m_Now));
    Enter();
    EXPECT_EQ(Text("Points"), "0/30");
    m_Records.m_Now += 300;
    Frames(1.1);
    EXPECT_EQ(Text("Points"), "1/30");

    CoreObjects::GameConfig::InForce(0).setAttribute("ActionPointRecoverSwitch", false);
    EXPECT_EQ(UIUserPanel::UpdateAP(), 0);
}
