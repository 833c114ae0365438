// The players' cards: the deck, and for a deck of more than four the hand, the next card, the queue, the race card and
// the ambush card. Only confirmed action words and skill effects change them; input goes through CardController.
#pragma once

#include "net/protocol/action_word.h"
#include "simulation/battle_setup.h"
#include "simulation/cards/race_card.h"

#include <array>
#include <memory>
#include <optional>
#include <vector>

class BattleSimulation;
struct SkillData;

// One card of a battle deck.
struct DeckCard
{
    const CardData* Data = nullptr;
    int Level = 1;
    const SkillData* SpecialAbility = nullptr; // null unless it is active
    int Cost = 0;                              // Effects change it until the card is played.
    int DeployCount = 0;
    KSLSAction::Card Position;        // its id in action words
    std::unique_ptr<DeckCard> SPCard; // what it can be turned into, if anything

    void Reset(); // the cost, and that of its SP card
};

struct PlayerBattleCards
{
    static constexpr int MAX_MAIN_CARD = 4; // the hand slots
    static constexpr int RACE_CARD_INDEX = 4;
    static constexpr int AMBUSH_CARD_INDEX = 5;
    static constexpr int INVALID_CARD_INDEX = 6;

    // Without a deal there is neither hand nor race card, and no crystals are shown.
    bool IsDealt() const { return DeckCards.size() > MAX_MAIN_CARD; }

    bool IsRaceCardReady() const { return RaceCooldown && RaceCooldown->IsReady() && !AmbushCard; }

    // Null for a slot that is empty or doesn't exist.
    DeckCard* GetCardWithIndex(int slot) const;
    const DeckCard* GetCardWithAction(KSLSAction::Card position) const;
    const DeckCard* FindCard(std::int64_t serial) const;
    int FindHandCard(std::int64_t serial) const; // its slot, or INVALID_CARD_INDEX

    std::vector<DeckCard> DeckCards;
    std::vector<DeckCard> Starters; // on the field from the start; never in the hand
    std::array<DeckCard*, MAX_MAIN_CARD> HandCards{};
    DeckCard* NextCard = nullptr;   // null while a deck of five has an ambush card
    DeckCard* AmbushCard = nullptr; // While there is one, it replaces the race card.
    std::vector<DeckCard*> Queue;   // in draw order
    int SelectedSlot = INVALID_CARD_INDEX;

    std::unique_ptr<DeckCard> RaceCard;
    std::optional<WLRaceCard> RaceCooldown;

    // How often each slot was played, and how often its play was refused. A client uses them to detect that its word
    // was executed.
    std::array<int, INVALID_CARD_INDEX> Plays{};
    std::array<int, INVALID_CARD_INDEX> Refusals{};
    int Arrivals(int slot) const { return Plays[slot] + Refusals[slot]; }
};

class WLBattleCardSystem
{
public:
    WLBattleCardSystem(BattleSimulation& battle, const BattleSetup& setup);

    PlayerBattleCards& GetPlayerCards(WLBattlePlayerID player) { return m_Players[player.Index()]; }
    const PlayerBattleCards& GetPlayerCards(WLBattlePlayerID player) const { return m_Players[player.Index()]; }

    void DoGameTurn();

    // Whether the player can pay for the card that the slot must hold. If not, its play is refused.
    bool CheckCost(WLBattlePlayerID player, int slot);
    // The slot's card stays where it is, and its sender may play it again.
    void Refuse(WLBattlePlayerID player, int slot) { ++GetPlayerCards(player).Refusals[slot]; }
    // The slot must hold a card. A hand card is paid for and goes to the back of the queue; the next card moves up.
    void DropCardSuccess(WLBattlePlayerID player, int slot);
    // Pays for the hand card of that serial and sets it aside, to be played for free later.
    void DoAmbush(WLBattlePlayerID player, std::int64_t cardSerial);
    void DoSelectCard(WLBattlePlayerID player, int slot);
    void DoTurn(WLBattlePlayerID player, int slot);

    void AddToHash(StateHash& hash) const;

private:
    void Deal(PlayerBattleCards& cards, KSGlobalEnum::RACE_TYPE race) const;

    BattleSimulation& m_Battle;
    std::vector<PlayerBattleCards> m_Players;
};
