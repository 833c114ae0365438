// Plays through the gallery as a player does, with the content that was packed with the build.
#include "driver/object_query.h"
#include "engine/animation/animator.h"
#include "engine/audio/audio_source.h"
#include "engine/graphics/drawing.h"
#include "engine/graphics/screen.h"
#include "engine/ui/controls/toggle.h"
#include "tests/game/game_test.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

namespace {

class GalleryTest : public GameTest
{
protected:
    GalleryTest()
    {
        m_Game.Resize({450, 800});
        m_Game.Reach("gallery");
    }

    SceneObject& At(const std::string& path) { return *m_Game.WaitFor("Gallery/Screen").Find(path); }
    SceneObject& Page(const std::string& path) { return At("Content/" + path); }
    void GoTo(const SceneObject& page)
    {
        m_Game.Tap(At("Tabs").Child(page.SiblingIndex()));
        m_Game.Wait(0.5);
    }
};

} // namespace

TEST_F(GalleryTest, EveryTabShowsItsPage)
{
    const SceneObject& pages = At("Content");
    ASSERT_EQ(pages.ChildCount(), At("Tabs").ChildCount());
    for (std::size_t tab = pages.ChildCount(); tab-- > 0;) {
        GoTo(pages.Child(tab));
        for (std::size_t page = 0; page < pages.ChildCount(); ++page)
            EXPECT_EQ(pages.Child(page).Active(), page == tab);
    }
}

TEST_F(GalleryTest, AliensTurnWithTheFingerAndAttackWhenTapped)
{
    const SceneObject& view = Page("Aliens/View");
    m_Game.Drag({300, 300}, {120, 300});
    m_Game.Wait(1);
    EXPECT_EQ(m_Game.Text("Aliens/Panel/Name"), "Scorch");
    EXPECT_EQ(Page("Aliens/Panel/Races").Get<ToggleGroup>()->Selected(), 1);

    m_Game.TapAt({225, 200});
    const Animator& scorch = *view.Find("Scene/Disc/Scorch")->Get<Animator>();
    EXPECT_EQ(scorch.State(), "Attack");
    m_Game.Wait(2);
    EXPECT_EQ(scorch.State(), "Idle");
}

TEST_F(GalleryTest, CardsComeToTheFrontAndStayInTheDeck)
{
    GoTo(Page("Cards"));
    const SceneObject& card = Page("Cards/Grid/Scorch");
    const SceneObject& front = Page("Cards/Front");
    const std::size_t before = front.ChildCount();
    m_Game.Tap(card);
    m_Game.Wait(0.6);
    EXPECT_TRUE(front.Active());
    EXPECT_EQ(front.ChildCount(), before + 1);
    m_Game.TapAt(*ObjectQuery::ScreenPointOf(At("Tabs").Child(0))); // Lies behind it: the tap closes the card.
    m_Game.Wait(0.6);
    EXPECT_FALSE(front.Active());
    EXPECT_EQ(front.ChildCount(), before);

    const SceneObject& slot = Page("Cards/Deck/Slots").Child(3);
    EXPECT_FALSE(slot.Find("Scorch"));
    m_Game.Drag("Cards/Grid/Scorch", "Deck/Slots/#3");
    EXPECT_TRUE(slot.Find("Scorch"));
    EXPECT_EQ(Page("Cards/Hand").ChildCount(), 0u);
}

TEST_F(GalleryTest, AChestThatIsLeftHalfOpenOpensAgain)
{
    const SceneObject& page = Page("Effects");
    GoTo(page);
    const std::size_t before = page.ChildCount();
    m_Game.Tap(*page.Find("Chest"));
    m_Game.Wait(0.7);
    EXPECT_GT(page.ChildCount(), before);
    GoTo(Page("Aliens"));
    GoTo(page);
    EXPECT_EQ(page.ChildCount(), before);

    const Vec2 chest = m_Game.PointOf("Effects/Chest");
    m_Game.TapAt(chest);
    m_Game.TapAt(chest); // Changes nothing: it is already opening.
    m_Game.Wait(4);
    EXPECT_EQ(m_Game.Text("Effects/Counter/Count"), "155");
}

TEST_F(GalleryTest, EachSoundPlaysByItself)
{
    GoTo(Page("Effects"));
    m_Game.Tap(Page("Effects/Listen"));
    m_Game.Wait(0.6);
    const SceneObject& list = *UIWindowManager::Instance->TopWindow()->Object().Find("Body/All");
    const AudioSource& speaker = *list.Get<AudioSource>();
    m_Game.Shot("gallery-sounds");
    m_Game.Tap(*list.Find("Items/Sound 0"));
    EXPECT_TRUE(speaker.IsPlaying());
    EXPECT_EQ(speaker.Sound()->Name(), m_Game.Text("Sound 0/Caption"));
}

TEST_F(GalleryTest, WindowsOpenAndQuestionsGetTheirAnswer)
{
    GoTo(Page("Windows"));
    m_Game.Tap(Page("Windows/Sections/Open").Child(1).Child(0));
    m_Game.Wait(0.6);
    const SceneObject& window = UIWindowManager::Instance->TopWindow()->Object();
    m_Game.Tap(*window.Find("Window/Close"));
    EXPECT_EQ(UIWindowManager::Instance->Count(), 0);
    m_Game.Wait(0.6);

    m_Game.Tap(Page("Windows/Sections/Say").Child(2).Child(1));
    m_Game.Wait(0.4);
    const SceneObject& bubble = *UIWindowManager::FindWindow("Bubble")->Object().Find("Frame");
    EXPECT_TRUE(bubble.ActiveInTree());
    m_Game.TapAt({1, 1}); // A tap anywhere closes it.
    m_Game.Wait(0.4);
    EXPECT_FALSE(bubble.ActiveInTree());

    const UIMessage& box = *UIMessage::Instance;
    m_Game.Tap(Page("Windows/Sections/Say").Child(1).Child(0));
    m_Game.Wait(0.4);
    m_Game.Answer(2);
    m_Game.Wait(0.1);
    EXPECT_TRUE(box.isShown()); // It has a detail text.
    m_Game.Answer(1);
    EXPECT_FALSE(box.isShown());
}

TEST_F(GalleryTest, ATapOnTheGemShootsAtIt)
{
    GoTo(Page("Scene"));
    const SceneObject& range = *World::Current().Root().Find("Range");
    const SceneObject& target = *range.Find("Target");
    const Vec2 size = Screen::Size();
    const Vec2 at = range.Find("Rig/Camera")->Get<Camera>()->PointOf(target.WorldPosition(), size.x / size.y) * size;
    m_Game.TapAt(at);
    EXPECT_TRUE(range.Find("Shot"));
    m_Game.Wait(0.45);
    m_Game.Shot("gallery-scene");
    EXPECT_TRUE(target.Get<Animator>()->Playing("Flinch"));
    EXPECT_TRUE(range.Find("Burst") && !range.Find("Shot"));

    GoTo(Page("Cards"));
    EXPECT_FALSE(World::Current().Root().Find("Range"));
    EXPECT_TRUE(m_Game.WaitFor("Gallery").Find("Backdrop")->Active());
}
