/*
 * Plays cards through a CardController on a running battle. The controller only sends words, so
 * between Deploy and Confirm a test sees a card that is reserved but not yet paid for:
 * GetCurrentCost has already dropped while the battle's own crystals have not. Confirm hands the
 * words to the battle, which checks them again and may refuse. Other tests skip the controller and
 * give the battle forged words directly. Deal has to run first, since it creates both the battle
 * and the controller.
 */
#include "tests/simulation/battle_bench.h"

#include "simulation/cards/card_controller.h"

// The local deck has the cards 1000 to 1006. Action words wait in m_Sent until the test confirms them.
class Hand : public BattleBench
{
protected:
    // Slots 0 to 3 are the hand. The race card has a slot of its own, and so has the card that the
    // human race card sets aside.
    static constexpr int RaceSlot = 4, AmbushSlot = 5;

    void Deal(KSGlobalEnum::RACE_TYPE race = KSGlobalEnum::RACE_TYPE::HUMAN, std::size_t cards = 7)
    {
        std::vector<int> deck{Tower, Spell, Dummy, Dummy, Dummy, Dummy, Dummy};
        // Cuts cards off the end. More than 7 would add zeros, which are no units.
        deck.resize(cards);
        Deck(0, deck);
        // Has to follow Deck, which gives the card a Count of 1, and precede Begin, which compiles
        // the tables.
        Row("Card", 1002, {{"Count", 3}, {"DeployTime", 1.0}, {"SPCard", Dummy}});
        m_Setup.Players[0].Race = race;
        m_Player.emplace(Begin({}, {Dummy}), Me, [this](KSLSAction word) { m_Sent.push_back(word); });
    }

    void Confirm()
    {
        // The list is emptied before the first word is played, so a word sent meanwhile waits for
        // the next Confirm and doesn't disturb the loop.
        for (const KSLSAction word : std::exchange(m_Sent, {}))
            m_Battle->Do(word);
    }

    // "hand | next | queue", by deck position.
    std::string Order() const
    {
        // "0123|4|56" means that the hand holds the first four cards of the deck, the fifth comes
        // next and two more queue. An empty place is "-".
        const PlayerBattleCards& cards = m_Player->Cards();
        const auto name = [](const DeckCard* card) { return card ? std::to_string(card->Position.Index) : "-"; };
        std::string order;
        for (const DeckCard* const card : cards.HandCards)
            order += name(card);
        order += "|" + name(cards.NextCard) + "|";
        for (const DeckCard* const card : cards.Queue)
            order += name(card);
        return order;
    }

    int Crystals() const { return m_Battle->Cost.CurrCost(Me); }
    KSWardlineAI& Newest() { return U(m_Battle->Units.Count() - 1); }

    std::optional<CardController> m_Player;
    std::vector<KSLSAction> m_Sent;
};

TEST_F(Hand, ADeckOfFourDealsNothing)
{
    Deal(KSGlobalEnum::RACE_TYPE::HUMAN, 4);
    // Four cards could fill the hand, but none would be left to come next. Five are enough, as
    // other tests here show.
    EXPECT_EQ(Order(), "----|-|");
    EXPECT_FALSE(m_Player->Cards().IsDealt() || m_Player->Deploy(0, {}) || m_Player->CanDeploy(RaceSlot));
}

TEST_F(Hand, APlayedCardIsReservedThenPaidAndGoesToTheBack)
{
    Deal();
    EXPECT_EQ(Order(), "0123|4|56");
    const int units = m_Battle->Units.Count();
    ASSERT_TRUE(m_Player->Deploy(2, {2, 0, -6}));
    EXPECT_EQ(std::pair(Crystals(), m_Player->GetCurrentCost()), std::pair(5, 2));
    // Slot 2 is already on its way, and slot 3 costs 3 when only 2 crystals are unreserved.
    EXPECT_FALSE(m_Player->Deploy(2, {}) || m_Player->Deploy(3, {}));

    Confirm();
    // Card 4 moves into the freed slot, 5 becomes the next card and 2 joins the end of the queue.
    EXPECT_EQ(Order(), "0143|5|62");
    // Now the battle itself has taken the 3 crystals and the reservation is gone, so the cost
    // isn't subtracted twice.
    EXPECT_EQ(std::pair(Crystals(), m_Player->GetCurrentCost()), std::pair(2, 2));
    ASSERT_EQ(m_Battle->Units.Count(), units + 3);
    EXPECT_EQ(U(units).Position, FVector3::Parse("2.5,0,-5"));
    EXPECT_EQ(RunToState(units, StateID::SEARCH_MOVE), 32) << "its deploy time";
}

TEST_F(Hand, CrystalsGrowToTheLimitAndOneCardMayWaitForTheLast)
{
    Deal();
    // A crystal takes 2.8 s, which at 32 frames a second is 89.6 frames.
    EXPECT_EQ(RunUntil([&] { return Crystals() == 6; }), 90);
    Run(1000);
    EXPECT_EQ(Crystals(), 10);

    m_Battle->Cost.AddCurrCost(Me, -9);
    // With 1 crystal, a card for 3 is two short and may not wait. One crystal more and it may, but
    // no second card beside it.
    EXPECT_FALSE(m_Player->Deploy(3, {}, true));
    m_Battle->Cost.AddCurrCost(Me, 1);
    EXPECT_TRUE(m_Player->Deploy(3, {}, true));
    EXPECT_FALSE(m_Player->Deploy(2, {}, true));
    EXPECT_TRUE(m_Player->Deploy(RaceSlot, {})) << "It costs no crystals.";
    m_Sent.clear();
    RunUntil([&] {
        m_Player->DoGameTurn();
        return !m_Sent.empty();
    });
    // The third crystal has come and the waiting card reserves all three.
    EXPECT_EQ(std::pair(Crystals(), m_Player->GetCurrentCost()), std::pair(3, 0));

    // The word is never confirmed. After these 5 s the card must be playable again, or a lost word
    // would block its slot for good.
    Run(5 * 32);
    EXPECT_TRUE(m_Player->CanDeploy(3)) << "its word was lost";
}

TEST_F(Hand, AShorterPeriodKeepsTheGrownPartOfTheNextCrystal)
{
    Deal();
    Run(45); // Half of one.
    m_Battle->Cost.ChangeGenerateTime(1);
    // Half of the new period of 32 frames remains. Starting over would take 32, and keeping the 45
    // elapsed frames would finish the crystal at once.
    EXPECT_NEAR(RunUntil([&] { return Crystals() == 6; }), 16, 1);
    EXPECT_NEAR(RunUntil([&] { return Crystals() == 7; }), 32, 1);
}

TEST_F(Hand, ABuildingTakesTheNearestFreeCellsUntilItDies)
{
    Deal(KSGlobalEnum::RACE_TYPE::HUMAN, 5);
    const auto build = [&](int slot) -> KSWardlineAI& {
        // Enough crystals for any card, so that only the place matters.
        m_Battle->Cost.AddCurrCost(Me, 10);
        m_Player->Deploy(slot, {4, 0, -8});
        Confirm();
        return Newest();
    };
    KSWardlineAI& first = build(0);
    EXPECT_EQ(first.Position, (FVector3{5, 0, -7}));
    // Plays the spell only to move the deck on: the tower, back as the next card, takes slot 1 and
    // is built again by the next call.
    build(1);
    EXPECT_EQ(build(1).Position, (FVector3{3, 0, -7}));
    first.UnderAttack(nullptr, 1000, true);
    // Column 13 belonged to the dead tower and is free again, while column 12 is still held by the
    // second one.
    EXPECT_FALSE(m_Battle->Grid.CheckGrid({13, 7}, KSBattleGrid::GRID_MASK_BUILDING));
    EXPECT_TRUE(m_Battle->Grid.CheckGrid({12, 7}, KSBattleGrid::GRID_MASK_BUILDING));
}

TEST_F(Hand, ATurnedCardIsPlayedInItsOtherFormAndComesBackInTheFirst)
{
    Deal();
    m_Player->Turn(2);
    m_Player->Turn(3);
    Confirm();
    m_Player->Deploy(2, {});
    Confirm();
    // The unit comes from the SPCard that Deal gave to 1002, yet the queue gets 1002 itself back.
    EXPECT_EQ(Newest().Card->Serial, Dummy);
    EXPECT_EQ(m_Player->Cards().Queue.back()->Data->Serial, 1002);
}

TEST_F(Hand, TheHumanRaceCardSetsACardAsideAndComesBackWhenThatIsPlayed)
{
    Deal(KSGlobalEnum::RACE_TYPE::HUMAN, 5);
    EXPECT_FALSE(m_Player->DropOnRaceCard(3));
    Run(32);
    ASSERT_TRUE(m_Player->DropOnRaceCard(3));
    Confirm();
    EXPECT_EQ(Order(), "0124|-|");
    // The card is paid for when it is set aside, 5 - 3 = 2. Playing it later takes nothing more,
    // so 2 crystals remain below.
    EXPECT_EQ(std::pair(Crystals(), m_Player->GetCurrentCost()), std::pair(2, 2));
    Run(10);
    EXPECT_FALSE(m_Player->CanDeploy(RaceSlot));

    ASSERT_TRUE(m_Player->Deploy(AmbushSlot, {}));
    Confirm();
    EXPECT_EQ(Order(), "0124|3|");
    EXPECT_EQ(std::pair(Crystals(), m_Player->Cards().NextCard->Cost), std::pair(2, 3));
    // The 2 s cooldown, 64 frames, starts when the card set aside is played, not when it was set
    // aside.
    EXPECT_EQ(RunUntil([&] { return m_Player->CanDeploy(RaceSlot); }), 64);
}

TEST_F(Hand, ChargesOfARaceCardComeBackOneAtATime)
{
    Deal(KSGlobalEnum::RACE_TYPE::DEVIL);
    const WLRaceCard& card = *m_Player->Cards().RaceCooldown;
    EXPECT_EQ(RunUntil([&] { return card.ReadyCount() == 2; }), 33);
    m_Player->Deploy(RaceSlot, {});
    const KSLSAction word = m_Sent.at(0);
    // The same word three times with two charges ready: the third changes nothing, which leaves
    // two events.
    for (int use = 0; use < 3; ++use)
        m_Battle->Do(word);
    EXPECT_EQ(Events(Kind::CardPlayed).size(), 2u);
    EXPECT_EQ(RunUntil([&] { return card.ReadyCount() == 1; }), 64) << "it keeps its progress";
    Run(1000);
    EXPECT_EQ(std::pair(card.ReadyCount(), card.CDAmount()), std::pair(3, FInt32::Zero));
}

TEST_F(Hand, InvalidActionWordsAreIgnored)
{
    ExpectError("invalid ActionCard");
    Deal();
    const auto deploy = [](WLBattlePlayerID player, int x, KSLSAction::Card card, int slot) {
        return KSLSAction::CreateAt(player, Word::CardDeploy, x, 5, card, slot);
    };
    // An equal hash after Do shows that the word left the battle's state as it was.
    const std::uint64_t hash = m_Battle->Hash();
    for (const KSLSAction word :
         {deploy({0, 1}, 5, {3}, 3), deploy(Enemy, 5, {0}, 0), deploy(Me, 18, {3}, 3), deploy(Me, 5, {7}, 3),
          deploy(Me, 5, {3, true}, 3), deploy(Me, 5, {1}, 1), deploy(Me, 5, {3}, RaceSlot),
          deploy(Me, 5, {3}, AmbushSlot), deploy(Me, 5, {3}, 7), KSLSAction::Create(Me, Word::TurnCard, 900),
          KSLSAction::Create(Me, Word{12}), KSLSAction::CreateAuto(Enemy, false)})
    {
        m_Battle->Do(word);
        EXPECT_EQ(m_Battle->Hash(), hash) << std::hex << word.Value;
    }
}

TEST_F(Hand, APlayThatCheatsIsIgnoredAndReported)
{
    using enum KSLSAction::InvSig;
    ExpectError("'CardIndex' and 'CasterCard' not matched");
    ExpectError("invalid cost");
    Deal();
    Run(32);
    // Leaves 2 crystals, one too few for a card. The first two words are still reported for their
    // mismatched card, so that is checked before the cost.
    m_Battle->Cost.AddCurrCost(Me, -3);
    const auto play = [](Word type, std::optional<KSLSAction::Card> card, int slot = 0) {
        return KSLSAction::CreateAt(Me, type, 5, 5, card, slot);
    };
    const std::pair<KSLSAction, KSLSAction::InvSig> cheats[] = {
        {play(Word::CardDeploy, {{0}}, 3), InvCardDep},   {play(Word::CardCast, {{1}}, 3), InvCardCast},
        {play(Word::CardDeploy, {{3}}, 3), InvCostDep},   {play(Word::CardCast, {{1}}, 1), InvCostDep},
        {play(Word::RaceCast, {{3}}), InvCostDep},        {play(Word::RaceCast, {{6}}), InvCardCast},
        {play(Word::RaceCast, std::nullopt), InvCardCast}};
    const std::uint64_t hash = m_Battle->Hash();
    for (const auto& [word, reason] : cheats) {
        SCOPED_TRACE(word.Value);
        m_Battle->Do(word);
        EXPECT_EQ(m_Battle->Hash(), hash);
        EXPECT_EQ(m_Battle->TakeReports(), std::vector{KSLSAction::Create(Me, Word::INVSIG, static_cast<int>(reason))});
    }
    EXPECT_TRUE(Events(Kind::CardPlayed).empty());
}

TEST_F(Hand, ACardThatBecameUnaffordableInFlightReturnsWithoutAReport)
{
    Deal();
    ASSERT_TRUE(m_Player->Deploy(3, {}));
    // Raises the price above the 5 crystals after the word was sent. The refusal must free the
    // slot and the reserved crystals, but the player did nothing wrong.
    m_Player->Cards().HandCards[3]->Cost = 6;
    Confirm();
    EXPECT_EQ(Order(), "0123|4|56");
    EXPECT_FALSE(m_Player->IsDeploying(3));
    EXPECT_EQ(m_Player->GetCurrentCost(), 5);
    EXPECT_TRUE(m_Battle->TakeReports().empty());
}

TEST_F(Hand, HintsGoOnlyToAnAllyAndOnlyForANewCell)
{
    // A deck for player 3 makes this a battle of four, in which the local player has an ally. It
    // must come before Deal, which starts the battle.
    Deck(3, {Dummy});
    Deal();
    for (const FInt32 x : {FInt32(1), FInt32(1.5), FInt32(2)})
        m_Player->ShowDeployHint(0, {x, 0, 0});
    m_Player->Deploy(0, {});
    Confirm();
    std::vector<BattleEvent> events;
    m_Battle->TakeEvents(events);
    // 1 and 1.5 lie in the same cell, so three calls give two hints.
    EXPECT_EQ(std::ranges::count(events, Kind::ShowDeployHint, &BattleEvent::Type), 2);
    EXPECT_EQ(std::ranges::count(events, Kind::HideDeployHint, &BattleEvent::Type), 1);
}
