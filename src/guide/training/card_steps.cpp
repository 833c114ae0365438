// Beats of a training about the cards on the open field. The battle pauses, one card is lifted above the dimming and
// can do only one thing, and the story goes on when the player has done it.
#include "battle/scene/view_space.h"
#include "engine/graphics/screen.h"
#include "guide/training/training_behaviour.h"
#include "guide/training/training_module.h"
#include "guide/window/screen_bounds.h"
#include "ui/rect_transform_extensions.h"

namespace Guides {

namespace {

// Where a card lands, whatever the player aims at.
struct DeployLimit
{
    enum class DeployModifier
    {
        Free, // There. The hand points at the cell all the same.
        Grid, // On the cell.
        Unit  // On the unit.
    };
    friend EnumNames Names(DeployModifier) { return {"Free", "Grid", "Unit"}; }

    static void Describe(auto& type)
    {
        type.Field("Modifier", &DeployLimit::Modifier);
        type.Field("Grid", &DeployLimit::Grid);
        type.Field("Unit", &DeployLimit::Unit);
        type.Field("Where", &DeployLimit::Where);
    }

    std::optional<FVector3> TargetPosition() const // Nullopt when the unit is gone.
    {
        const WLBattle& battle = *WLBattle::Instance;
        if (Modifier != DeployModifier::Unit)
            return battle.Battle().Grid.GridToFPoint(Byte2(static_cast<int>(Grid.x), static_cast<int>(Grid.y)));
        const int side = Where == Side::MainSide ? battle.Session().MainSide() : battle.Session().OppSide();
        for (const KSWardlineAI* const unit : battle.Battle().Units.AliveAIs())
            if (unit->Data.Serial == Unit && unit->PlayerID.Side == side)
                return unit->Position;
        return std::nullopt;
    }
    FVector3 Modify(FVector3 position) const
    {
        return Modifier == DeployModifier::Free ? position : TargetPosition().value_or(position);
    }

    DeployModifier Modifier = DeployModifier::Free;
    Vec2 Grid{0, 0};
    std::int64_t Unit = 0;
    Side Where = Side::MainSide;
};

SceneObject& SlotOf(const WLBattleCard& card) { return *card.Object().Parent(); }

// What is done while the card is lifted is noted here, since the card outlives the beat.
using Done = std::shared_ptr<bool>;

// No crystals come in a paused battle.
Routine WaitUntilPlayable(Ref<WLBattleCard> card)
{
    while (card && !WLBattle::Instance->Controller().CanDeploy(card->Slot()))
        co_await NextFrame();
}

bool IsSelected(const Ref<WLBattleCard>& card)
{
    return HandOfPlayer() && HandOfPlayer()->selectedCard() == card.Get();
}

class TrainingBattleCardAction final : public TrainingModule
{
public:
    enum class Action
    {
        MarkOnly,
        SelectCard,
        DeployCard,
        TurnCard
    };
    friend EnumNames Names(Action) { return {"MarkOnly", "SelectCard", "DeployCard", "TurnCard"}; }

    static void Describe(auto& type)
    {
        TrainingModule::Describe(type);
        type.Field("Action", &TrainingBattleCardAction::m_Action);
        type.Field("DeployLimit", &TrainingBattleCardAction::m_DeployLimit);
    }

private:
    Routine Run() override
    {
        co_await Seconds(m_Delay);
        while (!m_Locator->GetSingleObject())
            co_await NextFrame();
        const Ref<WLBattleCard> card = m_Locator->GetSingleObject()->GetInParents<WLBattleCard>();
        if (m_Action == Action::DeployCard || m_Action == Action::TurnCard)
            co_await WaitUntilPlayable(card);
        PauseBattle(true);
        if (m_Action == Action::MarkOnly)
            co_await Mark(card);
        else if (m_Action == Action::SelectCard)
            co_await Select(card);
        else if (m_Action == Action::DeployCard)
            co_await Deploy(card);
        else
            co_await Turn(card);
        co_await m_StoryBoard->Hide(*this);
        card->DiscardDrag();
        PauseBattle(false);
    }

    Routine Mark(Ref<WLBattleCard> card)
    {
        co_await m_StoryBoard->Show(*this, true, true);
        m_StoryBoard->Lift(SlotOf(*card));
        m_StoryBoard->LetTapsThrough(true);
        co_await m_StoryBoard->WaitClick();
    }

    Routine Select(Ref<WLBattleCard> card)
    {
        card->AllowDrag = false;
        co_await m_StoryBoard->Show(*this, true, false);
        m_StoryBoard->Lift(SlotOf(*card));
        m_StoryBoard->ShowTouch(SlotOf(*card), false);
        while (!IsSelected(card) || card->IsHeld()) // As soon as it can be dragged, it can be played.
            co_await NextFrame();
        card->AllowDrag = true;
    }

    Routine Deploy(Ref<WLBattleCard> card)
    {
        const Done done = std::make_shared<bool>(false);
        card->DeployFilter = [done](FVector3) { return *done = true; };
        card->DeployModifier = [limit = m_DeployLimit](FVector3 position) { return limit.Modify(position); };
        card->AllowTurn = false;
        co_await m_StoryBoard->Show(*this, !IsSelected(card), false);
        m_StoryBoard->Lift(SlotOf(*card));
        const Vec3 from = SlotOf(*card).WorldPosition();
        const auto target = m_DeployLimit.TargetPosition();
        const auto to = target ? PointOnScreen(*SceneCamera(), ToVec3(*target)) : std::nullopt;
        m_StoryBoard->ShowDrag(from, to ? Vec3(*to, 0) : from);
        co_await WaitUntilDone(card, done);
        card->DeployFilter = nullptr;
        card->DeployModifier = nullptr;
        card->AllowTurn = true;
    }

    Routine Turn(Ref<WLBattleCard> card)
    {
        const Done done = std::make_shared<bool>(false);
        card->AllowDeploy = false;
        card->TurnAction.Add(*this, [done] { *done = true; });
        co_await m_StoryBoard->Show(*this, !IsSelected(card), false);
        m_StoryBoard->Lift(SlotOf(*card));
        const Rect slot = RectTransformExtensions::GetWorldRect(RectTransform::Of(SlotOf(*card)));
        m_StoryBoard->ShowDrag(Vec3(slot.Center(), 0), Vec3(slot.Center().x, slot.Min.y, 0));
        co_await WaitUntilDone(card, done);
        card->TurnAction.Remove(*this);
        card->AllowDeploy = true;
        m_StoryBoard->HideGesture();
        PauseBattle(false); // It turns in the battle's time.
        while (card->CurrentState() == WLBattleCard::State::Turning)
            co_await NextFrame();
    }

    // Once the card is selected, the field is shown undimmed.
    Routine WaitUntilDone(Ref<WLBattleCard> card, Done done)
    {
        while (!IsSelected(card) && !*done)
            co_await NextFrame();
        m_StoryBoard->TweenColor(Color{0, 0, 0, 0});
        while (!*done)
            co_await NextFrame();
    }

    Action m_Action = Action::MarkOnly;
    DeployLimit m_DeployLimit;
};
REGISTER_COMPONENT(TrainingBattleCardAction, "TrainingBattleCardAction");

// The player drags a hand card onto the race card, which sets it aside for an ambush.
class TrainingBattleCardAmbush final : public TrainingModule
{
    Routine Run() override
    {
        co_await Seconds(m_Delay);
        // The race card takes a while to get ready, and the player plays on.
        while (!IsReady()) {
            TrainingBehaviour::Instance->BlockRaycast(false);
            co_await NextFrame();
        }
        TrainingBehaviour::Instance->BlockRaycast(true);
        const Ref<WLBattleCard> card = m_Locator->GetSingleObject()->GetInParents<WLBattleCard>();
        const Ref<WLBattleCard> raceCard = HandOfPlayer()->GetCardWithIndex(PlayerBattleCards::RACE_CARD_INDEX);
        PauseBattle(true);
        const Done done = std::make_shared<bool>(false);
        raceCard->DeployFilter = [done](FVector3) { return *done = true; };
        card->DeployFilter = [](FVector3) { return false; };
        card->AllowTurn = false;
        co_await m_StoryBoard->Show(*this, !IsSelected(card), false);
        m_StoryBoard->Lift(SlotOf(*raceCard));
        m_StoryBoard->Lift(SlotOf(*card));
        m_StoryBoard->ShowDrag(SlotOf(*card).WorldPosition(), SlotOf(*raceCard).WorldPosition());
        while (!*done)
            co_await NextFrame();
        card->DeployFilter = raceCard->DeployFilter = nullptr;
        card->AllowTurn = true;
        co_await m_StoryBoard->Hide(*this);
        PauseBattle(false);
    }

    bool IsReady() const
    {
        const SceneObject* const object = m_Locator->GetSingleObject();
        const CardController& controller = WLBattle::Instance->Controller();
        return object && controller.CanDeploy(object->GetInParents<WLBattleCard>()->Slot()) &&
               controller.CanDeploy(PlayerBattleCards::RACE_CARD_INDEX);
    }
};
REGISTER_COMPONENT(TrainingBattleCardAmbush, "TrainingBattleCardAmbush");

} // namespace

} // namespace Guides
