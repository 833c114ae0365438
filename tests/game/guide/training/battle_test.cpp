#include "battle/battle_module.h"
#include "guide/training/training_behaviour.h"
#include "guide/training/training_module.h"
#include "tests/game/guide/guide_test.h"

using namespace Guides;

namespace {

struct TrainingBattles : GuideTest
{
    void Enter(const TrainingData& training, bool isExercise)
    {
        m_Game.Reach("lobby");
        WLModuleManager::Instance->LoadTraining(training, isExercise);
        m_Game.WaitUntil(
            "the battle", [] { return WLBattle::Instance && IsRunning(); }, 60);
    }
    static bool IsRunning() { return WLBattle::Instance && WLBattle::Instance->gameState() == WLBattle::State::NORMAL; }
    template <class T> static T* Shown()
    {
        const auto found = WLBattle::Instance->Object().GetInChildren<T>();
        return found.empty() ? nullptr : found.front();
    }

    // Taps beside it, twice, drags elsewhere, and asks to leave but stays.
    void BeCareless()
    {
        m_Game.TapAt({270, 420});
        m_Game.TapAt({100, 620});
        m_Game.Drag({270, 500}, {400, 300});
        m_Game.Back();
        m_Game.WaitForMessage();
        m_Game.Answer(1);
        m_Game.Wait(0.5);
    }

    // Does what the story shows, to the end of the battle. Then it's the player's turn to attack with whatever there
    // is.
    void FollowStory(const std::string& name)
    {
        int shots = 0;
        for (double end = Time::Now() + 400; IsRunning(); m_Game.Wait(0.1)) {
            ASSERT_LT(Time::Now(), end);
            const auto* const board = Shown<TrainingStoryBoard>();
            const auto* const hand = Shown<UIGesture>();
            if (hand || (board && board->IsWaitingForTap())) {
                m_Game.Wait(0.3);
                m_Game.Shot(name + "-" + std::to_string(++shots));
            }
            if (hand) {
                BeCareless();
                if (Shown<UIGesture>() == hand)
                    m_Game.Tap(hand->Object());
            } else if (board && board->IsWaitingForTap()) {
                m_Game.TapAt({270, 700});
            } else if (!board && m_Game.IsShown("SkillPanel/Attack")) {
                m_Game.Tap("SkillPanel/Attack");
            }
        }
    }
};

TEST_F(TrainingBattles, TheFirstIsWonByACarelessPlayerAndLeadsOn)
{
    Enter({.ModuleName = "TRAINING_BATTLE"}, false);
    FollowStory("training");
    EXPECT_TRUE(WLBattle::Instance->HasWon());
    EXPECT_EQ(WLModuleManager::Instance->SavedTraining().Step, 1);
}

} // namespace
