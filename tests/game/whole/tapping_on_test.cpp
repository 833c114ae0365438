// People tap quickly through texts and rewards, and once too often. Below lies the button that begins a battle, which
// may cost trophies.
#include "driver/object_query.h"
#include "tests/game/guide/guide_test.h"

namespace {

struct TappingOn : GuideTest
{
    // Taps on there until the button has been in reach for a second.
    void TapOn(Vec2 button, double pause)
    {
        float wander = 20;
        for (double inReach = 0; inReach < 1 && !m_Game.IsShown("GEN_MATCH_WINDOW");) {
            m_Game.TapAt(button + Vec2(wander = -wander, 0)); // A thumb doesn't hit the same point twice.
            m_Game.Wait(pause);
            const SceneObject* const battle = ObjectQuery::Find("Town/Battle");
            if (battle && ObjectQuery::TapTargetOf(*battle).Point)
                inReach += pause;
        }
    }
};

TEST_F(TappingOn, BeginsNoBattle)
{
    const auto showLesson = [this](const std::string& blocksTheScreen) {
        EnterLobby();
        Run("- TaskPost: { BlockRaycast: " + blocksTheScreen +
            ", Statement: { ChatOperation: { ContentStringID: 1600024110 } } }");
        m_Game.WaitFor("Screen/Chat");
    };
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"the daily gift",
         [this] {
             m_Game.Reach("welcome");
             m_Game.WaitFor("NEWBIE_LOGIN_REWARD_WINDOW");
             m_Game.Back();
             m_Game.Tap("MONTHLY_LOGIN_REWARD_WINDOW/Receive");
         }},
        {"a chest",
         [this] {
             m_Game.Reach("lobby");
             m_Game.Tap("FreeChest");
             m_Game.WaitFor("OPEN_CHEST_WINDOW");
         }},
        {"a supply point",
         [this] {
             m_Game.Reach("supply");
             m_Game.Tap("SUPPLY_UI/PickUp");
             m_Game.WaitFor("SUPPLY_UI/Reward");
         }},
        {"a lesson", [&] { showLesson("true"); }},
        {"a lesson in passing", [&] { showLesson("false"); }},
    };
    m_Game.Reach("lobby");
    const Vec2 button = m_Game.PointOf("Town/Battle");
    for (const double pause : {0.2, 0.5}) {
        for (const auto& [what, begin] : cases) {
            m_Game.Close();
            begin();
            TapOn(button, pause);
            EXPECT_FALSE(m_Game.IsShown("GEN_MATCH_WINDOW")) << what << ", " << pause;
        }
        m_Game.SkipPastMidnight(); // There are new gifts.
    }
    m_Game.Tap("Town/Battle");
    m_Game.WaitFor("GEN_MATCH_WINDOW");
}

} // namespace
