/*
 * Builds the test of a strategy condition from its table row. CreateStrategyCond looks up a maker
 * by type; the maker decodes the columns once and returns a lambda that holds them by value, so
 * the row isn't read during a battle. The simple kinds compare one figure with a value. The target
 * kind collects units, picks one that passes a comparison, and may then count the units around it.
 */
#include "simulation/units/opponent/strategy_conditions.h"

#include "simulation/units/opponent/opponent_context.h"
#include "simulation/units/skills/columns.h"
#include "simulation/units/skills/comparison.h"

namespace {

using CoreObjects::StrategyCondition;

WLStrategyCond WLStrCondCD(const StrategyCondition& row)
{
    // The test itself always holds, so this kind contributes nothing but its two cooldowns. The
    // other makers leave both at their defaults.
    return {[](const OpponentContext&) { return true; }, row.Parameter1(), row.Parameter2()};
}

// Compares a stat of some players with a value.
WLStrategyCond WLStrCondBasicCount(const StrategyCondition& row, int (*figure)(const OpponentContext&, TargetPlayers))
{
    // Parameter1 selects the players, Parameter2 the comparison and Parameter3 the value. The
    // figure is computed anew at each check.
    return {[=, players = TargetPlayers(row.Parameter1()), code = row.Parameter2(), value = row.Parameter3()](
                const OpponentContext& opponent) { return Compare(figure(opponent, players), code, value); }};
}

WLStrategyCond WLStrCondResource(const StrategyCondition& row)
{
    return WLStrCondBasicCount(row, [](const OpponentContext& opponent, TargetPlayers players) {
        // For the enemy this reads the first player's cost alone, even when the code means the
        // whole side. For its own side the AI asks its controller.
        return players.IsEnemy ? opponent.Battle.Cost.CurrCost(players.First(opponent))
                               : opponent.Controller.GetCurrentCost();
    });
}

WLStrategyCond WLStrCondScore(const StrategyCondition& row)
{
    return WLStrCondBasicCount(row, [](const OpponentContext& opponent, TargetPlayers players) {
        return opponent.Battle.Goal(players.First(opponent).Side);
    });
}

// The charges that are ready; -1 while an ambush card replaces the race card.
int RaceCardCount(const PlayerBattleCards& cards)
{
    // The ambush test comes first, so -1 is returned whether or not the race card has a cooldown.
    if (cards.AmbushCard)
        return -1;
    if (!cards.RaceCooldown)
        return 0;
    const WLRaceCard& card = *cards.RaceCooldown;
    // A card with a maximum of 0 keeps no charge count to rely on here, so being ready counts as
    // 1. In the remaining cases the count is taken as it is.
    return card.MaxReadyCount() == 0 && card.IsReady() ? 1 : card.ReadyCount();
}

WLStrategyCond WLStrCondRaceSkill(const StrategyCondition& row)
{
    return WLStrCondBasicCount(row, [](const OpponentContext& opponent, TargetPlayers players) {
        // The -1 of a player with an ambush card enters the sum: with a partner who has one charge
        // ready, the total is 0.
        int count = 0;
        for (const WLBattlePlayerID player : players.All(opponent))
            count += RaceCardCount(opponent.Battle.Cards.GetPlayerCards(player));
        return count;
    });
}

bool HasCardIn(const OpponentContext& opponent, WLBattlePlayerID player, int place, std::int64_t serial)
{
    enum Place
    {
        Hand,
        Next,
        Deck,
        Selected
    };
    const PlayerBattleCards& cards = opponent.Battle.Cards.GetPlayerCards(player);
    // Accepts null, since the ambush, next and selected places may hold no card.
    const auto matches = [&](const DeckCard* card) { return card && card->Data->Serial == serial; };
    switch (place) {
    case Hand: // Only the human race checks for an ambush.
        // The race tested is that of the AI's own player, whichever player's cards are searched.
        return std::ranges::any_of(cards.HandCards, matches) ||
               (opponent.Battle.Player(opponent.PlayerID()).Race == KSGlobalEnum::RACE_TYPE::HUMAN &&
                matches(cards.AmbushCard));
    case Next:
        return matches(cards.NextCard);
    case Deck:
        return cards.FindCard(serial);
    case Selected:
        return matches(cards.GetCardWithIndex(cards.SelectedSlot));
    default:
        return false;
    }
}

WLStrategyCond WLStrCondCardExists(const StrategyCondition& row)
{
    const std::array serials{row.Parameter3(), row.Parameter4(), row.Parameter5(), row.Parameter6(), row.Parameter7()};
    return {[=, players = TargetPlayers(row.Parameter1()), place = row.Parameter2()](const OpponentContext& opponent) {
        // One match is enough: any listed card with any of the players. A serial of 0 is an unused
        // column.
        for (const WLBattlePlayerID player : players.All(opponent))
            for (const int serial : serials)
                if (serial != 0 && HasCardIn(opponent, player, place, serial))
                    return true;
        return false;
    }};
}

WLStrategyCond WLStrCondGameTime(const StrategyCondition& row)
{
    return {[code = row.Parameter1(), value = row.Parameter2()](const OpponentContext& opponent) {
        return Compare(opponent.Battle.AccGameTime().ToInt(), code, value);
    }};
}

// Picks one of the collected units.
struct TargetSelection
{
    enum Kind
    {
        AtRandom,
        ByHP,          // Detail: 0 in ten-thousandths of max HP, 1 in hit points
        ByCoreDistance // Detail: 0 the own side's cores, otherwise the other side's
    };

    int Type;
    int Detail;
    int Comparison;
    int Value;

    const KSWardlineAI* DoSelection(const OpponentContext& opponent, UnitList& units) const
    {
        // Returns the first unit in list order that passes, so the order the list has at that
        // moment decides between several matches.
        const auto first = [&](auto figure) -> const KSWardlineAI* {
            for (const KSWardlineAI* const unit : units)
                if (Compare(figure(*unit), Comparison, Value))
                    return unit;
            return nullptr;
        };
        const int coreSide = Detail == 0 ? opponent.OwnerSide() : opponent.EnemySide();

        // Without cores there is no distance to compare, so the pick is random and the comparison
        // is skipped. This also guarantees that NearestCore below doesn't return null. The list
        // must not be empty here; WLStrCondTarget checks that beforehand.
        if (Type == AtRandom || (Type == ByCoreDistance && opponent.Cores(coreSide).empty()))
            return opponent.Random.NextItem(units);
        if (Type == ByCoreDistance)
            return first([&](const KSWardlineAI& unit) {
                return FVector3::Distance(unit.Position, opponent.NearestCore(coreSide, unit.Position)->Position)
                    .ToInt();
            });
        // An unknown type or detail picks no unit, which makes the condition fail.
        if (Type != ByHP || (Detail != 0 && Detail != 1))
            return nullptr;
        opponent.RandomizeTies(units);
        // With false the highest HP comes first, so the healthiest unit that passes is picked.
        // Ties have to be randomized before the sort, not after it.
        SortByHP(units, false);
        return first([&](const KSWardlineAI& unit) {
            // The product needs 64 bits: from 214,749 hit points on, hp * 10000 no longer fits in
            // 32. As an example, 3000 of 4000 hit points gives 7500.
            const std::int64_t hp = unit.HP.Current;
            return static_cast<int>(Detail == 0 ? hp * 10000 / unit.HP.Maxmal : hp);
        });
    }
};

// The follow-up test on the picked unit: it counts the units around it.
std::function<bool(const OpponentContext&, const KSWardlineAI&)> ParseAttachedCond(const StrategyCondition& row)
{
    enum Kind
    {
        None,
        CountAll,
        CountSome
    };
    const int kind = row.AttachedCondType();
    // No attached test lets each picked unit through, while an unknown kind rejects it.
    if (kind != CountAll && kind != CountSome)
        return [kind](const OpponentContext&, const KSWardlineAI&) { return kind == None; };

    const TargetPlayers players(row.AttachedPara1());
    // CountSome uses columns 3 and 4 for the unit type and value, which moves its comparison to
    // columns 5 and 6. CountAll keeps the defaults, any unit on the whole field, and has its
    // comparison in 3 and 4.
    const UnitCollection around =
        kind == CountAll ? UnitCollection{players} : UnitCollection{players, row.AttachedPara3(), row.AttachedPara4()};
    const int code = kind == CountAll ? row.AttachedPara3() : row.AttachedPara5();
    const int value = kind == CountAll ? row.AttachedPara4() : row.AttachedPara6();
    return [=, radius = FInt32(row.AttachedPara2())](const OpponentContext& opponent, const KSWardlineAI& picked) {
        // The picked unit isn't excluded, so when the collection contains it, it is tested for the
        // range like the others.
        const auto count = std::ranges::count_if(around.DoCollection(opponent), [&](const KSWardlineAI* unit) {
            return CheckTargetInRange(*unit, picked.Position, radius);
        });
        return Compare(static_cast<int>(count), code, value);
    };
}

WLStrategyCond WLStrCondTarget(const StrategyCondition& row)
{
    const UnitCollection collection{TargetPlayers(row.Parameter1()), row.Parameter2(), row.Parameter3(),
                                    static_cast<KSGlobalEnum::CARD_DEPLOY_RULE>(row.Parameter4())};
    const TargetSelection selection{row.Parameter5(), row.Parameter6(), row.Parameter7(), row.Parameter8()};
    return {[=, attached = ParseAttachedCond(row)](const OpponentContext& opponent) {
        UnitList units = collection.DoCollection(opponent);
        // DoSelection may reorder the list, which is why it gets this local one.
        const KSWardlineAI* const picked = units.empty() ? nullptr : selection.DoSelection(opponent, units);
        return picked && attached(opponent, *picked);
    }};
}

constexpr std::pair<int, WLStrategyCond (*)(const StrategyCondition&)> ConditionKinds[] = {
    {0, WLStrCondCD},         {1, WLStrCondResource}, {2, WLStrCondScore},  {3, WLStrCondRaceSkill},
    {4, WLStrCondCardExists}, {5, WLStrCondGameTime}, {6, WLStrCondTarget},
};

} // namespace

WLStrategyCond CreateStrategyCond(const CoreObjects::StrategyCondition& row)
{
    // An unknown type yields an empty CheckCondition, so callers must test it before calling.
    const auto make = FindKind(ConditionKinds, row.ConditionType());
    return make ? make(row) : WLStrategyCond();
}
