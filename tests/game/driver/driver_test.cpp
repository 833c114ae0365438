// What the other tests of the whole game rely on.
#include "driver/object_query.h"
#include "driver/random_input.h"
#include "engine/core/assets/package.h"
#include "engine/core/assets/templates.h"
#include "engine/graphics/drawing.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/input_field.h"
#include "kit/guide_flags.h"
#include "net/client/all_requests.h"
#include "server/economy/goods.h"
#include "tests/game/game_test.h"
#include "tests/server/pvp/cleared_stages.h"
#include "tests/server/test_client.h"
#include "ui/widgets/event_listener.h"

namespace {

class Driving : public GameTest
{
protected:
    static SceneObject& Make(const std::string& yaml) { return Instantiate(*Template::Decode(yaml, "test")); }

    template <class Action> static std::string FailureOf(Action action)
    {
        try {
            action();
        } catch (const Driver::Failure& failure) {
            return failure.what();
        }
        return "no failure";
    }
};

} // namespace

TEST_F(Driving, SaysWhyATapFails)
{
    Make(R"(
name: Form
Canvas: {}
children:
  - { name: Covered, Rect: { size: 100 }, Image: {}, Button: {} }
  - { name: Lid, Rect: { size: 200 }, Image: {} }
  - { name: Locked, Rect: { position: [0, 300] }, Image: {}, Button: { Interactable: false } }
  - { name: Far, Rect: { position: [3000, 0] }, Image: {}, Button: {} }
  - { name: Hidden, active: false }
)");
    const std::pair<const char*, const char*> cases[] = {
        {"Form/Covered", "the tap would hit 'Form/Lid'"},
        {"Locked", "it isn't interactable"},
        {"Form/#3", "it is off the screen"},
        {"Form/Hidden/Deeper", "'Form' has no active 'Hidden'; its children: Covered Lid Locked Far Hidden(inactive)"}};
    for (const auto& one : cases) {
        const std::string failure = FailureOf([&] { m_Game.Tap(one.first); });
        EXPECT_TRUE(failure.ends_with(one.second)) << failure;
    }
}

TEST_F(Driving, ScrollsAListToItsEndAndTapsThere)
{
    const SceneObject& screen = Make(R"(
Canvas: {}
children:
  - name: List
    Rect: { size: [600, 800] }
    Image: {}
    Mask: {}
    ScrollView: { Content: Rows }
    children:
      - name: Rows
        Rect: { size: [600, 5000] }
        children: [{ name: Last, Rect: { anchor: bottom }, Image: {}, Button: {} }]
)");
    int taps = 0;
    Button& last = *screen.Find("List/Rows/Last")->Get<Button>();
    last.OnClick.Add(last, [&] { ++taps; });
    m_Game.ScrollTo("List/Last");
    m_Game.Tap("List/Last");
    EXPECT_EQ(taps, 1);
}

TEST_F(Driving, FindsWhereACameraShowsAnObject)
{
    Make("Camera: { FieldOfView: 90 }");
    SceneObject& object = Make("position: [0, 5, 10]");
    EXPECT_NEAR(m_Game.PointOf(object).x, 270, 0.1);
    EXPECT_NEAR(m_Game.PointOf(object).y, 240, 0.1);
    EXPECT_FALSE(ObjectQuery::ScreenPointOf(Vec3(0, 5, -10)));
}

TEST_F(Driving, TapsAColliderInASceneView)
{
    const SceneObject& screen = Make(R"(
Canvas: {}
children:
  - name: View
    Rect: { position: [100, 300], size: [600, 400] }
    Image: {}
    SceneView: {}
    children:
      - { Camera: {}, PhysicsRaycaster: {} }
      - { name: Ball, position: [2, -1, 10], SphereCollider: { Center: [0, 2, 0], Radius: 0.2 } }
)");
    int taps = 0;
    UIEventListener::Get(*screen.Find("View/Ball")).onClick = [&](SceneObject&) { ++taps; };
    m_Game.Tap("View/Ball");
    EXPECT_EQ(taps, 1);
}

TEST_F(Driving, TypesIntoAField)
{
    Content::MountShipped();
    const SceneObject& form = Make("Canvas: {}\nchildren: [{ name: Name, template: controls/input }]");
    m_Game.Type("Name", "Vega");
    m_Game.Type("Name", "Juno");
    EXPECT_EQ(form.Child(0).Get<InputFieldEx>()->text(), "Juno");
}

TEST_F(Driving, TheAccountAndTheLanguageSurviveARestartOfBothPrograms)
{
    Language("de_dd");
    m_Game.Reach("lobby");
    const std::int64_t account = WLClient::AccountSerial();
    EditPlayer([](ServerPlayer& player) { player.Account.Gold(765); });
    m_Game.WaitForText("Strip/Gold", "765");
    const std::string caption = m_Game.Text("PageBar/Cards");
    EXPECT_EQ(caption, "Karten");

    TestClient other(m_Server);
    other.LogIn();
    EXPECT_NE(other.ID, account);

    m_Game.SkipPastMidnight();
    EXPECT_EQ(m_Server->UtcSeconds() / 60 % (24 * 60), 1);
    RestartBoth();
    EXPECT_EQ(WLClient::AccountSerial(), account);
    EXPECT_EQ(m_Game.Text("Strip/Gold"), "765");
    EXPECT_EQ(m_Game.Text("PageBar/Cards"), caption);
    m_Game.Shot("lobby-german");
    m_Game.Resize({1280, 720});
    m_Game.Shot("lobby-wide");
}

// Lessons and questions that a new player doesn't meet.
TEST_F(Driving, ReachesItsStopsWithAnExperiencedPlayer)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        SetClearedStages(player.Account, 4);
        player.Account.Tutorial_SpecialSteps(0x400);                  // Only the campaign was explained.
        Grant(player, {.Things = {{{"ChestConfig", 520001001}, 3}}}); // The slots are full.
    });
    for (const char* const stop : {"campaign", "branch", "victory", "battle"}) {
        GuideFlags::ForgetAll();
        m_Game.Close();
        RestartServer();
        m_Game.Reach(stop);
    }
}

TEST_F(Driving, RandomInputOpensWindowsAndCausesNoError)
{
    m_Game.Reach("lobby");
    EXPECT_GT(PlayAtRandom(m_Game, 1, 60).size(), 3u);
}
