// Effects on players: their crystals and their cards.
#include "simulation/units/effects/effect_kinds.h"
#include "simulation/units/scopes/unit_search.h"

namespace {

// The second column says which resource is meant, and there is only one.
bool IsForCrystals(const Columns& columns) { return columns.TryInt(2).value_or(2) == 2; }

} // namespace

// Does nothing if the scope names no side. Otherwise each chosen player gets the full amount; it
// isn't divided among them. The event reports the amount from the column.
KSEffect KSBattleResourceEffect(Columns& columns)
{
    if (!IsForCrystals(columns))
        return {};
    return {[crystals = columns.IntOrZero(1)](KSSkill& skill, UnitSpan) {
        if (!skill.Scope.Side)
            return;
        BattleSimulation& battle = skill.Battle;
        for (const WLBattlePlayerID player : ChoosePlayers(battle, skill.PlayerID, *skill.Scope.Side, battle.Random)) {
            battle.Cost.AddCurrCost(player, crystals);
            battle.Emit({.Type = BattleEvent::Kind::CostGained,
                         .Player = player,
                         .Value = crystals,
                         .Position = OwnerPosition(skill.Query())});
        }
    }};
}

// Changes the card itself, so repeated casts add up, with each result held between 0 and the
// maximum. What the limit cuts off is lost: a card of cost 3 changed by -5 costs 0, and a later +5
// makes it 5, not 3.
KSEffect KSCardResourceEffect(Columns& columns)
{
    static constexpr int MaxCardCost = 10;
    if (!IsForCrystals(columns))
        return {};
    return {[change = std::clamp(columns.IntOrZero(1), -MaxCardCost, MaxCardCost)](KSSkill& skill, UnitSpan) {
        for (DeckCard* const card : skill.Scope.Cards)
            card->Cost = std::clamp(card->Cost + change, 0, MaxCardCost);
    }};
}

// Acts on the caster's own player, and does nothing if that player has no race skill cooldown.
KSEffect KSRaceSkillCDEffect(Columns& columns)
{
    if (!IsForCrystals(columns))
        return {};
    return {[seconds = columns.RealOrZero(1)](KSSkill& skill, UnitSpan) {
        if (auto& cooldown = skill.Battle.Cards.GetPlayerCards(skill.PlayerID).RaceCooldown)
            cooldown->AddCDTime(seconds);
    }};
}

// The card to act on is known only to a KSRaceSkill, so the effect does nothing when any other
// kind of skill carries it.
KSEffect KSAmbushEffect(Columns&)
{
    return {[](KSSkill& skill, UnitSpan) {
        if (const auto* const raceSkill = dynamic_cast<const KSRaceSkill*>(&skill))
            skill.Battle.Cards.DoAmbush(skill.PlayerID, raceSkill->TargetCardID);
    }};
}
