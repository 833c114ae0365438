/*
 * Registers the scripted-player records and turns their numbered card columns into deck lists.
 * Both Cards() methods keep column order but drop empty slots, so a position in the result is not
 * a slot number.
 */
#include "coreobjects/records/battles.h"

namespace CoreObjects {

static const RegisterRecords<Battle, TrainingAI, Race, RaceBattleLocation> s_Registered;

std::vector<ScriptedCard> Battle::Cards() const
{
    std::vector<ScriptedCard> cards;
    // Only the first ID of a column counts; any further ones are ignored.
    const auto add = [&](const CoreIDs& card, int level, int specialAbility) {
        if (!card.empty())
            cards.push_back({card.First().ID, level, specialAbility != 0});
    };
    add(Card1(), Card1Lv(), Card1SA());
    add(Card2(), Card2Lv(), Card2SA());
    add(Card3(), Card3Lv(), Card3SA());
    add(Card4(), Card4Lv(), Card4SA());
    return cards;
}

std::vector<ScriptedCard> TrainingAI::Cards() const
{
    std::vector<ScriptedCard> cards;
    // With Card1 = 5, Card2 = 0 and Card3 = 7, the result has two entries, and the second still
    // takes its level and ability from the third slot.
    const auto add = [&](int card, int level, int specialAbility) {
        if (card != 0)
            cards.push_back({card, level, specialAbility != 0});
    };
    add(Card1(), Card1Level(), SK1Eanble());
    add(Card2(), Card2Level(), SK2Eanble());
    add(Card3(), Card3Level(), SK3Eanble());
    add(Card4(), Card4Level(), SK4Eanble());
    add(Card5(), Card5Level(), SK5Eanble());
    add(Card6(), Card6Level(), SK6Eanble());
    add(Card7(), Card7Level(), SK7Eanble());
    add(Card8(), Card8Level(), SK8Eanble());
    return cards;
}

} // namespace CoreObjects
