#include "battle/hud/hand/player_hand.h"

#include "battle/hud/battle_hud.h"
#include "engine/ui/screen_point.h"
#include "kit/localization.h"

REGISTER_COMPONENT(WLBattleCardSlotSet, "BattleCardSlotSet");

void WLBattleCardSlotSet::Begin()
{
    const BattleSession::Player* const player = PlayerAt(m_HudSlot);
    const BattleKind kind = Module().Session().Kind;
    const bool isOpen =
        player && kind != BattleKind::Watched && (kind == BattleKind::Replay || IsOurs(player->PlayerID));
    if (player)
        m_PlayerID = player->PlayerID;
    if (!isOpen || !Cards().IsDealt())
        return Object().Active(false);

    for (int slot = 0; slot < std::ssize(m_Cards); ++slot)
        m_Cards[slot]->Initial(*this, slot);
    constexpr int HumanRaceText = 1505100102, RaceStep = 100000;
    SetText(m_RaceText,
            WLLocalization::Get(HumanRaceText + RaceStep * static_cast<int>(Battle().Player(m_PlayerID).Race)));
    if (m_HudSlot == 0 && Module().Rules().IsPlayed)
        m_Aim = Instantiate(*m_AimPrefab, &Scene().SceneRoot()).Get<DeployAim>();
}

void WLBattleCardSlotSet::OnDisable() { SetActive(m_Aim, false); }

void WLBattleCardSlotSet::Refresh()
{
    SetActive(m_Aim, IsControllable());
    const DeckCard* const next = Cards().NextCard;
    SetActive(m_NextCard, next != nullptr);
    if (next)
        m_NextCard->Show(*next, Crystals(), false);

    const bool isAiming = m_SelectedCard && m_SelectedCard->CurrentState() == WLBattleCard::State::Using &&
                          m_SelectedCard->Slot() < PlayerBattleCards::MAX_MAIN_CARD;
    m_CrystalSet->Refresh(Crystals(), Battle().Cost.MaxCost(), isAiming ? m_SelectedCard->Card()->Cost : 0, IsFull());
}

float WLBattleCardSlotSet::Crystals() const
{
    if (m_HudSlot == 0)
        return Module().Controller().GetDetailCurrentCost();
    return (Battle().Cost.RemainCost(m_PlayerID) + Battle().Cost.CurrCost(m_PlayerID)).ToFloat();
}

int WLBattleCardSlotSet::SelectedSlot() const
{
    if (!IsControllable())
        return Cards().SelectedSlot;
    return m_SelectedCard ? m_SelectedCard->Slot() : PlayerBattleCards::INVALID_CARD_INDEX;
}

void WLBattleCardSlotSet::SelectCard(WLBattleCard& card)
{
    if (m_SelectedCard)
        m_SelectedCard->DiscardDrag();
    m_SelectedCard = card;
    Module().Controller().SelectCard(card.Slot());
    m_Aim->ShowDefenceZone(*card.Card()->Data);
}

void WLBattleCardSlotSet::Deselect(const WLBattleCard& card)
{
    if (selectedCard() != &card)
        return;
    m_SelectedCard = nullptr;
    m_Aim->HideDefenceZone();
}

bool WLBattleCardSlotSet::CloseOpened()
{
    WLBattleCard* const card = selectedCard();
    if (!card || !card->IsHeld())
        return false;
    card->DiscardDrag();
    Deselect(*card);
    return true;
}

bool WLBattleCardSlotSet::DropOnRaceCard(WLBattleCard& card)
{
    constexpr int RaceSlot = PlayerBattleCards::RACE_CARD_INDEX;
    if (Battle().Player(m_PlayerID).Race != KSGlobalEnum::RACE_TYPE::HUMAN || card.Slot() >= RaceSlot)
        return false;
    CardController& controller = Module().Controller();
    const auto& filter = GetCardWithIndex(RaceSlot).DeployFilter;
    if (filter && controller.CanDeploy(card.Slot()) && controller.CanDeploy(RaceSlot) && !filter(FVector3::Zero))
        return false;
    if (!controller.DropOnRaceCard(card.Slot())) {
        ShowRefusal(controller.CanDeploy(RaceSlot) ? card.Slot() : RaceSlot);
        return false;
    }
    Deselect(card);
    return true;
}

void WLBattleCardSlotSet::ShowRefusal(int slot) const
{
    using enum WLBattleMessage::Animations;
    constexpr int NotEnoughCrystals = 1500600014, NotReady = 1500600020;
    const bool isRaceCard = slot == PlayerBattleCards::RACE_CARD_INDEX;
    Object().GetInParents<WLBattleHUD>()->Message().ShowMessageImmediate(
        isRaceCard ? Inoperative : CrystalEmpty, {WLLocalization::Get(isRaceCard ? NotReady : NotEnoughCrystals)});
}

void WLBattleCardSlotSet::ShowBrief(const WLBattleCard& card, int pointer)
{
    m_Brief->Assign(*CoreObjects::Card::Resolve(card.Card()->Data->Serial), card.Card()->Level,
                    *RectTransform::Of(card.Object()), pointer);
}

bool WLBattleCardSlotSet::IsOver(const SceneObject& area, Vec2 screenPoint)
{
    const auto point = PointOn(area, screenPoint);
    return point && RectTransform::Of(area)->Area().Contains(*point);
}

bool WLBattleCardSlotSet::IsOverMainSlot(Vec2 screenPoint) const
{
    return IsOver(*m_Cards[PlayerBattleCards::RACE_CARD_INDEX]->Object().Parent(), screenPoint);
}
