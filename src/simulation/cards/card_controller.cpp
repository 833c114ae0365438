/*
 * Turns the wishes of one player into action words for m_Send, while the battle itself is only
 * read. A sent card is remembered by its slot's arrival count and the frame, and until the count
 * changes or the timeout passes, its cost is withheld from what other cards may spend. Deploy
 * either sends at once or parks a single placement in m_Waiting, which DoGameTurn sends when the
 * crystals suffice. The battle is held by reference and must outlive the controller.
 */
#include "simulation/cards/card_controller.h"

#include "coreobjects/global_define.h"
#include "simulation/battle_simulation.h"

namespace {

constexpr int RaceSlot = PlayerBattleCards::RACE_CARD_INDEX;

// The timeout after which a lost or ignored word frees its card.
constexpr int MaxFramesInFlight = 5 * 32;

} // namespace

CardController::CardController(const BattleSimulation& battle, WLBattlePlayerID player, Send send)
    : m_Battle(battle), m_PlayerID(player), m_Send(std::move(send))
{
}

const PlayerBattleCards& CardController::Cards() const { return m_Battle.Cards.GetPlayerCards(m_PlayerID); }

void CardController::DoGameTurn()
{
    if (m_Waiting && GetCurrentCost() >= Cards().GetCardWithIndex(m_Waiting->Slot)->Cost)
        DeployImmediate(*std::exchange(m_Waiting, std::nullopt));
}

int CardController::GetPreCost() const
{
    int reserved = 0;
    // Only hand cards reserve crystals; the race card is limited by its cooldown instead.
    for (int slot = 0; slot < PlayerBattleCards::MAX_MAIN_CARD; ++slot)
        reserved += IsSent(slot) ? Cards().HandCards[slot]->Cost : 0;
    return reserved;
}

// The cost of a card in flight can rise, so the reserve may exceed the balance: 5 crystals with 6
// reserved give 0, not -1.
int CardController::GetCurrentCost() const { return std::max(0, m_Battle.Cost.CurrCost(m_PlayerID) - GetPreCost()); }

float CardController::GetDetailCurrentCost() const
{
    const WLBattleCostSystem& cost = m_Battle.Cost;
    return std::max(0.0f, (cost.RemainCost(m_PlayerID) + (cost.CurrCost(m_PlayerID) - GetPreCost())).ToFloat());
}

bool CardController::IsSent(int slot) const
{
    const Sent& sent = m_Sent[slot];
    // A card sent in frame 100 counts as in flight up to frame 259 and is free again in frame 260,
    // unless the count has changed earlier.
    return sent.Arrivals == Cards().Arrivals(slot) && m_Battle.GameFrame() - sent.Frame < MaxFramesInFlight;
}

void CardController::MarkSent(int slot) { m_Sent[slot] = {Cards().Arrivals(slot), m_Battle.GameFrame()}; }

bool CardController::IsDeploying(int slot) const
{
    return Cards().GetCardWithIndex(slot) && (IsSent(slot) || (m_Waiting && m_Waiting->Slot == slot));
}

bool CardController::CanDeploy(int slot) const
{
    const DeckCard* const card = Cards().GetCardWithIndex(slot);
    if (!card || IsDeploying(slot))
        return false;
    return slot == RaceSlot ? Cards().IsRaceCardReady() : GetCurrentCost() >= card->Cost;
}

bool CardController::Deploy(int slot, FVector3 position, bool mayWait)
{
    const Placement placement{slot, m_Battle.Grid.FPointToGrid(position)};
    const DeckCard* const card = Cards().GetCardWithIndex(slot);
    // While a card waits, only the race card may be played, because another hand card would spend
    // the crystals that the waiting one needs.
    if (!card || IsDeploying(slot) || (m_Waiting && slot != RaceSlot))
        return false;
    // With a single crystal of allowance, a card that costs 5 waits at 4 crystals and is refused
    // at 3. The result is true for a waiting card too.
    if (CanDeploy(slot))
        DeployImmediate(placement);
    else if (mayWait && slot < RaceSlot && GetCurrentCost() >= card->Cost - KSGlobalDefine::ALLOW_WAIT_COST_COUNT)
        m_Waiting = placement;
    else
        return false;
    return true;
}

void CardController::DeployImmediate(Placement placement)
{
    using enum KSLSAction::Type;
    HideDeployHint();
    // Marked before sending, so that the recorded count is the one before the play even if m_Send
    // runs the word at once.
    MarkSent(placement.Slot);
    if (placement.Slot == RaceSlot)
        m_Send(KSLSAction::CreateAt(m_PlayerID, RaceCast, placement.Cell.x, placement.Cell.y, std::nullopt));
    else
        SendCardAction(Cards().GetCardWithIndex(placement.Slot)->Data->Unit ? CardDeploy : CardCast, placement);
}

bool CardController::DropOnRaceCard(int slot)
{
    if (m_Battle.Player(m_PlayerID).Race != KSGlobalEnum::RACE_TYPE::HUMAN || slot >= RaceSlot || !CanDeploy(slot) ||
        !CanDeploy(RaceSlot))
        return false;
    // Both cards go into flight with one word, so neither can be played a second time before the
    // battle has answered.
    MarkSent(slot);
    MarkSent(RaceSlot);
    const Byte2 cell = m_Battle.Grid.FPointToGrid(FVector3::Zero);
    m_Send(KSLSAction::CreateAt(m_PlayerID, KSLSAction::Type::RaceCast, cell.x, cell.y,
                                Cards().HandCards[slot]->Position));
    return true;
}

void CardController::SelectCard(int slot)
{
    m_Send(KSLSAction::Create(m_PlayerID, KSLSAction::Type::SelectCard, slot));
}

void CardController::Turn(int slot)
{
    // A word on its way names the form that the card had when it was sent, and a waiting card is
    // sent in the form it has then, so neither may be turned.
    if (!IsDeploying(slot))
        m_Send(KSLSAction::Create(m_PlayerID, KSLSAction::Type::TurnCard, slot));
}

void CardController::ShowDeployHint(int slot, FVector3 position)
{
    const Byte2 cell = m_Battle.Grid.FPointToGrid(position);
    if (m_Battle.PlayerCount() != 4 || slot == RaceSlot || (m_Hint && m_Hint->Slot == slot && m_Hint->Cell == cell))
        return;
    m_Hint = {slot, cell};
    SendCardAction(KSLSAction::Type::CardShowDeployHint, *m_Hint);
}

void CardController::HideDeployHint()
{
    // The hint is cleared as it is read, so a second call sends nothing and DeployImmediate can
    // call this unconditionally.
    if (const auto hint = std::exchange(m_Hint, std::nullopt))
        SendCardAction(KSLSAction::Type::CardHideDeployHint, *hint);
}

void CardController::Emote(int index, KSLSAction::EmoteClass emoteClass)
{
    // Index and class share one integer, so the index must stay clear of the bits of the class.
    m_Send(KSLSAction::Create(m_PlayerID, KSLSAction::Type::Emote, index | static_cast<int>(emoteClass)));
}

void CardController::SendCardAction(KSLSAction::Type type, Placement placement)
{
    if (const DeckCard* const card = Cards().GetCardWithIndex(placement.Slot))
        m_Send(
            KSLSAction::CreateAt(m_PlayerID, type, placement.Cell.x, placement.Cell.y, card->Position, placement.Slot));
}
