/*
 * Registers the battle record classes and gathers the numbered card columns of Battle and
 * TrainingAI rows into lists of ScriptedCard.
 */
#include "coreobjects/records/battle/battles.h"

namespace CoreObjects {

REGISTER_RECORDS(Battle, TrainingAI, BattleScenario, Race, RaceBattleLocation);

std::vector<ScriptedCard> Battle::Cards() const
{
    std::vector<ScriptedCard> cards;
    for (int i = 1; i <= 4; ++i) {
        // Unused slots are skipped, so with only slots 1 and 3 filled, slot 3 becomes index 1.
        if (const CoreIDs card = Card(i); !card.empty())
            cards.push_back({card.First().ID, CardLv(i), CardSA(i) != 0});
    }
    return cards;
}

std::vector<ScriptedCard> TrainingAI::Cards() const
{
    std::vector<ScriptedCard> cards;
    for (int i = 1; i <= 8; ++i) {
        if (const int card = Card(i))
            cards.push_back({card, CardLevel(i), SKEanble(i) != 0});
    }
    return cards;
}

} // namespace CoreObjects
