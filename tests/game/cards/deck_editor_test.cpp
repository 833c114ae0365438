#include "app/module_manager.h"
#include "cards/page/player_deck.h"
#include "driver/object_query.h"
#include "engine/ui/pointers.h"
#include "lobby/lobby.h"
#include "tests/game/cards/cards_test.h"
#include "ui/widgets/transform_restorable.h"

namespace {

using WLClient::NetUpdateDeck;

Routine HoldTheSlot(double seconds) { co_await Seconds(seconds); }

TEST_F(CardsTest, AChangedDeckSurvivesARestart)
{
    GiveCards(Gob, 3);
    GiveCards(Aquila, 1);
    GiveCards(Vega, 2);
    m_Game.Shot("cards");
    m_Game.Tap("Decks/#2");
    TapCard(Gob);
    m_Game.PointOf("Focus/Use");
    m_Game.Shot("cards-focus");
    m_Game.Tap("Focus/Use");
    m_Game.Tap("DeckSlots/#0");
    EXPECT_EQ(m_Game.Text("Hint/Text"), WLLocalization::Get(1090001));
    m_Game.Wait(2.5);
    m_Game.Shot("cards-using");
    LoseRequest<NetUpdateDeck>();
    m_Game.Tap("DeckSlots/#2");
    const std::vector<std::int64_t> changed{Cannon, Vega, Gob, Lyra};
    EXPECT_EQ(ShownCards(), changed);
    m_Game.Wait(5);

    RestartBoth();
    m_Game.Tap("PageBar/Cards");
    EXPECT_EQ(UICardPage::Instance->Deck().currentIndexOfDeck(), 2);
    EXPECT_EQ(ShownCards(), changed);
    EXPECT_TRUE(m_Game.Text("AverageCost").ends_with(" 3.5"));
    m_Game.Tap("Decks/#0");
    EXPECT_EQ(ShownCards(), (std::vector{Cannon, Vega, Grumm, Lyra}));
    m_Game.ScrollTo(Format("Card_{0}", Aquila));
    m_Game.Shot("cards-end");
}

TEST_F(CardsTest, ACardThatTheGuidePointsAtStaysThereWhileRecordsArrive)
{
    SceneObject& card = UICardPage::Instance->FindCard(Grumm)->Object();
    SceneObject& front = UILobby::Instance->Object();
    card.Add<TransformRestorable>().StoreAndSetParent(front);
    GiveCards(Grumm, 1);
    m_Game.Wait(0.5);
    UICardPage::Instance->Deck().Arrange(true); // As after a late answer to a changed deck.
    EXPECT_EQ(card.Parent(), &front);
    card.Get<TransformRestorable>()->RestoreAndDestroy();
    m_Game.Wait(0.5);
    EXPECT_TRUE(card.IsWithin(UICardPage::Instance->Object()));
}

TEST_F(CardsTest, TheAverageCostCountsTheSlotThatTheGuidePointsAt)
{
    SceneObject& slot = m_Game.WaitFor("DeckSlots/#1");
    const std::string cost = m_Game.Text("CardPage/AverageCost");
    slot.Add<TransformRestorable>().StoreAndSetParent(UILobby::Instance->Object());
    GiveCards(Grumm, 1);
    m_Game.Wait(0.5);
    EXPECT_EQ(m_Game.Text("CardPage/AverageCost"), cost);
    slot.Get<TransformRestorable>()->RestoreAndDestroy();
}

TEST_F(CardsTest, ACommitWaitsForABusyLobbyAndARefusedOneIsTakenBack)
{
    GiveCards(Rifle, 1);
    UICardDeck& deck = UICardPage::Instance->Deck();
    UILobby::Instance->DoWork(HoldTheSlot(4));
    deck.UseCard(Rifle);
    m_Game.Tap("DeckSlots/#0");
    m_Game.Tap("Decks/#1");
    EXPECT_EQ(TimesSent<NetUpdateDeck>(), 0);
    m_Game.Wait(5);
    EXPECT_EQ(TimesSent<NetUpdateDeck>(), 1);
    EXPECT_EQ(Player().Account.Deck(), 1);
    m_Game.Tap("Decks/#0");
    EXPECT_EQ(ShownCards()[0], Rifle);

    // The server doesn't know that the player has this card.
    GiveCards(Gob, 1);
    deck.UseCard(Gob);
    const CoreIDs backpack = Player().Account.CardBackpack();
    m_Game.PointOf("DeckSlots/#1");
    Player().Account.CardBackpack(WithoutID(backpack, backpack[backpack.size() - 1]));
    m_Game.Tap("DeckSlots/#1");
    m_Game.Wait(1);
    EXPECT_EQ(ShownCards(), (std::vector{Rifle, Vega, Grumm, Lyra}));
}

TEST_F(CardsTest, CancellingAUseSendsNothing)
{
    GiveCards(Gob, 1);
    TapCard(Gob);
    m_Game.Tap("Focus/Use");
    m_Game.Tap("Using/Cancel");
    m_Game.WaitFor(Format("Aliens/Card_{0}", Gob));
    EXPECT_EQ(TimesSent<NetUpdateDeck>(), 0);
}

TEST_F(CardsTest, TheRaceEmblemDescribesTheRaceAndChoosingItChangesNothing)
{
    m_Game.Tap("Races/Human/About");
    m_Game.PointOf("Toolbar/Use");
    m_Game.Wait(0.5);
    m_Game.Shot("card-race");
    EXPECT_FALSE(m_Game.IsShown("Toolbar/Upgrade") || m_Game.IsShown("NotFound"));
    m_Game.Tap("Toolbar/Use");
    m_Game.WaitUntilGone("CARDINFO_WINDOW");

    UIDeckRaces& races = UICardPage::Instance->Deck().Races();
    races.selectedRaceAssetID(KSGlobalDefine::DEVIL_TOWER_CARD_ID); // The page doesn't offer it.
    EXPECT_EQ(races.selectedRaceAssetID(), KSGlobalDefine::HUMAN_TOWER_CARD_ID);
    EXPECT_EQ(TimesSent<NetUpdateDeck>(), 0);
}

TEST_F(CardsTest, ARaceCardStartsAPractice)
{
    m_Game.Tap("Races/Human/About");
    m_Game.PointOf("Toolbar/Use");
    EXPECT_FALSE(m_Game.IsShown("Toolbar/Exercise"));
    m_Game.WaitFor("Toolbar").Find("Exercise")->Active(true); // As a guide may do.
    m_Game.Tap("Toolbar/Exercise");
    m_Game.WaitUntilGone("CARDINFO_WINDOW");
    m_Game.WaitUntil("the practice", [] { return WLModuleManager::Instance->IsExerciseTraining(); });
}

TEST_F(CardsTest, TheUnlockPanelCountsTheAliensAndLeavesAfterItsAnimation)
{
    EXPECT_FALSE(m_Game.IsShown("Editor/Unlock"));
    GiveCards(Gob, 1);
    UICardDeck& deck = UICardPage::Instance->Deck();
    deck.StartTask(deck.UnlockDataBase());
    EXPECT_TRUE(m_Game.Text("Editor/Unlock/Bar").starts_with("4/"));
    m_Game.Shot("cards-unlock");
    m_Game.WaitUntilGone("Editor/Unlock", 3);
    TapCard(Gob);
    m_Game.PointOf("Focus/Use");
}

TEST_F(CardsTest, APlayersDeckIgnoresACardBeyondItsSlots)
{
    const auto look = LoadAsset<Template>("cards/player-deck");
    UIPlayerDeck& deck = *Instantiate(*look, &UICardPage::Instance->Object()).Get<UIPlayerDeck>();
    deck.Name("Nova");
    deck.Guild("Night Watch");
    deck.Trophy(1234);
    ExpectError("out of image index");
    const std::int64_t cards[] = {Cannon, Vega, Grumm, Lyra, Gob};
    for (std::size_t i = 0; i < std::size(cards); ++i)
        deck.SetCard(i, cards[i], 8);
    EXPECT_EQ(m_Game.WaitFor("PlayerDeck/Cards/#3").Get<UICardInfoVisual>()->AssetID().ID, Lyra);
    m_Game.Shot("player-deck");
}

TEST_F(CardsTest, OwnedCardsComeFirstInEverySortOrderAndEachIsListedOnce)
{
    GiveCards(Gob, 1);
    GiveCards(Azhur, 1);
    GiveCards(201120, 1);
    EditPlayer([](ServerPlayer& player) { HeldCard(player.Account, Gob).entityData()->Lv(3); });
    const std::vector<std::int64_t> orders[] = {
        {Gob, 201120, Azhur}, {201120, Azhur, Gob}, {Azhur, Gob, 201120}, {Gob, 201120, Azhur}};
    for (const auto& order : orders) { // By level, subtype, rarity, and level again.
        const auto shown = ShownCards(7);
        EXPECT_EQ(std::vector(shown.begin() + 4, shown.end()), order);
        m_Game.Tap("Tools/Sort");
    }
    const auto& cards = UICardPage::Instance->Cards();
    EXPECT_EQ(std::ranges::adjacent_find(cards, {}, [](const auto& card) { return card->ID(); }), cards.end());
}

TEST_F(CardsTest, ANewCardIsMarkedUntilItIsLookedAt)
{
    GiveCards(Gob, 1);
    m_Game.WaitFor(Format("Card_{0}/New", Gob));
    EXPECT_FALSE(m_Game.IsShown("DeckSlots/New"));
    m_Game.WaitFor("PageBar/Cards/NewCards/Mark");
    TapCard(Gob);
    m_Game.Tap("Focus/Info");
    m_Game.Tap("CARDINFO_WINDOW/Back");
    EXPECT_FALSE(m_Game.IsShown(Format("Card_{0}/New", Gob)));
    m_Game.WaitUntilGone("PageBar/Cards/NewCards/Mark");
}

TEST_F(CardsTest, HoldingACardShowsItsBriefAndOpensNothing)
{
    m_Game.Press(m_Game.PointOf("DeckSlots/#3"));
    m_Game.Wait(0.8);
    EXPECT_FALSE(m_Game.IsShown("Brief/Bubble"));
    m_Game.Wait(0.4);
    EXPECT_EQ(m_Game.Text("Brief/Rows/#0"), std::to_string(Health(Lyra)));
    m_Game.Shot("cards-brief");
    m_Game.Release();
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("Brief/Bubble") || m_Game.IsShown("CARDINFO_WINDOW"));
    m_Game.Tap("Tools/Advantages");
    m_Game.PointOf("ADVANTAGE_UI/Close");
    m_Game.Shot("advantages");
}

TEST_F(CardsTest, ACardsBriefGrowsWithThePressWhereTheDeviceFeelsIt)
{
    World::Current().Get<Pointers>().HasPressure(true);
    const Vec2 card = m_Game.PointOf("DeckSlots/#3");
    const auto touch = [&](PointerInput::Phase phase, float pressure) {
        World::Current().Get<Input>().Add(PointerInput{phase, card, {0, 0}, 1, pressure});
        m_Game.Wait(0.2);
        const SceneObject* const bubble = ObjectQuery::Find("Brief/Bubble");
        return bubble ? bubble->Scale().x : 0;
    };
    using Phase = PointerInput::Phase;
    EXPECT_NEAR(touch(Phase::Down, 0.2f), 0, 0.02f);
    EXPECT_NEAR(touch(Phase::Move, 0.625f), 0.5f, 0.01f);
    EXPECT_EQ(touch(Phase::Move, 1), 1);
    EXPECT_EQ(touch(Phase::Up, 0), 0);
    EXPECT_FALSE(m_Game.IsShown("CARDINFO_WINDOW"));

    touch(Phase::Down, 0.5f);
    touch(Phase::Up, 0);
    EXPECT_TRUE(m_Game.IsShown("CARDINFO_WINDOW")); // A light tap stays one.
}

TEST_F(CardsTest, AGuideCanFindACardAndScrollToIt)
{
    GiveCards(Aquila, 1);
    m_Game.Wait(1);
    UICardPage& page = *UICardPage::Instance;
    const auto viewOf = [&](std::int64_t card) {
        const CoreIDs owned = Player().Account.CardBackpack();
        return page.FindCardWithEntityID(
            Player().Server.Records.FindByTemplate<CoreObjects::CardEntity>(owned, card)->SerialNumber());
    };
    ASSERT_EQ(viewOf(Aquila), page.FindCard(Aquila));
    EXPECT_EQ(page.FindCardWithEntityID(-99999), nullptr);

    const auto isInView = [](const UICard& card) { return ObjectQuery::TapTargetOf(card.Object()).Point.has_value(); };
    const UICard &top = *page.Deck().Cards().front(), &bottom = *page.Deck().Cards().back();
    EXPECT_FALSE(isInView(bottom));
    page.Deck().SmoothScrollTo(bottom);
    m_Game.Wait(1.5);
    EXPECT_TRUE(isInView(bottom));
    EXPECT_FALSE(isInView(top));
    page.Drag2Stall(*RectTransform::Of(top.Object()));
    m_Game.Wait(1.5);
    EXPECT_TRUE(isInView(top));
}

} // namespace
