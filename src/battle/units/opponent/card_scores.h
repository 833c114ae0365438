// What a card would be worth against the enemies on the field, and where.
#pragma once

#include "battle/engine/fvector3.h"

class BattleTables;
struct DeckCard;
struct OpponentContext;
struct SkillData;

struct CardScore
{
    int Score = -1; // -1: the card is of no use
    FVector3 Position;
};

// A spell may only trigger another skill, or summon units. The nearest skill that does damage is scored for it; none
// when it reaches no such skill.
const SkillData* ForwardSpellSkill(const SkillData& spell, const BattleTables& tables);

// By the damage that the spell would do around the best of the enemies, for each crystal.
CardScore CalculateSpellScore(const OpponentContext& opponent, const DeckCard& card);

// By how well its unit answers the most threatening enemy that it is made for.
CardScore CalculateUnitScore(const OpponentContext& opponent, const DeckCard& card);
