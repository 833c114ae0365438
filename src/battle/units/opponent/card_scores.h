// What a card would be worth against the enemies on the field, and where.
#pragma once

#include "battle/engine/fvector3.h"

struct DeckCard;
struct OpponentContext;

struct CardScore
{
    int Score = -1; // -1: the card is of no use
    FVector3 Position;
};

// By the damage that the spell would do around the best of the enemies, for each crystal.
CardScore CalculateSpellScore(const OpponentContext& opponent, const DeckCard& card);

// By how well its unit answers the most threatening enemy that it is made for.
CardScore CalculateUnitScore(const OpponentContext& opponent, const DeckCard& card);
