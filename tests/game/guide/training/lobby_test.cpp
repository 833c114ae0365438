/*
 * Takes a new player through the training from one module to the next, then checks parts of the
 * training lobby on small scenes built from text. The first test reads the name of the current
 * module after each stage and again after a restart, so it shows where an interrupted player comes
 * back. The other two write the saved training by hand, build a scene and call the lobby component
 * themselves. In these the saved training has to be in place before the component is called, since
 * the expected display and the final state follow from it.
 */
#include "app/module_manager.h"
#include "battle/battle_module.h"
#include "cards/page/card_page.h"
#include "coreobjects/records/player/player_entities.h"
#include "guide/training/training_lobby.h"
#include "lobby/chest_reveal.h"
#include "net/protocol/messages/chests.h"
#include "server/economy/goods.h"
#include "tests/game/guide/guide_test.h"

using namespace Guides;

namespace {

struct TrainingLobbies : GuideTest
{
    static constexpr std::string_view FirstChest = "520200001";

    // The module that the game opens with, once the player can do something there.
    std::string Resume()
    {
        // The game is closed before the server restarts and launched after it, so the module that
        // comes up can rest on nothing but what was stored.
        m_Game.Close();
        RestartServer();
        m_Game.Launch();
        return Module();
    }
    std::string Module()
    {
        // A battle counts as ready when it has reached NORMAL, not as soon as its module is
        // loaded. Callers rely on this, because SkipBattle taps a button of the running battle
        // right after.
        m_Game.WaitUntil(
            "a module",
            [] {
                const WLModuleManager& modules = *WLModuleManager::Instance;
                return modules.current() && !modules.isLoading() &&
                       (!WLBattle::Instance || WLBattle::Instance->gameState() == WLBattle::State::NORMAL);
            },
            60);
        return WLModuleManager::Instance->current()->Object().Name();
    }
    void SkipBattle()
    {
        // Leaving takes two steps, the button and then the second answer to the message. The end
        // shows in WLBattle::Instance becoming null, so the next call of Module() no longer looks
        // at the old battle.
        m_Game.Tap("Quit/Leave");
        m_Game.WaitForMessage();
        m_Game.Answer(2);
        m_Game.WaitUntil("the end of the battle", [] { return !WLBattle::Instance; });
    }
    void OpenChest()
    {
        m_Game.WaitFor("OPEN_CHEST_WINDOW");
        // The number of taps a chest needs isn't assumed: it is tapped about three times a second
        // until its window is gone.
        while (m_Game.IsShown("OPEN_CHEST_WINDOW")) {
            m_Game.TapAt({270, 900});
            m_Game.Wait(0.3);
        }
    }
};

TEST_F(TrainingLobbies, ANewPlayerGoesThroughTheTrainingWhereverItIsInterrupted)
{
    m_Game.PlayTutorial();
    m_Game.Launch();
    EXPECT_EQ(Module(), "TRAINING_BATTLE");
    EXPECT_EQ(Resume(), "TRAINING_BATTLE");

    // This is set up before the battle ends, so that it is in place when the chest is asked for.
    // The chest window has to appear although the answer got lost.
    LoseAnswerTo<WLClient::NetTutorialChest>();
    SkipBattle();
    EXPECT_EQ(Module(), "TRAINING_LOBBY");
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    m_Game.Shot("training-chest");
    OpenChest();
    m_Game.WaitFor("Board/Bubble");
    m_Game.Wait(1);
    m_Game.Shot("training-lobby");

    // The chest is given once, and full slots are no obstacle.
    const std::size_t cards = Player().Account.CardBackpack().size();
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"ChestConfig", 520001001}, 4}}}); });
    EXPECT_EQ(Resume(), "TRAINING_LOBBY");
    m_Game.WaitFor("Board/Bubble");
    EXPECT_FALSE(ChestReveal::IsPending());
    EXPECT_EQ(Player().Account.CardBackpack().size(), cards);
    // The record is a list of numbers, so equality with the one ID also rules out a second entry.
    EXPECT_EQ(Player().Account.TutorialRecord(), FirstChest);

    m_Game.Tap("Battle");
    m_Game.WaitUntil("the battle", [] { return WLBattle::Instance != nullptr; });
    EXPECT_EQ(Module(), "TRAINING_BATTLE");
    // Interrupting the second battle leads back to the lobby before it, whereas the first battle
    // resumed into itself.
    EXPECT_EQ(Resume(), "TRAINING_LOBBY");
    m_Game.Tap("Battle");
    m_Game.WaitUntil("the battle", [] { return WLBattle::Instance != nullptr; });
    // Called for its waiting alone: the battle exists by now, but SkipBattle needs it to be
    // running.
    Module();
    SkipBattle();
    EXPECT_EQ(Module(), "LOBBY");
    EXPECT_EQ(Resume(), "LOBBY");
}

TEST_F(TrainingLobbies, ShowHowFarThePlayerIs)
{
    EnterLobby();
    std::string names, rewards, objects;
    // Builds three lists that must agree in their names. For A they hold the step "A", a reward
    // that refers to "Done A" and "Next A", and an object A with these two as children.
    for (const char name : std::string_view("ABCDE")) {
        const std::string frame(1, name);
        names += frame + ", ";
        rewards += "{ Frame: " + frame + ", Complete: Done " + frame + ", Next: Next " + frame + " }, ";
        objects += "{ name: " + frame +
                   ", Image: {}, TrainingLobbyStep: { CurrentStep: 3, TotalStep: 8 }, children: [" + "{ name: Done " +
                   frame + " }, { name: Next " + frame + " }] }, ";
    }
    SceneObject& scene =
        Instantiate(*Template::Decode("Rect: {}\nTrainingLobby: { Steps: [" + names + "], Rewards: [" + rewards +
                                          "], Progress: Bar, ProgressText: Text, Description: Text }\nchildren: [" +
                                          objects + "{ name: Bar, Rect: {} }, { name: Text, Label: {} }]",
                                      "test"));
    // Step 2 counts from zero, so it is C.
    WLModuleManager::Instance->SavedTraining({"Some", 2, false});
    auto& lobby = *scene.Get<TrainingLobby>();
    lobby.RefreshGUI();
    lobby.AssignChest();
    // All steps carry 3 of 8, and 3 / 8 = 0.375 has an exact float value, so comparing with
    // equality is sound here.
    EXPECT_EQ(scene.Find("Bar")->Get<RectTransform>()->AnchorMax().x, 0.375f);

    // Writes the state of a frame as marks behind its letter: + if Done is active, ! if Next is
    // active, - if the image has no red left. With step 2 saved, A to C are done, C also shows
    // what comes next, D is plain and E is dark.
    std::string shown;
    for (const std::string frame : {"A", "B", "C", "D", "E"})
        shown += frame + (scene.Find(frame + "/Done " + frame)->Active() ? "+" : "") +
                 (scene.Find(frame + "/Next " + frame)->Active() ? "!" : "") +
                 (scene.Find(frame)->Get<Image>()->Tint().R == 0 ? "-" : "");
    EXPECT_EQ(shown, "A+B+C+!DE-");
    EXPECT_EQ(TimesSent<WLClient::NetTutorialChest>(), 0); // This one has no chest.
}

TEST_F(TrainingLobbies, StoriesMarkCardsAndChestsWaitForWindowsAndLeadOn)
{
    // The window is closed again before the story starts. The later tap on its Close button
    // therefore works only if the story's first beat has brought it back.
    m_Game.Reach("settings");
    m_Game.Tap("SETTING_WINDOW/Close");
    m_Game.WaitUntilGone("SETTING_WINDOW");
    SceneObject& scene = Instantiate(*Template::Decode(R"(
Rect: {}
TrainingLobby: { Steps: [Story], Blocker: Blocker }
children:
  - { name: Blocker, Image: { Hits: false } }
  - { name: Note }
  - name: Story
    TrainingLobbyStep: { NextStep: { Finished: true } }
    children:
      - name: Settings
        TrainingSceneLocator: { Objects: [Windows/Screen/SETTING_WINDOW] }
        TrainingLobbyWaitWindow: {}
        TSMObjectActivity: { ActiveObjects: [Note] }
        TSMChestMarker: { ChestID: 520001001, Mark: training/unit-mark, MarkOnLeave: true }
      - name: Card
        TrainingLobbyCardLocator: { TargetID: 202320 }
        TrainingObjectActivity: { Active: false }
        TSMNextStepActivity: {}
)",
                                                       "test"));
    WLModuleManager::Instance->SavedTraining({"LOBBY", 0, false});
    auto& lobby = *scene.Get<TrainingLobby>();
    // The qualified name calls the base class's version, even where TrainingLobby has its own.
    lobby.TrainingBehaviour::Initial();
    m_Game.Wait(1);
    EXPECT_TRUE(scene.Find("Note")->Active());
    // With MarkOnLeave the mark waits for the end of the beat, and the beat lasts as long as the
    // window is open. The note is the opposite case: on during the beat, off after it.
    EXPECT_FALSE(m_Game.IsShown("Chests/Mark"));
    m_Game.Tap("SETTING_WINDOW/Close");
    m_Game.WaitFor("Chests/Mark");
    EXPECT_FALSE(scene.Find("Note")->Active());
    m_Game.WaitUntil("the next step", [] { return WLModuleManager::Instance->isLoading(); });
    EXPECT_FALSE(UICardPage::Instance->FindCard(202320)->Object().Active());
    // The saved training began with false as its last value; the NextStep entry of the story is
    // what turns it to finished.
    EXPECT_TRUE(WLModuleManager::Instance->SavedTraining().Finished);
}

} // namespace
