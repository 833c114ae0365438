#include "tests/game/battle/battle_test.h"
#include "base/format.h"
#include "battle/battle_module.h"
#include "battle/scene/view_space.h"
#include "driver/object_query.h"
#include "engine/graphics/screen.h"
#include "guide/training/locators.h"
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
                EXPECT_TRUE(m_Game.IsShown("Bubble/Next"));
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

// Single beats on the open field, against an opponent who does nothing.
struct TrainingBeats : BattleTest
{
    static constexpr std::int64_t OrbitalStrike = 207020, Sentry = 208420;

    void SetUp() override
    {
        BattleTest::SetUp();
        const std::vector<std::int64_t> cards{OrbitalStrike, 208020, Sentry, 208120, 208520, 207120};
        BattleSession session = Practice(cards, cards);
        for (const int side : {0, 1}) {
            session.Setup.Players[side].Race = KSGlobalEnum::RACE_TYPE::FUSION;
            session.Players[side].AILevels.reset();
        }
        Enter(std::move(session));
        for (KSWardlineAI* const unit : Battle().Units.AliveAIs())
            unit->DeployTime = 1000; // They stay idle.
    }

    static BattleSimulation& Battle() { return const_cast<BattleSimulation&>(WLBattle::Instance->Battle()); }
    static KSWardlineAI& First(int side)
    {
        return **std::ranges::find(Battle().Units.AliveAIs(), side, [](auto* unit) { return unit->Side(); });
    }

    static SceneObject& Tell(const std::string& beats)
    {
        SceneObject& scene = Instantiate(*Template::Decode("Rect: { anchor: stretch }\n"
                                                           "SomeTraining: { Steps: [Story], Blocker: Blocker }\n"
                                                           "children:\n"
                                                           "  - { name: Blocker, Image: { Hits: false } }\n"
                                                           "  - { name: Frames, Rect: { anchor: stretch } }\n"
                                                           "  - { name: Board, template: training/board }\n"
                                                           "  - { name: Story, children: [" +
                                                               beats + "] }\n",
                                                           "test"),
                                         &WLBattle::Instance->Object());
        auto& training = *scene.Get<TrainingBehaviour>();
        training.StartTask(training.DoStory(0, *scene.Find("Story")));
        return scene;
    }
};

TEST_F(TrainingBeats, FramesStayUntilTheirUnitsFallOrForGood)
{
    KSWardlineAI &enemy = First(1), &own = First(0);
    const std::string locateEnemy =
        Format("TrainingUnitLocator: { TargetSide: OpponentSide, TargetID: [{0}] }", enemy.Data.Serial);
    const SceneObject& scene = Tell(
        Format("{ {0}, TrainingUnitMarker: { Mark: training/unit-mark, MarkRoot: Frames, RemoveMethod: OnDead } }, "
               "{ TrainingUnitLocator: { TargetID: [{1}] }, "
               "TrainingUnitMarker: { Mark: training/unit-mark, MarkRoot: Frames, RemoveMethod: None } }, "
               "{ {0}, TrainingWaitUnitDead: {} }, "
               "{ TrainingSceneLocator: { Objects: [Frames] }, TrainingObjectActivity: { Active: false } }",
               locateEnemy, own.Data.Serial));
    const SceneObject& frames = *scene.Find("Frames");
    m_Game.Wait(0.5);
    const std::size_t all = frames.ChildCount();
    EXPECT_GE(all, 2u);

    WLBattle::Instance->Scene().ViewOf(&enemy)->SetVisibleByScale(false); // As during a special attack.
    m_Game.Wait(0.5);
    EXPECT_EQ(frames.ChildCount(), all);
    EXPECT_TRUE(frames.Active());

    Battle().Units.MarkDeadAI(own);
    Battle().Units.MarkDeadAI(enemy);
    m_Game.Wait(0.5);
    EXPECT_EQ(frames.ChildCount(), all - 1);
    EXPECT_FALSE(frames.Active());
}

TEST_F(TrainingBeats, ACardLandsOnTheUnitThatTheLessonIsAboutWhileItLives)
{
    std::vector<Byte2> played;
    WLBattle::Instance->OnEvent.Add(*WLBattle::Instance, [&](const BattleEvent& event) {
        if (event.Type == BattleEvent::Kind::CardPlayed)
            played.push_back(Battle().Grid.FPointToGrid(event.Position));
    });
    const KSWardlineAI& enemy = First(1);
    const FVector3 aim = Battle().Grid.GridToFPoint({3, 7});
    const auto playAt = [&](std::int64_t card, std::int64_t unit) {
        SceneObject& scene = Tell(Format("{ TrainingBattleCardLocator: { TargetID: {0} }, TrainingBattleCardAction: { "
                                         "StoryBoard: Board, Action: DeployCard, "
                                         "DeployLimit: { Modifier: Unit, Unit: {1}, Where: OpponentSide } } }",
                                         card, unit));
        m_Game.WaitUntil(
            "the hand", [&] { return !scene.GetInChildren<UIGesture>().empty(); }, 30);
        const auto [from, to] = *scene.GetInChildren<UIGesture>().front()->DragWay();
        m_Game.Drag({from.x, Screen::Size().y - from.y}, WLBattle::Instance->Scene().ScreenPointOf(ToVec3(aim)));
        m_Game.Wait(1);
        Destroy(&scene);
        return played.empty() ? Byte2() : played.back();
    };
    EXPECT_EQ(playAt(OrbitalStrike, enemy.Data.Serial), Battle().Grid.FPointToGrid(enemy.Position));
    EXPECT_EQ(playAt(Sentry, 1), Byte2(3, 7));
    EXPECT_EQ(played.size(), 2u);
}

TEST_F(TrainingBeats, ACardThatIsHeldAsTheStoryGoesOnIsTakenBack)
{
    bool isPlayed = false;
    WLBattle::Instance->OnEvent.Add(*WLBattle::Instance, [&](const BattleEvent& event) {
        isPlayed = isPlayed || event.Type == BattleEvent::Kind::CardPlayed;
    });
    KSWardlineAI& enemy = First(1);
    Tell(Format("{ TrainingUnitLocator: { TargetSide: OpponentSide, TargetID: [{0}] }, TrainingWaitUnitDead: {} }, "
                "{ TrainingModule: { Delay: 3 } }",
                enemy.Data.Serial));
    m_Game.WaitUntil("the crystals", [] { return WLBattle::Instance->Controller().CanDeploy(1); });
    m_Game.Press(*ObjectQuery::ScreenPointOf(m_Game.WaitFor("Hand/Slot1")));
    m_Game.MoveTo(WLBattle::Instance->Scene().ScreenPointOf({0, 0, -10}));
    m_Game.WaitFor("DeployInfo");
    Battle().Units.MarkDeadAI(enemy);
    m_Game.Wait(0.5);
    m_Game.Release();
    m_Game.Wait(1.5);
    EXPECT_FALSE(isPlayed);
}

TEST_F(TrainingBeats, WhoIsToTapACardCannotPlayItByTheSamePress)
{
    m_Game.WaitUntil("the crystals", [] { return WLBattle::Instance->Controller().CanDeploy(1); });
    const WLBattleCard& card = HandOfPlayer()->GetCardWithIndex(1);
    const std::string locate = Format("TrainingBattleCardLocator: { TargetID: {0} }", card.Card()->Data->Serial);
    Tell("{ " + locate +
         ", TrainingBattleCardAction: { StoryBoard: Board, Action: SelectCard } }, { TrainingModule: { Delay: 3 } }");
    m_Game.Wait(1);
    m_Game.Press(*ObjectQuery::ScreenPointOf(card.Object()));
    m_Game.Wait(1);
    m_Game.MoveTo(WLBattle::Instance->Scene().ScreenPointOf({0, 0, -10}), 0.5);
    m_Game.Release();
    m_Game.Wait(1.5);
    EXPECT_EQ(HandOfPlayer()->Cards().Plays[1], 0);
    EXPECT_EQ(HandOfPlayer()->selectedCard(), &card);
}

TEST_F(TrainingBeats, FindCardsAndTheirParts)
{
    const auto find = [](const std::string& what) -> std::string {
        SceneObject& object = Instantiate(*Template::Decode("TrainingBattleCardLocator: " + what, "test"));
        const SceneObject* const found = object.Get<TrainingObjectLocator>()->GetSingleObject();
        Destroy(&object);
        return found ? found->Name() : "";
    };
    EXPECT_EQ(find("{ Slot: Race, LocateType: Amount }"), "Charges");
    EXPECT_EQ(find("{ LocateType: Amount }"), ""); // Only a race card has charges.
    EXPECT_EQ(find("{ Slot: Ambush }"), "");
}

} // namespace
