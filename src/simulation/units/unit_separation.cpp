#include "simulation/units/unit_separation.h"

#include "simulation/battle_simulation.h"
#include "simulation/stable_sort.h"

namespace {

bool Flies(const KSWardlineAI& unit) { return unit.Data.FlyUnit == KSGlobalEnum::UNIT_MOVE_TYPE::FLY; }

// The displacement that moves the unit out of a circle. From its very centre it leaves toward its own end of the field.
FVector3 PushOutVector(const KSWardlineAI& unit, FVector3 centre, FInt32 radius)
{
    const FVector3 away{unit.Position.x - centre.x, 0, unit.Position.z - centre.z};
    const FInt32 distance = away.Magnitude();
    const FInt32 overlap = FInt32::Max(0, radius + unit.MaxColliderEdge() - distance);
    return (distance > 0 ? away.Normalized() : FVector3::Back.ForSide(unit.Side())) * overlap;
}

} // namespace

void CollisionUpdate(BattleSimulation& battle)
{
    const BattleConfig& config = battle.Tables.Config;
    UnitList units = battle.Units.AliveAIs();
    std::erase_if(units, [](const KSWardlineAI* unit) { return unit->Weight.value_or(0) == 0 || unit->IsPassenger; });
    StableSort(units, [](const KSWardlineAI* a, const KSWardlineAI* b) { return a->Weight > b->Weight; });

    for (std::size_t i = 0; i < units.size(); ++i) {
        KSWardlineAI& unit = *units[i];
        for (KSWardlineAI* const other : std::span(units).subspan(i + 1)) {
            if (Flies(*other) != Flies(unit))
                continue;
            const FVector3 push =
                PushOutVector(*other, unit.Position, unit.MaxColliderEdge()) * config.CollisionUnitPush;
            const FVector3 ownShare = other->Weight == unit.Weight ? push * FInt32::Half : FVector3::Zero;
            other->Position += push - ownShare;
            unit.Position = unit.Position - ownShare;
        }
        if (!Flies(unit)) {
            for (const FVector3 river : battle.Field.River)
                unit.Position += PushOutVector(unit, river, FInt32::Half) * config.CollisionCenterPush;
        }
        unit.Position += (battle.Grid.ClampToField(unit.Position) - unit.Position) * config.CollisionBoundPush;
    }
}
