/*
 * Turns a played card into units: a loop works out a position for each of the card's units,
 * creates the unit in the battle and then gives it the card's special ability. A unit with a
 * footprint leaves the formation and asks the grid for a place, and the cells it covers are handed
 * over at its creation.
 */
#include "simulation/units/deployment.h"

#include "simulation/battle_simulation.h"
#include "simulation/units/formation.h"

void KSDeployAgent::Depoly(BattleSimulation& battle, WLBattlePlayerID player, const DeckCard& card, Byte2 cell)
{
    KSBattleGrid& grid = battle.Grid;
    const UnitData& data = *card.Data->Unit;
    for (int index = 0; index < card.Data->Count; ++index) {
        FVector3 position = KSAIFormation::GetPosition(grid.GridToFPoint(cell), card.Data->Count, index, player.Side);
        std::optional<KSBattleGrid::Area> blocked;
        if (data.Footprint) {
            // The search starts from the played cell, not from the formation position. If it finds
            // nothing, the whole call ends: units from earlier rounds stay and no further one is
            // tried.
            const std::optional<FVector3> place = grid.PointToGridPointEx(&data, grid.GridToFPoint(cell), player.Side);
            if (!place)
                return;
            // Taken from the place found, before the building's own offset shifts the position.
            blocked = grid.PlacedOnGrid(*data.Footprint, grid.FPointToGrid(*place), player.Side);
            position = KSBattleGrid::GetGridOffsetFPos(data, *place, player.Side);
        }

        KSWardlineAI& unit = battle.Units.Create(data, {.PlayerID = player,
                                                        .Level = card.Level,
                                                        .MaxLevel = card.Data->MaxLV,
                                                        .Position = position,
                                                        .DeployTime = card.Data->DeployTime,
                                                        .Card = card.Data,
                                                        .SpecialAbility = card.SpecialAbility,
                                                        .BlockedCells = blocked});
        unit.Skills.CreateSkill(card.SpecialAbility);
    }
}
