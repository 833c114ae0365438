/*
 * Registers the card records and answers what a card row implies: whether it is released, its next
 * level-up step, its materials, its targeting rules and the records it refers to. References()
 * builds on TargetHints(), so both share one reading of the Show columns.
 */
#include "coreobjects/records/cards.h"

#include "base/dates.h"
#include "coreobjects/number_lists.h"

namespace CoreObjects {

REGISTER_RECORDS(Card, CardDeck, CardEntity, CardEvolution);

// A date that can't be parsed is replaced by now, which makes the card available. The release
// second itself counts as released.
bool Card::IsReleased(std::int64_t now) const { return Dates::ParseUtc(OpenDate()).value_or(now) <= now; }

CardEvolution* Card::EvolutionFrom(int level, CoreObjectManager& store) const
{
    const auto* const first = store.getCoreObject<CardEvolution>(MinEvolutionID().First());
    if (!first || level < first->Level())
        return nullptr;
    // Steps are found by offset: if the first has serial 500 and level 1, level 4 is at serial
    // 503.
    const std::int64_t serial = first->SerialNumber() + level - first->Level();
    auto* const step = store.getCoreObject<CardEvolution>(CardEvolution::Category, serial);
    // The row after a card's last step belongs to the next card.
    return step && step->Level() == level ? step : nullptr;
}

std::vector<Card::Material> Card::Materials() const
{
    std::vector<Material> materials;
    // Unused slots are left out, but each number stays with the item of its own slot.
    for (int i = 1; i <= 4; ++i) {
        if (const CoreIDs item = MaterialID(i); !item.empty())
            materials.push_back({item.First(), MaterialNumber(i)});
    }
    return materials;
}

std::array<Card::TargetHint, 3> Card::TargetHints() const
{
    return {{{TwoPairsShowType(1), Show1Cond(1), Show1Cond(2), Show1Cond(3), TwoPairsDistance(1)},
             {TwoPairsShowType(2), Show2Cond(1), Show2Cond(2), Show2Cond(3), TwoPairsDistance(2)},
             {TwoPairsShowType(3), Show3Cond(1), Show3Cond(2), Show3Cond(3), TwoPairsDistance(3)}}};
}

std::vector<CoreID> Card::References() const
{
    using enum KSGlobalEnum::CARD_TYPE;
    const bool isSpell = Type() == RACE_SKILL || Type() == COMMON_SKILL;
    std::vector<CoreID> references{{isSpell ? "Skill" : "Unit", CallID()}};
    for (const TargetHint& hint : TargetHints()) {
        // Other kinds search for nothing, so their conditions must not be taken for serials.
        if (hint.Kind != 1)
            continue;
        references.push_back({"Buff", NumberLists::Serial(hint.Buff)});
        if (!hint.Excluded.empty())
            references.push_back({"SkillScopeExcluded", NumberLists::Serial(hint.Excluded)});
    }
    return references;
}

} // namespace CoreObjects
