/*
 * Runs one slot of the hand: it follows the simulation's card for that slot and turns touches into
 * a selection, a deployment or a turn. Refresh first adopts a changed card, then follows a
 * deployment on its way, then draws the face. A gesture goes from PointerDown through Drag to
 * DragEnd, which deploys, turns, hands over to the race card or drops the attempt. A sent card
 * stays marked as dropped, with its ghosts on the field, until the simulation plays it or the
 * controller gives it up.
 */
#include "battle/hud/hand/hand_card.h"

#include "battle/hud/hand/player_hand.h"
#include "battle/scene/view_space.h"
#include "engine/graphics/screen.h"
#include "engine/ui/screen_point.h"
#include "kit/animation_tasks.h"
#include "kit/audio/audio_manager.h"
#include "kit/tools/scene_tools.h"

REGISTER_COMPONENT(WLBattleCard, "BattleCard");

// Refresh does nothing until this has set the hand.
void WLBattleCard::Initial(WLBattleCardSlotSet& hand, int slot)
{
    m_Hand = hand;
    m_Slot = slot;
}

bool WLBattleCard::Interactable() const
{
    // A card whose turn or deployment is under way takes no input, so it can't be sent twice.
    return m_Card && m_Hand->IsControllable() && m_State != State::Turning &&
           !Module().Controller().IsDeploying(m_Slot);
}

bool WLBattleCard::TakesHandCards() const
{
    return IsRaceCard() && Battle().Player(MainID()).Race == KSGlobalEnum::RACE_TYPE::HUMAN;
}

void WLBattleCard::CurrentState(State state)
{
    // Indexed by the state's value, so the order must match the State enum.
    static constexpr const char* Animations[] = {"None", "TurnHint", "Turn", "Out"};
    if (std::exchange(m_State, state) != state)
        Object().Get<Animator>()->Play(Animations[static_cast<int>(state)]);
}

// Following the simulation

void WLBattleCard::Refresh()
{
    if (!m_Hand)
        return;
    // Must come first: everything below reads m_Card, which may change here.
    FollowSlot();
    if (m_Hand->IsControllable())
        FollowDeploy();

    const PlayerBattleCards& cards = m_Hand->Cards();
    SetActive(m_Face, m_Card != nullptr);
    if (m_Card && IsRaceCard())
        m_Face->ShowRaceCard(*m_Card, *cards.RaceCooldown);
    else if (m_Card)
        m_Face->Show(*m_Card, m_Hand->Crystals(), CanBeTurn());
    SetActive(m_Highlight, m_Card && m_Hand->SelectedSlot() == m_Slot);

    // Only the main slots shake, as a sign that the hand is full of crystals.
    const bool shakes = m_Slot < PlayerBattleCards::MAX_MAIN_CARD && m_Hand->IsControllable() && m_Hand->IsFull();
    if (const std::string_view state = shakes ? "Shake" : "Rest"; m_Shake->State() != state)
        m_Shake->Play(state);
}

void WLBattleCard::FollowSlot()
{
    // A turn whose word is lost frees the card again.
    constexpr int MaxFramesInFlight = 5 * 32;
    if (m_State == State::Turning && Battle().GameFrame() - m_TurnFrame > MaxFramesInFlight)
        CurrentState(State::Normal);

    const PlayerBattleCards& cards = m_Hand->Cards();
    // The race slot counts as empty while there is an ambush card.
    const DeckCard* const card = IsRaceCard() && cards.AmbushCard ? nullptr : cards.GetCardWithIndex(m_Slot);
    // The same card can return to its slot after being played, and its pointer alone would look
    // unchanged. The play counter reveals it.
    const bool wasPlayed = std::exchange(m_Plays, cards.Plays[m_Slot]) != cards.Plays[m_Slot];
    if (card == m_Card && !wasPlayed)
        return;
    // The order matters. m_IsDropped is cleared first because DiscardDrag leaves dropped cards
    // alone, and DiscardDrag runs before m_Card changes because hiding the hint needs the old
    // card. The state is reset separately, since DiscardDrag also skips a turning card.
    m_Hand->Deselect(*this);
    m_IsDropped = false;
    DiscardDrag();
    CurrentState(State::Normal);
    m_Card = card;

    // A new hand card slides in from the next slot.
    const bool slidesIn = wasPlayed && m_Slot < PlayerBattleCards::MAX_MAIN_CARD;
    // Only the starting point is set here; AnimateToOrigin then slides the card home.
    RectTransform::Ensure(Object()).AnchoredPosition(
        slidesIn ? Vec2(KSCoreTools::GetRelativePosition(m_Hand->NextSlot(), *Object().Parent())) : Vec2(0));
    AnimateToOrigin();
}

void WLBattleCard::FollowDeploy()
{
    if (!m_IsDropped) {
        if (m_Finger && m_State == State::Using)
            OnDragInField(m_Pointer); // The field changes under a stationary finger.
        return;
    }
    const CardController& controller = Module().Controller();
    // The flag is cleared before DiscardDrag, which would otherwise return at once.
    if (!controller.IsDeploying(m_Slot)) { // The word was lost.
        m_IsDropped = false;
        DiscardDrag();
    } else if (m_IsWaitingForCost && controller.HasWaitCost()) {
        // While the deployment waits for crystals, the label keeps counting what is missing.
        m_DeployCardInfo->Show(*m_Card, ToVec3(*m_DeployPosition));
    } else if (std::exchange(m_IsWaitingForCost, false)) {
        // The exchange makes the cost pop up once, in the first frame after the wait ends.
        m_DeployCardInfo->ShowCost(*m_Card, ToVec3(*m_DeployPosition));
    }
}

// Gestures

void WLBattleCard::PointerDown(PointerEvent& event)
{
    if (!Interactable())
        return;
    m_IsPressed = true;
    m_PointerStart = event.Position;
    m_Hand->ShowBrief(*this, event.Pointer);
    // A race card that takes hand cards is a target. Selecting it would replace the very card the
    // player wants to drop on it.
    if (TakesHandCards() || m_Hand->selectedCard() == this)
        return;
    m_Hand->SelectCard(*this);
    AudioManager::PlaySound(m_SelectSound);
}

void WLBattleCard::PointerUp(PointerEvent& event)
{
    m_IsPressed = false;
    if (!m_Hand)
        return;
    m_Hand->HideBrief();
    // Covers select and tap: with a hand card selected, releasing over this race card hands it
    // over.
    if (WLBattleCard* const selected = m_Hand->selectedCard();
        selected && TakesHandCards() && IsOverSlot(event.Position))
        m_Hand->DropOnRaceCard(*selected);
}

void WLBattleCard::PointerToOrigin()
{
    const Vec3 slot = Object().Parent()->WorldPosition(); // in pixels from the lower left
    // Pointer positions count from the top, so y is flipped: on a screen 1080 high, a slot at 100
    // becomes 980.
    m_PointerStart = {slot.x, Screen::Size().y - slot.y};
}

bool WLBattleCard::Accepts(const PointerEvent& event) const
{
    // Before a drag any finger will do; after that only the one that started it, so a second
    // finger can't pull the card away.
    return Interactable() && m_Hand->selectedCard() == this && m_Finger.value_or(event.Pointer) == event.Pointer;
}

void WLBattleCard::DragBegin(PointerEvent& event)
{
    if (AllowDrag && Accepts(event))
        m_Hand->HideBrief();
    else
        event.Dragged = nullptr;
}

bool WLBattleCard::IsDesiredToTurn(Vec2 pointer) const
{
    const Vec2 way = pointer - m_PointerStart; // y points down
    // The move must be more than twice as tall as it is wide and go down, with under 3 pixels of
    // upward slack. (10, 30) turns the card, (20, 30) doesn't, as 30 is not above 40.
    return AllowTurn && CanBeTurn() && std::abs(way.y) > std::abs(2 * way.x) && way.y > -3;
}

bool WLBattleCard::IsOverSlot(Vec2 pointer) const { return WLBattleCardSlotSet::IsOver(*Object().Parent(), pointer); }

void WLBattleCard::Drag(PointerEvent& event)
{
    if (!Accepts(event))
        return;
    m_Finger = event.Pointer;
    m_Pointer = event.Position;
    // Once the card has left its slot, a downward move is aiming and no longer a turn.
    if (!m_isDraggingOutside && IsDesiredToTurn(m_Pointer))
        CurrentState(State::TurnHint);
    else
        OnDragInField(m_Pointer);
}

void WLBattleCard::OnDragInField(Vec2 pointer)
{
    // Over the hand there is no landing point, so pulling the finger back there cancels the aim.
    const bool canAim = AllowDeploy && !m_Hand->IsOverHand(pointer);
    const auto position = canAim ? DeployAim::LandingPoint(*m_Card->Data, pointer) : std::nullopt;
    CurrentState(position ? State::Using : State::Normal);
    if (position)
        ShowDeployHint(*position);
    else
        HideDeployHint();

    m_isDraggingOutside = !IsOverSlot(pointer);
    if (!m_isDraggingOutside)
        return AnimateToOrigin();
    // A running slide home would otherwise keep pulling the card from the finger.
    StopTasks();
    SceneObject& slot = *Object().Parent();
    slot.SiblingIndex(slot.Parent()->ChildCount()); // in front of the other cards
    RectTransform::Ensure(Object()).AnchoredPosition(PointOn(slot, pointer).value_or(Vec2(0)));
}

void WLBattleCard::DragEnd(PointerEvent& event)
{
    // Without a finger no drag has begun, so a plain tap leaves the card selected.
    if (!m_Finger || !Accepts(event))
        return;
    m_Finger.reset();
    // Using is set only together with a landing point, so the position exists here.
    if (m_State == State::Using)
        Deploy(*m_DeployPosition);
    else if (m_State == State::TurnHint)
        Turn();
    else if (m_isDraggingOutside && m_Hand->IsOverMainSlot(event.Position) && m_Hand->DropOnRaceCard(*this))
        m_IsDropped = true;
    else
        DiscardDrag();
}

void WLBattleCard::DiscardDrag()
{
    // A sent card keeps its ghosts and a turning one its animation. To discard a sent card, clear
    // m_IsDropped first.
    if (m_IsDropped || m_State == State::Turning)
        return;
    m_Finger.reset();
    m_isDraggingOutside = m_IsWaitingForCost = false;
    HideDeployHint();
    CurrentState(State::Normal);
    AnimateToOrigin();
}

void WLBattleCard::Deploy(FVector3 position)
{
    CardController& controller = Module().Controller();
    // The filter is asked only about a card that could be deployed; any other goes on to the
    // controller and gets its refusal shown.
    if (DeployFilter && controller.CanDeploy(m_Slot) && !DeployFilter(position))
        return DiscardDrag();
    // The modifier runs after the filter, which has judged the position the player chose. The hint
    // moves along, so the ghosts stand where the card is sent.
    if (DeployModifier)
        ShowDeployHint(position = DeployModifier(position));

    const bool mayWait = !DeployFilter; // Time stands still in a lesson.
    if (!controller.Deploy(m_Slot, position, mayWait)) {
        m_Hand->ShowRefusal(m_Slot);
        return DiscardDrag();
    }
    // Its ghost stays on the field until the card is played.
    m_IsDropped = true;
    m_IsWaitingForCost = !IsRaceCard() && controller.HasWaitCost();
    // If nothing has to be waited for, the cost pops up now; otherwise FollowDeploy shows it
    // later.
    if (!m_IsWaitingForCost)
        m_DeployCardInfo->ShowCost(*m_Card, ToVec3(position));
    m_Hand->Deselect(*this);
}

void WLBattleCard::Turn()
{
    Module().Controller().Turn(m_Slot);
    m_Hand->Deselect(*this);
    // FollowSlot measures from this frame when it decides that the turn was lost.
    m_TurnFrame = Battle().GameFrame();
    CurrentState(State::Turning);
    AudioManager::PlaySound(m_TurnSound);
    TurnAction();
}

void WLBattleCard::ShowDeployHint(FVector3 position)
{
    m_DeployPosition = position;
    Module().Controller().ShowDeployHint(m_Slot, position);
    m_Hand->Aim().ShowDeployHint(*m_Card->Data, position);
    // The label is made on the first aim and reused, so a set m_DeployPosition implies that it
    // exists.
    if (!m_DeployCardInfo)
        m_DeployCardInfo = Instantiate(*m_DeployCardInfoPrefab, &m_Hand->MarkRoot()).Get<WLDeployCardInfo>();
    m_DeployCardInfo->Show(*m_Card, ToVec3(position));
}

void WLBattleCard::HideDeployHint()
{
    // The position doubles as the flag for a visible hint, so repeated calls do nothing.
    if (!std::exchange(m_DeployPosition, std::nullopt))
        return;
    Module().Controller().HideDeployHint();
    m_Hand->Aim().HideDeployHint(*m_Card->Data);
    m_DeployCardInfo->Hide();
}

void WLBattleCard::AnimateToOrigin()
{
    // Any earlier slide is stopped, so that two never move the card at once.
    StopTasks();
    StartTask(WLAnimator::TransformLocalTo(RectTransform::Ensure(Object()), Vec2(0), Vec3(0), 0.1f));
}
