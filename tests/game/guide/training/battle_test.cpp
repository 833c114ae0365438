#include "base/format.h"
#include "battle/battle_module.h"
#include "driver/object_query.h"
#include "engine/graphics/screen.h"
#include "guide/training/training_behaviour.h"
#include "guide/training/training_module.h"
#include "tests/game/guide/guide_test.h"

using namespace Guides;

namespace {

struct TrainingBattles : GuideTest
{
    static bool IsRunning() { return WLBattle::Instance && WLBattle::Instance->gameState() == WLBattle::State::NORMAL; }
    static bool IsFreeToAttack()
    {
        return !TrainingBehaviour::Instance->IsRaycastBlocked() && WLBattle::Instance->UnitAwaitingCommand();
    }
    template <class T> static T* Shown()
    {
        const auto found = WLBattle::Instance->Object().GetInChildren<T>();
        return found.empty() ? nullptr : found.front();
    }

    // Taps beside it, twice, presses too long, drags elsewhere, and asks to leave but stays.
    void BeCareless(Vec2 target)
    {
        m_Game.Press(target);
        m_Game.Wait(1);
        m_Game.Release();
        m_Game.TapAt({270, 420});
        m_Game.TapAt({100, 620});
        m_Game.Drag({270, 500}, {400, 300});
        m_Game.Back();
        m_Game.WaitForMessage();
        m_Game.Answer(1);
        m_Game.Wait(0.5);
    }

    // On the open field, every card as soon as it can be paid for.
    void PlayCards()
    {
        WLBattle& battle = *WLBattle::Instance;
        for (int slot = 0; slot < 4 && IsRunning(); ++slot) {
            if (battle.Controller().CanDeploy(slot))
                m_Game.Drag(FromTop(ObjectQuery::Find(Format("Hand/Slot{0}", slot))->WorldPosition()),
                            battle.Scene().ScreenPointOf({slot < 2 ? -3.5f : 3.5f, 0, -2.5f}));
        }
    }
    static Vec2 FromTop(Vec3 point) { return {point.x, Screen::Size().y - point.y}; }

    // Does what the story shows, to the end of the battle. Then it's the player's turn to attack with whatever there
    // is.
    void FollowStory(const std::string& name)
    {
        int shots = 0;
        for (double end = Time::Now() + 200; IsRunning(); m_Game.Wait(0.1)) {
            ASSERT_LT(Time::Now(), end);
            const Ref<TrainingStoryBoard> board = Shown<TrainingStoryBoard>();
            const Ref<UIGesture> hand = Shown<UIGesture>();
            if (hand || (board && board->IsWaitingForTap())) {
                m_Game.Wait(0.3);
                m_Game.Shot(name + "-" + std::to_string(++shots));
            }
            if (hand && hand->DragWay()) {
                const auto [from, to] = *hand->DragWay();
                BeCareless(FromTop(from));
                if (hand)
                    m_Game.Drag(FromTop(from), FromTop(to));
            } else if (hand) {
                const Vec2 target = *ObjectQuery::ScreenPointOf(hand->Object());
                BeCareless(target);
                if (hand)
                    m_Game.TapAt(target);
            } else if (board && board->IsWaitingForTap()) {
                m_Game.TapAt({270, 700});
            } else if (IsFreeToAttack()) {
                m_Game.Wait(0.3); // The story may be about this turn.
                if (IsFreeToAttack())
                    m_Game.Tap("SkillPanel/Attack");
            } else if (!TrainingBehaviour::Instance->IsRaycastBlocked() && m_Game.IsShown("Hand/Slot0")) {
                PlayCards();
            }
        }
    }
};

TEST_F(TrainingBattles, AreWonByACarelessPlayerAndLeadOn)
{
    m_Game.PlayTutorial();
    m_Game.Launch();
    m_Game.WaitUntil("the battle", IsRunning, 60);
    FollowStory("training");
    EXPECT_TRUE(WLBattle::Instance->HasWon());
    EXPECT_EQ(WLModuleManager::Instance->SavedTraining().ModuleName, "TRAINING_LOBBY");

    m_Game.Tap("BATTLE_RESULT/Continue");
    for (m_Game.WaitFor("OPEN_CHEST_WINDOW", 60); m_Game.IsShown("OPEN_CHEST_WINDOW"); m_Game.Wait(0.3))
        m_Game.TapAt(Screen::Size() / 2.0f);
    m_Game.Tap("Battle");
    m_Game.WaitUntil("the second battle", IsRunning, 60);
    FollowStory("advantage");
    EXPECT_TRUE(WLBattle::Instance->HasWon());
    m_Game.Tap("BATTLE_RESULT/Continue");
    m_Game.WaitFor("PageBar/Town", 60);
    EXPECT_TRUE(WLModuleManager::Instance->SavedTraining().Finished);
}

TEST_F(TrainingBattles, TheOpenFieldsIsOfferedAtTheFirstPracticeThere)
{
    m_Game.Reach("pvp");
    m_Game.Tap("PVPPage/Practice");
    m_Game.PointOf("EXERCISE_WINDOW/Training");
    m_Game.Shot("exercise");
    m_Game.Tap("EXERCISE_WINDOW/Field");
    m_Game.WaitForMessage();
    m_Game.Shot("exercise-offer");
    m_Game.Answer(1);
    m_Game.WaitUntil("the battle", IsRunning, 60);
    FollowStory("field");
    EXPECT_TRUE(WLBattle::Instance->HasWon());
    m_Game.Tap("BATTLE_RESULT/Continue");
    m_Game.WaitFor("PageBar/Town", 60);
}

} // namespace
