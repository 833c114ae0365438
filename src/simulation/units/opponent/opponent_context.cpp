/*
 * Decides who and what the opponent's rules look at: the players behind a code, the units that
 * qualify and the nearest core. A UnitCollection takes a first player from its TargetPlayers,
 * reads units from that player's side, then filters them by owner, by unit or buff, and by area.
 * Tie-breaking draws from the opponent's own Random, so a call here can shift its later picks.
 */
#include "simulation/units/opponent/opponent_context.h"

bool OpponentContext::CheckTargetInDelopyRule(const KSWardlineAI& unit, KSGlobalEnum::CARD_DEPLOY_RULE rule) const
{
    using KSGlobalEnum::CARD_DEPLOY_RULE;
    switch (rule) {
    case CARD_DEPLOY_RULE::FULL_FEILD:
        return true;
    case CARD_DEPLOY_RULE::NORMAL:
        return Battle.Grid.CheckPointInDefenceArea(DefenceArea(), OwnerSide(), unit.Position);
    case CARD_DEPLOY_RULE::DEVIL_ARMY:
        // The emptiness test has to come first, because front() on an empty list is undefined.
        return !Cores(OwnerSide()).empty() && CheckTargetInRange(unit, Cores(OwnerSide()).front()->Position,
                                                                 FInt32(Battle.Tables.Config.DevilGuardsDeployRadius));
    default:
        return false;
    }
}

void OpponentContext::RandomizeTies(UnitList& units) const
{
    // Range(0, 2) gives 0 or 1, so about half the calls reverse the list. Fewer than two units
    // draw nothing and leave the random sequence where it was.
    if (units.size() > 1 && Random.Range(0, 2) == 1)
        std::ranges::reverse(units);
}

const KSWardlineAI* OpponentContext::NearestCore(int side, FVector3 point) const
{
    // This must be a copy: Cores() returns a reference to the battle's list, and the next two
    // calls reorder it.
    UnitList cores = Cores(side);
    RandomizeTies(cores);
    SortNearestFirst(cores, point);
    return cores.empty() ? nullptr : cores.front();
}

WLBattlePlayerID TargetPlayers::First(const OpponentContext& opponent) const
{
    return IsEnemy ? WLBattlePlayerID::FromIndex(opponent.EnemySide()) : opponent.PlayerID();
}

PlayerList TargetPlayers::All(const OpponentContext& opponent) const
{
    return ChoosePlayers(opponent.Battle, First(opponent), WholeSide ? TARGET_SIDE_TYPE::ALLY : TARGET_SIDE_TYPE::LOCAL,
                         opponent.Random);
}

UnitList UnitCollection::DoCollection(const OpponentContext& opponent) const
{
    const WLBattlePlayerID player = Players.First(opponent);
    const auto isTheirs = [&](const KSWardlineAI& unit) { return Players.WholeSide || unit.PlayerID == player; };

    UnitList units;
    if (Type == Cores) {
        CollectTargets(units, opponent.Cores(player.Side), [&](const KSWardlineAI& core) {
            // For cores, a Value other than 0 or 1 matches nothing.
            return isTheirs(core) && (Value == 0 || (Value == 1 && core.Data.Phantom));
        });
    } else if (Type == ByUnit || Type == ByBuff) {
        CollectSide(units, opponent.Battle, player.Side, true, [&](const KSWardlineAI& unit) {
            const bool matches = Type == ByBuff ? unit.Buffs.HasBuff(Value) : Value == 0 || unit.Data.Serial == Value;
            return matches && isTheirs(unit) && opponent.CheckTargetInDelopyRule(unit, Area);
        });
    }
    return units;
}
