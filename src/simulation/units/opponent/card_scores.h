// The AI's scoring of a card against the enemies on the field, and its best position.
#pragma once

#include "simulation/fvector3.h"

class BattleTables;
struct DeckCard;
struct OpponentContext;
struct SkillData;

struct CardScore
{
    int Score = -1; // -1: the card is of no use
    FVector3 Position;
};

// A spell may only trigger another skill, or summon units. The nearest skill that does damage is scored for it; null
// when it reaches no such skill.
const SkillData* ForwardSpellSkill(const SkillData& spell, const BattleTables& tables);

// By the damage that the spell would do around the best of the enemies, per crystal.
CardScore CalculateSpellScore(const OpponentContext& opponent, const DeckCard& card);

// By how well its unit counters the most threatening enemy that it is suited to.
CardScore CalculateUnitScore(const OpponentContext& opponent, const DeckCard& card);
