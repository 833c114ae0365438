/*
 * Rates a card by trying it against each enemy that its deploy rule can reach and keeping the best
 * score with that enemy's position. Spells are rated by the value of the damage they would deal
 * per crystal, units by how their type matches the enemy's. Both start from the same list of
 * enemies and end in BestTarget, where -1 means that the card is of no use.
 */
#include "simulation/units/opponent/card_scores.h"

#include "simulation/stable_sort.h"
#include "simulation/units/opponent/opponent_context.h"

namespace {

using KSGlobalEnum::UNIT_ATTACK;
using KSGlobalEnum::UNIT_CHARACTERISTIC;
using KSGlobalEnum::UNIT_MOVE_TYPE;

// The enemies located where the card may be played.
UnitList EnemiesInReach(const OpponentContext& opponent, const DeckCard& card, bool withFlying)
{
    const auto inReach = [&](const KSWardlineAI& unit) {
        return opponent.CheckTargetInDelopyRule(unit, card.Data->DeployRule);
    };
    const int side = opponent.EnemySide();
    UnitList units;
    // CalculateSpellScore uses this list unsorted, so the order of these calls decides between
    // equal scores there.
    if (withFlying)
        CollectTargets(units, opponent.Battle.Units.OfMoveType(side, UNIT_MOVE_TYPE::FLY), inReach);
    CollectTargets(units, opponent.Cores(side), inReach);
    CollectTargets(units, opponent.Battle.Units.OfMoveType(side, UNIT_MOVE_TYPE::GROUND), inReach);
    return units;
}

// The first wins a tie.
template <class Scorer> CardScore BestTarget(const UnitList& targets, Scorer scoreOf)
{
    // Starts at -1, so a target scored -1 is never chosen while one scored 0 can be. With no
    // target the result stays -1.
    CardScore best;
    for (const KSWardlineAI* const target : targets)
        if (const int score = scoreOf(*target); score > best.Score)
            best = {score, target->Position};
    return best;
}

// The unit's Threat is the share of its value that only a kill earns.
int CalculateTargetScore(const SkillData& skill, int level, const KSWardlineAI& target)
{
    std::int64_t damage = 0;
    for (const KSEffect* const effect : skill.Effects)
        if (effect->GetDamage)
            damage += effect->GetDamage(level, target, nullptr);
    if (damage < 1)
        return 0;

    const auto value = static_cast<float>(target.Data.Value);
    const auto threat = static_cast<float>(target.Data.Threat);
    const auto dealt = static_cast<float>(std::min<std::int64_t>(damage, target.HP.Current));
    // Take a value of 100, a threat of 0.5 and 100 of 200 HP left. Damage of 50 earns 0.5 * 0.25 *
    // 100, cut to 12. Damage of 100 or more earns 25 for the HP plus 50 for the kill, 75 in all.
    // Damage beyond the current HP adds nothing.
    const float part = (1 - threat) * (dealt / static_cast<float>(target.HP.Maxmal)) * value;
    return TruncateToInt(damage < target.HP.Current ? part : value * threat + part);
}

bool IsCounterTo(UNIT_CHARACTERISTIC own, UNIT_CHARACTERISTIC enemy)
{
    using enum UNIT_CHARACTERISTIC;
    // Answers for one direction only: an area attacker counters a multi unit, but not the reverse.
    switch (enemy) {
    case SINGLE_ATTACKER:
        return own == MULTI_UNIT;
    case SINGLE_TANK:
        return own == SINGLE_ATTACKER || own == MULTI_UNIT;
    case MULTI_UNIT:
        return own == AREA_ATTACKER;
    case AREA_ATTACKER:
        return own == SINGLE_ATTACKER || own == SINGLE_TANK;
    default:
        return false;
    }
}

int CalculateCharacteristicScore(const UnitData& own, const UnitData& enemy)
{
    const auto isOutOfReach = [](const UnitData& unit, const UnitData& attacker) {
        return unit.FlyUnit == UNIT_MOVE_TYPE::FLY && attacker.AirFire != UNIT_ATTACK::FLY_GROUND;
    };
    if (isOutOfReach(enemy, own) || enemy.Characteristic == UNIT_CHARACTERISTIC::SP_UNIT)
        return -1;
    // Four results are possible: 1100 for a counter that the enemy can't hit, 1000 for a plain
    // counter, 99 for a unit that is merely out of the enemy's reach, and -1 for neither.
    return (IsCounterTo(own.Characteristic, enemy.Characteristic) ? 1000 : -1) + (isOutOfReach(own, enemy) ? 100 : 0);
}

} // namespace

const SkillData* ForwardSpellSkill(const SkillData& spell, const BattleTables& tables)
{
    // Serves as both the queue of a breadth-first search and the record of what was seen. Skipping
    // known skills ends the search even when skills trigger each other in a circle.
    std::vector<const SkillData*> reached{&spell};
    const auto reach = [&](const SkillData* skill) {
        if (skill && std::ranges::count(reached, skill) == 0)
            reached.push_back(skill);
    };
    // Goes by index because reach appends to the vector during the loop, which may move its
    // elements.
    for (std::size_t i = 0; i < reached.size(); ++i) {
        const SkillData& skill = *reached[i];
        if (std::ranges::any_of(skill.Effects, [](const KSEffect* effect) { return bool(effect->GetDamage); }))
            return &skill;
        reach(skill.TriggeredSkill);
        for (const KSEffect* const effect : skill.Effects)
            if (const UnitData* const summoned = tables.FindUnit(effect->SummonedUnit))
                std::ranges::for_each(summoned->Skills, reach);
    }
    return nullptr;
}

CardScore CalculateSpellScore(const OpponentContext& opponent, const DeckCard& card)
{
    const CardData& data = *card.Data;
    if (data.Type != KSGlobalEnum::CARD_TYPE::COMMON_SKILL || data.AISpecialRule == 0 || !data.Skill)
        return {};

    const SkillData* const forwarded = ForwardSpellSkill(*data.Skill, opponent.Battle.Tables);
    // Without a damaging skill the spell's own is used, whose targets then add up to 0.
    const SkillData& skill = forwarded ? *forwarded : *data.Skill;
    // Each enemy's position is tried as the aim, and all targets that the skill's scope finds from
    // there count toward the score.
    return BestTarget(EnemiesInReach(opponent, card, skill.HitsFlying()), [&](const KSWardlineAI& aim) {
        KSSkillScope scope;
        if (!skill.Scope({opponent.Battle, skill, opponent.PlayerID(), nullptr, aim.Position, opponent.Random}, scope))
            return -1;
        std::int64_t sum = 0;
        for (const KSWardlineAI* const target : scope.Targets)
            sum += CalculateTargetScore(skill, card.Level, *target);
        // A sum of 150 at a cost of 3 gives 50. A free card counts as costing 1, which avoids a
        // division by zero.
        const float perCrystal = static_cast<float>(sum) / static_cast<float>(std::max(data.Cost, 1));
        return TruncateToInt(opponent.Battle.Tables.Config.SpellsValue * perCrystal);
    });
}

CardScore CalculateUnitScore(const OpponentContext& opponent, const DeckCard& card)
{
    const UnitData* const unit = card.Data->Unit;
    if (!unit || card.Data->AISpecialRule == 0)
        return {};

    UnitList targets = EnemiesInReach(opponent, card, unit->AirFire == UNIT_ATTACK::FLY_GROUND);
    opponent.RandomizeTies(targets);
    // The sort is stable, so enemies of equal threat keep the order that RandomizeTies gave them.
    // As BestTarget keeps the first of equal scores, the most threatening enemy wins among those
    // the unit suits equally well.
    StableSort(targets, [](const KSWardlineAI* a, const KSWardlineAI* b) { return a->Data.Threat > b->Data.Threat; });
    return BestTarget(targets,
                      [&](const KSWardlineAI& enemy) { return CalculateCharacteristicScore(*unit, enemy.Data); });
}
