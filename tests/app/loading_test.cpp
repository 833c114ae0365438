// The loading screen from the shipped content: what it covers, its tips, and the policies.
#include "app/start/loading_screen.h"

#include "coreobjects/records/arenas.h"
#include "coreobjects/records/small_tables.h"
#include "engine/services/stored_settings.h"
#include "tests/datacenters/game.h"
#include "tests/ui/windows_test.h"

#include <set>

namespace {

// Provides the game data behind the screen: two arenas with 100 and 200 trophies, and five tips
// that differ in type, arena and prefab.
class Records final : public Game
{
public:
    using Game::SignIn;
    Records()
    {
        std::map<std::int64_t, Fields> texts;
        // Text i reads "tip i", so the tests can tell the tips apart by their numbers.
        for (int i = 1; i <= 5; ++i)
            texts[i] = {{"en_us", "tip " + std::to_string(i)}};
        Load({{"Account", {}},
              {"ArenaConfig", {{1, {{"Arena", 1}, {"Trophy", 100}}}, {2, {{"Arena", 2}, {"Trophy", 200}}}}},
              {"String", texts},
              {"GameTip",
               {{1, {{"StringID", 1}}},
                {2, {{"StringID", 2}, {"Type", 1}, {"Arena", 1}}},
                {3, {{"StringID", 3}, {"Type", 2}}},
                {4, {{"StringID", 4}, {"Arena", 2}}},
                {5, {{"StringID", 5}, {"Prefab", "MISSING"}}}}}});
    }
    // Lets the class be instantiated as a plain member of the fixture, although its base is a
    // test.
    void TestBody() override {}
};

class LoadingScreen : public WindowsTest
{
protected:
    // Each test starts from empty settings, so it sees nothing that another one stored.
    LoadingScreen() { StoredSettings::Open({}); }

    bool Seen(const char* path) const { return m_Loading.Object().Find(path)->ActiveInTree(); }
    // Half a second lets the fade-out finish. Only then does the screen count as gone and may
    // choose another picture and tip.
    void Change()
    {
        m_Loading.Show(false);
        Frames(0.5);
        m_Loading.Show(true);
    }

    Records m_Records;
    // Members are initialised in the order of their declaration: the picture data has to precede
    // the content made from it, and both precede the screen that uses them.
    const std::string m_Png = Picture(1, 1).EncodePng();
    const MemoryContent m_Pictures{{{"pictures/a.png", m_Png}, {"pictures/b.png", m_Png}, {"pictures/c.png", m_Png}}};
    UILoading& m_Loading = *Make(R"(
name: Loading
active: false
Rect: { anchor: stretch }
Group: { Alpha: 0 }
GameTip: { Type: General, Text: Tip, Frame: Tip }
Loading:
  Group: Loading
  Picture: Picture
  Pictures: [a, b, c]
  Warning: Warning
  Version: Version
  PlayerID: PlayerID
  Copyright: Copyright
  Policies: Policies
  AcceptPolicies: Accept
children:
  - { name: Picture, active: false, Rect: { anchor: stretch }, Image: {} }
  - { name: Tip, Label: {} }
  - { name: Warning, Label: {} }
  - { name: Version, active: false, Label: {} }
  - { name: PlayerID, active: false, Label: {} }
  - { name: Copyright, active: false, Label: {} }
  - { name: Policies, active: false, children: [{ name: Accept, Rect: { size: 200 }, Image: {}, Button: {} }] }
)",
                                 &m_Screen)
                                .Get<UILoading>();
};

} // namespace

TEST_F(LoadingScreen, KeepsItsPictureUntilItHasGone)
{
    // Joins the picture's name and the tip, so a change of either one counts.
    const auto picture = [this] {
        return m_Loading.Object().Find("Picture")->Get<Image>()->Sprite()->Name() +
               m_Loading.Object().Find("Tip")->Get<Label>()->Text();
    };
    m_Loading.Show(true);
    m_Loading.DisplayCopyright(true);
    m_Loading.SetPlayerID("Player 7");
    const std::string first = picture();
    // Showing a screen that is already shown must not choose again. Twenty tries make a match by
    // mere chance unlikely.
    for (int i = 0; i < 20; ++i) {
        m_Loading.Show(true);
        EXPECT_EQ(picture(), first);
    }
    std::set<std::string> shown;
    for (int i = 0; i < 20; ++i) {
        Change();
        shown.insert(picture());
    }
    // The same choice may come up twice in a row, so the test only asks for more than one result
    // in twenty rounds.
    EXPECT_GT(shown.size(), 1u);
    EXPECT_FALSE(Seen("Copyright"));
    EXPECT_FALSE(Seen("PlayerID"));
}

TEST_F(LoadingScreen, CoversWhatLiesBehindUntilItFades)
{
    m_Loading.Show(true);
    Frames(0.5);
    EXPECT_EQ(m_Loading.Object().Get<Group>()->Alpha(), 1);
    m_Loading.Show(false);
    // The screen counts as shown until its fade-out has ended.
    EXPECT_TRUE(m_Loading.Show());
    m_Loading.Show(true); // Another change follows immediately.
    // Long enough for the interrupted fade-out to have ended, which must not hide the screen now.
    Frames(0.5);
    EXPECT_TRUE(m_Loading.Show());
    EXPECT_EQ(m_Loading.Object().Get<Group>()->Alpha(), 1);
    m_Loading.Show(false);
    Frames(0.5);
    EXPECT_FALSE(m_Loading.Show());
}

TEST_F(LoadingScreen, TipsSuitThePlayer)
{
    const auto shown = [this] {
        std::set<std::string> tips;
        // One showing gives one tip, so many rounds are needed to collect all that are eligible.
        for (int i = 0; i < 100; ++i) {
            Change();
            tips.insert(m_Loading.Object().Find("Tip")->Get<Label>()->Text());
        }
        return tips;
    };
    // Without a player, only the tips with neither a type nor an arena are left. Tip 5 still shows
    // its text, although its prefab doesn't exist.
    EXPECT_EQ(shown(), (std::set<std::string>{"tip 1", "tip 5"})); // Nobody is signed in.
    // 150 trophies lie between the two arenas' 100 and 200, so tip 2 for arena 1 joins in while
    // tip 4 for arena 2 stays out.
    m_Records.SignIn().Trophy(150);
    EXPECT_EQ(shown(), (std::set<std::string>{"tip 1", "tip 2", "tip 5"}));
}

TEST_F(LoadingScreen, ThePoliciesAreAcceptedOnce)
{
    m_Loading.Show(true);
    EXPECT_FALSE(m_Loading.PoliciesAccepted());
    EXPECT_TRUE(Seen("Warning"));
    m_Loading.ShowPoliciesAcceptancePage(true);
    // The policies page takes the place of the warning, which returns once they are accepted.
    EXPECT_FALSE(Seen("Warning"));
    Frames(0.5);
    // The point has to lie on the Accept button, which is 200 units in size.
    Tap({450, 800});
    EXPECT_TRUE(m_Loading.PoliciesAccepted());
    EXPECT_FALSE(Seen("Policies"));
    EXPECT_TRUE(Seen("Warning"));
}
