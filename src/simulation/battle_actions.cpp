// Executes action words. They are untrusted input: each is validated here, identically on every device.
#include "base/log.h"
#include "simulation/battle_simulation.h"
#include "simulation/units/deployment.h"

namespace {

using Word = KSLSAction::Type;

// A word has only the low bits of a unit's SID.
bool IsNamedBy(const KSWardlineAI& unit, KSLSAction action)
{
    return unit.SID % KSLSAction::CasterValues == action.Caster();
}

std::optional<Byte2> CellOf(KSLSAction action, const KSBattleGrid& grid)
{
    if (!grid.IsLegalGrid(action.GridX(), action.GridY()))
        return std::nullopt;
    return Byte2(action.GridX(), action.GridY());
}

} // namespace

void BattleSimulation::Do(KSLSAction action)
{
    using enum BattleEvent::Kind;
    const WLBattlePlayerID player = action.PlayerID();
    if (player.Index() >= PlayerCount())
        return;
    if (action.ActionType() == Word::Emote)
        return Emit({.Type = Emote, .Player = player, .Value = action.Caster()});
    if (IsBattleFinish())
        return;
    Player(player).MissedTurns = 0;

    switch (action.ActionType()) {
    case Word::CardDeploy:
    case Word::CardCast:
        return DoCardPlay(action);
    case Word::RaceCast:
        return DoRaceCast(action);
    case Word::SelectCard:
        return Cards.DoSelectCard(player, action.Caster());
    case Word::TurnCard:
        return Cards.DoTurn(player, action.Caster());
    case Word::CardShowDeployHint:
        if (const auto cell = CellOf(action, Grid);
            cell && Cards.GetPlayerCards(player).GetCardWithIndex(action.CardIndex()))
            Emit({.Type = ShowDeployHint,
                  .Player = player,
                  .Value = action.CardIndex(),
                  .Position = Grid.GridToFPoint(*cell)});
        return;
    case Word::CardHideDeployHint:
        return Emit({.Type = HideDeployHint, .Player = player, .Value = action.CardIndex()});
    case Word::Command:
        return DoCommand(action);
    case Word::Control:
        return DoControl(action);
    case Word::GuardianCast:
        return DoGuardianCast(action);
    default:
        return; // for the server only, or unassigned
    }
}

CommandCheck BattleSimulation::CheckCommand(WLBattlePlayerID player, SKILL_TRIGGER command) const
{
    const KSWardlineAI* const unit = Units.CommandWait();
    if (!unit || unit->PlayerID != player || unit->State() != StateID::WAITING_ATTACK)
        return CommandCheck::WrongTurn;
    const bool isCommand = command == SKILL_TRIGGER::TRIGGER_ATTACK || command == SKILL_TRIGGER::TRIGGER_ACTION;
    if (!isCommand || !unit->Skills.GetSkill(command))
        return CommandCheck::NoSuchSkill;
    if (unit->Skills.IsSilenced(command))
        return CommandCheck::Silenced;
    if (unit->Skills.Display(command).Fraction > 0)
        return CommandCheck::NotReady;
    return unit->Skills.DoScope(command) ? CommandCheck::Accepted : CommandCheck::NoTargets;
}

FInt32 BattleSimulation::TimeToChoose(WLBattlePlayerID player) const
{
    return Player(player).MissedTurns > 0 ? CommandTimeout / 2 : CommandTimeout;
}

void BattleSimulation::DoCommand(KSLSAction action)
{
    const auto command = static_cast<SKILL_TRIGGER>(action.Argument());
    if (CheckCommand(action.PlayerID(), command) == CommandCheck::Accepted && IsNamedBy(*Units.CommandWait(), action))
        Units.CommandWait()->CommandGive = command;
}

void BattleSimulation::DoControl(KSLSAction action)
{
    using enum KSLSAction::ControlKind;
    BattlePlayer& player = Player(action.PlayerID());
    const auto kind = static_cast<KSLSAction::ControlKind>(action.Argument());
    if (kind == FocusTarget) {
        // A taunted unit can't choose its target.
        if (const KSWardlineAI* const unit = Units.CommandWait();
            unit && unit->PlayerID == player.PlayerID && unit->HiTarget())
            return;
        for (const auto type : {KSGlobalEnum::UNIT_TYPE::BUILDING, KSGlobalEnum::UNIT_TYPE::ARMY}) {
            for (KSWardlineAI* const enemy : Units.OfType(player.PlayerID.Side ^ 1, type)) {
                if (IsNamedBy(*enemy, action))
                    player.FocusTarget = enemy;
            }
        }
    } else if ((kind == AutoOn || kind == AutoOff) && !player.IsAI) {
        player.IsAuto = kind == AutoOn;
        Emit({.Type = BattleEvent::Kind::AutoChanged, .Player = player.PlayerID, .Value = player.IsAuto});
    }
}

void BattleSimulation::DoCardPlay(KSLSAction action)
{
    const WLBattlePlayerID player = action.PlayerID();
    const PlayerBattleCards& cards = Cards.GetPlayerCards(player);
    const int slot = action.CardIndex();
    const std::optional<Byte2> cell = CellOf(action, Grid);
    if (!cell || slot == PlayerBattleCards::RACE_CARD_INDEX || !cards.GetCardWithIndex(slot))
        return;

    const bool isSpell = action.ActionType() == Word::CardCast;
    const DeckCard* const card = cards.GetCardWithAction(action.CasterCard());
    if (!card || (isSpell ? !card->Data->Skill : !card->Data->Unit))
        return Log::Error(isSpell ? "[KSCardCastAction] invalid CardAction"
                                  : "[KSCardDeployAction] invalid ActionCard");
    if (card != cards.GetCardWithIndex(slot)) {
        ReportInvalid(player, isSpell ? KSLSAction::InvSig::InvCardCast : KSLSAction::InvSig::InvCardDep);
        Log::Error(isSpell ? "[KSCardCastAction] invalid cast, 'CardIndex' and 'CasterCard' not matched"
                           : "[KSCardDeployAction] invalid deploy, 'CardIndex' and 'CasterCard' not matched");
        return Cards.Refuse(player, slot);
    }
    if (!Cards.CheckCost(player, slot))
        return;

    Cards.DropCardSuccess(player, slot);
    const FVector3 point = Grid.GridToFPoint(*cell);
    Emit({.Type = BattleEvent::Kind::CardPlayed,
          .Player = player,
          .Serial = card->Data->Serial,
          .Value = slot,
          .Position = point});
    if (isSpell)
        Skills.CastCard(player, *card, point);
    else
        KSDeployAgent::Depoly(*this, player, *card, *cell);
}

void BattleSimulation::DoRaceCast(KSLSAction action)
{
    const WLBattlePlayerID player = action.PlayerID();
    const PlayerBattleCards& cards = Cards.GetPlayerCards(player);
    if (!cards.RaceCard)
        return Log::Error("[KSRaceCastAction] Race card not exists");
    const DeckCard* const target = action.HasCard() ? cards.GetCardWithAction(action.CasterCard()) : nullptr;
    if (action.HasCard() && !target)
        return Log::Error("[KSRaceCastAction] Invalid ActionCard");
    const std::optional<Byte2> cell = CellOf(action, Grid);
    if (!cell || !cards.IsRaceCardReady())
        return;

    constexpr int Slot = PlayerBattleCards::RACE_CARD_INDEX;
    // The human card starts no cooldown of its own, so it may only be cast with a hand card that can be set aside.
    if (Player(player).Race == KSGlobalEnum::RACE_TYPE::HUMAN) {
        const int handSlot = target ? cards.FindHandCard(target->Data->Serial) : PlayerBattleCards::INVALID_CARD_INDEX;
        if (handSlot == PlayerBattleCards::INVALID_CARD_INDEX) {
            ReportInvalid(player, KSLSAction::InvSig::InvCardCast);
            return Cards.Refuse(player, Slot);
        }
        if (!Cards.CheckCost(player, handSlot))
            return Cards.Refuse(player, Slot);
    }

    Cards.DropCardSuccess(player, Slot);
    const FVector3 point = Grid.GridToFPoint(*cell);
    Emit({.Type = BattleEvent::Kind::CardPlayed,
          .Player = player,
          .Serial = cards.RaceCard->Data->Serial,
          .Value = Slot,
          .Position = point});
    Skills.CastRaceCard(player, *cards.RaceCard, target ? target->Data->Serial : 0, point);
}

void BattleSimulation::DoGuardianCast(KSLSAction action)
{
    if (const CardData* const card = Tables.FindCard(BattleTables::GuardianCardID); card && card->Skill)
        Skills.CastGuardian(WLBattlePlayerID::FromIndex(action.PlayerID().Index() ^ 1), *card);
}
