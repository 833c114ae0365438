/*
 * Builds each player's deck from the setup and keeps the cards in circulation: a played card goes
 * to the end of Queue, the front of Queue becomes NextCard, and NextCard fills the free hand slot.
 * DeckCards owns the base forms and each SPCard a turned form; hand, queue, next and ambush card
 * are mere pointers to them, so DeckCards must not grow once Deal has run. DropCardSuccess charges
 * a hand card without checking, so CheckCost has to come before it, while DoAmbush does both
 * itself.
 */
#include "simulation/cards/card_system.h"

#include "base/format.h"
#include "base/log.h"
#include "simulation/battle_simulation.h"

namespace {

constexpr std::size_t MaxDeckCards = 8; // An action word has three bits for a card.
constexpr int MaxCardLevel = 100;       // Levels are untrusted input, and are used as exponents.

// Levels outside the range are clamped, not refused: 0 becomes 1 and 250 becomes 100.
DeckCard MakeDeckCard(const CardData& data, const CoreObjects::ScriptedCard& entry, KSLSAction::Card position)
{
    DeckCard card;
    card.Data = &data;
    card.Level = std::clamp(entry.Level, 1, MaxCardLevel);
    card.SpecialAbility = entry.SpecialAbility ? data.SpecialAbility : nullptr;
    card.Cost = data.Cost;
    card.Position = position;
    return card;
}

void BuildDeck(PlayerBattleCards& cards, const BattleSetup::Player& player, const BattleTables& tables)
{
    for (const CoreObjects::ScriptedCard& entry : player.Deck) {
        const CardData* const data = tables.FindCard(entry.Card);
        if (!data || cards.DeckCards.size() == MaxDeckCards) {
            Log::Error(Format("[WLBattleCardSystem] Card[{0}] is left out of the deck", entry.Card));
            continue;
        }
        // Has to run before the card is added, or it would find the card itself. A duplicate is
        // logged and still gets its own place.
        if (cards.FindCard(entry.Card))
            Log::Error("[WLBattleData.Mapping] Card already exists in player");
        // Counts only the cards that were kept, so Position.Index is the card's place in
        // DeckCards: if the second of three entries is unknown, the third gets index 1. The turned
        // form shares the index and differs in the SP flag.
        const int index = static_cast<int>(cards.DeckCards.size());
        DeckCard& card = cards.DeckCards.emplace_back(MakeDeckCard(*data, entry, {index, false}));
        if (const CardData* const turned = tables.FindCard(data->SPCard))
            card.SPCard = std::make_unique<DeckCard>(MakeDeckCard(*turned, entry, {index, true}));
    }
    // Starters don't count towards the limit of the deck and have no position in it, as they are
    // never drawn.
    for (const CoreObjects::ScriptedCard& entry : player.Starters) {
        if (const CardData* const data = tables.FindCard(entry.Card); data && data->Unit)
            cards.Starters.push_back(MakeDeckCard(*data, entry, {}));
        else
            Log::Error(Format("[WLBattleCardSystem] Card[{0}] can't start on the field", entry.Card));
    }
}

DeckCard* Draw(PlayerBattleCards& cards)
{
    if (cards.Queue.empty())
        return nullptr;
    DeckCard* const card = cards.Queue.front();
    cards.Queue.erase(cards.Queue.begin());
    return card;
}

// A card that was turned returns in its base form.
void ReturnToQueue(PlayerBattleCards& cards, const DeckCard& played)
{
    // The card is looked up by index because the played one may be the turned form, which has the
    // same index as its base.
    DeckCard& card = cards.DeckCards[played.Position.Index];
    card.Reset();
    // When the deck is no larger than the hand, NextCard is empty. The returned card then moves
    // straight on to be the next one, and RefillHand puts it back into the hand.
    cards.Queue.push_back(&card);
    if (!cards.NextCard)
        cards.NextCard = Draw(cards);
}

void RefillHand(PlayerBattleCards& cards, int slot)
{
    cards.HandCards[slot] = std::exchange(cards.NextCard, Draw(cards));
}

void CountPlay(PlayerBattleCards& cards, int slot)
{
    ++cards.Plays[slot];
    if (cards.SelectedSlot == slot)
        cards.SelectedSlot = PlayerBattleCards::INVALID_CARD_INDEX;
}

} // namespace

void DeckCard::Reset()
{
    // Undoes changes of the cost in both forms. A turned form has no SPCard of its own, so the
    // recursion ends after one step.
    Cost = Data->Cost;
    if (SPCard)
        SPCard->Reset();
}

DeckCard* PlayerBattleCards::GetCardWithIndex(int slot) const
{
    // Any slot that is neither in the hand nor the race or ambush slot gives null, negative ones
    // included, so callers can pass a slot on and test the result.
    if (slot >= 0 && slot < MAX_MAIN_CARD)
        return HandCards[slot];
    return slot == RACE_CARD_INDEX ? RaceCard.get() : slot == AMBUSH_CARD_INDEX ? AmbushCard : nullptr;
}

const DeckCard* PlayerBattleCards::GetCardWithAction(KSLSAction::Card position) const
{
    // The three bits of an action word reach up to index 7, but a deck may hold fewer cards.
    // Asking for the turned form of a card that has none gives null as well.
    if (position.Index >= static_cast<int>(DeckCards.size()))
        return nullptr;
    const DeckCard& card = DeckCards[position.Index];
    return position.SP ? card.SPCard.get() : &card;
}

const DeckCard* PlayerBattleCards::FindCard(std::int64_t serial) const
{
    for (const DeckCard& card : DeckCards) {
        if (card.Data->Serial == serial)
            return &card;
        if (card.SPCard && card.SPCard->Data->Serial == serial)
            return card.SPCard.get();
    }
    return nullptr;
}

int PlayerBattleCards::FindHandCard(std::int64_t serial) const
{
    for (int slot = 0; slot < MAX_MAIN_CARD; ++slot) {
        if (HandCards[slot] && HandCards[slot]->Data->Serial == serial)
            return slot;
    }
    return INVALID_CARD_INDEX;
}

WLBattleCardSystem::WLBattleCardSystem(BattleSimulation& battle, const BattleSetup& setup)
    : m_Battle(battle), m_Players(setup.Players.size())
{
    // Deal stores pointers into DeckCards and therefore runs after BuildDeck has added the last
    // card. It also reads the battle's Tables, which BattleSimulation declares, and so
    // initialises, before Cards.
    for (std::size_t index = 0; index < m_Players.size(); ++index) {
        BuildDeck(m_Players[index], setup.Players[index], battle.Tables);
        if (m_Players[index].IsDealt())
            Deal(m_Players[index], setup.Players[index].Race);
    }
}

void WLBattleCardSystem::Deal(PlayerBattleCards& cards, KSGlobalEnum::RACE_TYPE race) const
{
    // Nothing is shuffled here: the first cards of the deck fill the hand, the following one is
    // next and the rest wait in deck order. A short deck leaves null in the remaining places.
    for (DeckCard& card : cards.DeckCards)
        cards.Queue.push_back(&card);
    for (DeckCard*& slot : cards.HandCards)
        slot = Draw(cards);
    cards.NextCard = Draw(cards);

    if (const CardData* const raceCard = m_Battle.Tables.FindRaceCard(race)) {
        cards.RaceCard = std::make_unique<DeckCard>(MakeDeckCard(*raceCard, {}, {}));
        cards.RaceCooldown.emplace(*raceCard);
    }
}

void WLBattleCardSystem::DoGameTurn()
{
    for (PlayerBattleCards& cards : m_Players) {
        if (cards.RaceCooldown)
            cards.RaceCooldown->DoGameTurn();
    }
}

// The slot must hold a card, since the pointer is used unchecked.
void WLBattleCardSystem::DropCardSuccess(WLBattlePlayerID player, int slot)
{
    PlayerBattleCards& cards = GetPlayerCards(player);
    DeckCard& card = *cards.GetCardWithIndex(slot);
    ++card.DeployCount;
    CountPlay(cards, slot);
    if (slot == PlayerBattleCards::RACE_CARD_INDEX) {
        // The human card's cooldown starts when the card that it sets aside is played.
        if (m_Battle.Player(player).Race != KSGlobalEnum::RACE_TYPE::HUMAN)
            cards.RaceCooldown->StartCooldown();
    } else if (slot == PlayerBattleCards::AMBUSH_CARD_INDEX) {
        // An ambush card was paid for in DoAmbush and holds no hand slot, so there is nothing to
        // charge or refill. Playing it is what starts the human race card's cooldown.
        cards.AmbushCard = nullptr;
        ReturnToQueue(cards, card);
        if (cards.RaceCooldown)
            cards.RaceCooldown->StartCooldown();
    } else {
        // The charge comes first because ReturnToQueue resets the cost: a card raised from 3 to 4
        // would otherwise be paid with 3. The return comes before the refill so that a small deck
        // can draw the same card again.
        m_Battle.Cost.AddCurrCost(player, -card.Cost);
        ReturnToQueue(cards, card);
        RefillHand(cards, slot);
    }
}

void WLBattleCardSystem::DoAmbush(WLBattlePlayerID player, std::int64_t cardSerial)
{
    PlayerBattleCards& cards = GetPlayerCards(player);
    const int slot = cards.FindHandCard(cardSerial);
    // CheckCost comes last because it reads the card in the slot and, when crystals are lacking,
    // reports or refuses the play.
    if (slot == PlayerBattleCards::INVALID_CARD_INDEX || cards.AmbushCard || !CheckCost(player, slot))
        return;
    cards.AmbushCard = cards.HandCards[slot];
    // The full cost is paid now and set to 0 for the later play from the ambush slot; Reset
    // restores it when the card returns to the queue.
    m_Battle.Cost.AddCurrCost(player, -std::exchange(cards.AmbushCard->Cost, 0));
    CountPlay(cards, slot);
    RefillHand(cards, slot);
    m_Battle.Emit({.Type = BattleEvent::Kind::CardAmbushed, .Player = player, .Serial = cardSerial, .Value = slot});
}

// Race and ambush slots pass without a look at the crystals. For a hand card with a base cost of 3
// that was raised to 5, 4 crystals only lead to a refusal, while 2 are also reported as invalid.
bool WLBattleCardSystem::CheckCost(WLBattlePlayerID player, int slot)
{
    const DeckCard& card = *GetPlayerCards(player).GetCardWithIndex(slot);
    const int crystals = m_Battle.Cost.CurrCost(player);
    if (slot >= PlayerBattleCards::MAX_MAIN_CARD || crystals >= card.Cost)
        return true;

    // An effect may have raised the cost after the word was sent, which isn't cheating.
    if (crystals < card.Data->Cost) {
        m_Battle.ReportInvalid(player, KSLSAction::InvSig::InvCostDep);
        Log::Error("[WLBattleCostSystem] invalid cost");
    }
    Refuse(player, slot);
    return false;
}

void WLBattleCardSystem::DoSelectCard(WLBattlePlayerID player, int slot)
{
    PlayerBattleCards& cards = GetPlayerCards(player);
    // Selecting an empty slot clears the selection, and an event follows only if the selection
    // really changes.
    if (!cards.GetCardWithIndex(slot))
        slot = PlayerBattleCards::INVALID_CARD_INDEX;
    if (std::exchange(cards.SelectedSlot, slot) != slot)
        m_Battle.Emit({.Type = BattleEvent::Kind::CardSelected, .Player = player, .Value = slot});
}

void WLBattleCardSystem::DoTurn(WLBattlePlayerID player, int slot)
{
    PlayerBattleCards& cards = GetPlayerCards(player);
    const DeckCard* const card = slot < PlayerBattleCards::MAX_MAIN_CARD ? cards.GetCardWithIndex(slot) : nullptr;
    // A turned form has no SPCard, so a card can't be turned back in the hand; it regains its base
    // form when it returns to the queue.
    if (!card || !card->SPCard)
        return;
    cards.HandCards[slot] = card->SPCard.get();
    cards.SelectedSlot = PlayerBattleCards::INVALID_CARD_INDEX;
    m_Battle.Emit({.Type = BattleEvent::Kind::CardTurned, .Player = player, .Value = slot});
}

void WLBattleCardSystem::AddToHash(StateHash& hash) const
{
    // Serial and cost are hashed instead of the pointers, whose values differ between client and
    // server.
    const auto add = [&](const DeckCard* card) {
        if (card)
            hash.Add(card->Data->Serial, card->Cost);
    };
    for (const PlayerBattleCards& cards : m_Players) {
        std::ranges::for_each(cards.HandCards, add);
        add(cards.NextCard);
        std::ranges::for_each(cards.Queue, add);
        add(cards.AmbushCard);
        if (cards.RaceCooldown)
            cards.RaceCooldown->AddToHash(hash);
    }
}
