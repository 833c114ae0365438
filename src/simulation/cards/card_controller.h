// One player's input to a battle, for the HUD and the AI alike. It only sends action words, and keeps the local state
// until they are confirmed: which cards are in flight and which crystals they reserve.
#pragma once

#include "simulation/byte2.h"
#include "simulation/cards/card_system.h"

#include <functional>

class CardController
{
public:
    using Send = std::function<void(KSLSAction)>;

    CardController(const BattleSimulation& battle, WLBattlePlayerID player, Send send);

    WLBattlePlayerID PlayerID() const { return m_PlayerID; }
    const PlayerBattleCards& Cards() const;

    // Once per frame: sends the waiting card when it can be paid.
    void DoGameTurn();

    // Crystals that aren't reserved; the second includes the fraction of the next one.
    int GetCurrentCost() const;
    float GetDetailCurrentCost() const;

    // Slots are those of PlayerBattleCards.
    bool IsDeploying(int slot) const; // sent or waiting, and not played yet
    bool CanDeploy(int slot) const;
    bool HasWaitCost() const { return m_Waiting.has_value(); }

    // Plays a card on the cell under the position. With `mayWait`, one card that lacks a single crystal waits for it.
    bool Deploy(int slot, FVector3 position, bool mayWait = false);
    // Hands a hand card to the human race card, which sets it aside.
    bool DropOnRaceCard(int slot);

    void SelectCard(int slot);
    void Turn(int slot);
    // For the ally. Sent only in a battle of four, and only when the cell has changed.
    void ShowDeployHint(int slot, FVector3 position);
    void HideDeployHint();
    void Emote(int index, KSLSAction::EmoteClass emoteClass);

private:
    struct Placement
    {
        int Slot;
        Byte2 Cell;
    };
    struct Sent
    {
        int Arrivals = -1; // the slot's count when the card was sent; the card is in flight until it increases
        int Frame = 0;
    };

    bool IsSent(int slot) const;
    void MarkSent(int slot);
    int GetPreCost() const;
    void DeployImmediate(Placement placement);
    void SendCardAction(KSLSAction::Type type, Placement placement);

    const BattleSimulation& m_Battle;
    WLBattlePlayerID m_PlayerID;
    Send m_Send;
    std::array<Sent, PlayerBattleCards::INVALID_CARD_INDEX> m_Sent;
    std::optional<Placement> m_Waiting;
    std::optional<Placement> m_Hint;
};
