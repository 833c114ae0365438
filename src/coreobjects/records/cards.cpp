#include "coreobjects/records/cards.h"

#include "base/dates.h"
#include "coreobjects/number_lists.h"

namespace CoreObjects {

static const RegisterRecords<Card, CardDeck, CardEntity, CardEvolution> s_Registered;

bool Card::IsReleased(std::int64_t now) const { return Dates::ParseUtc(OpenDate()).value_or(now) <= now; }

CardEvolution* Card::EvolutionFrom(int level, CoreObjectManager& store) const
{
    const auto* const first = store.getCoreObject<CardEvolution>(MinEvolutionID().First());
    if (!first || level < first->Level())
        return nullptr;
    const std::int64_t serial = first->SerialNumber() + level - first->Level();
    auto* const step = store.getCoreObject<CardEvolution>(CardEvolution::Category, serial);
    // Behind a card's last step the next card's begin.
    return step && step->Level() == level ? step : nullptr;
}

std::vector<Card::Material> Card::Materials() const
{
    std::vector<Material> materials;
    const auto add = [&](const CoreIDs& item, int number) {
        if (!item.empty())
            materials.push_back({item.First(), number});
    };
    add(Material1ID(), Material1Number());
    add(Material2ID(), Material2Number());
    add(Material3ID(), Material3Number());
    add(Material4ID(), Material4Number());
    return materials;
}

std::array<Card::TargetHint, 3> Card::TargetHints() const
{
    return {{{TwoPairs1ShowType(), Show1Cond1(), Show1Cond2(), Show1Cond3(), TwoPairs1Distance()},
             {TwoPairs2ShowType(), Show2Cond1(), Show2Cond2(), Show2Cond3(), TwoPairs2Distance()},
             {TwoPairs3ShowType(), Show3Cond1(), Show3Cond2(), Show3Cond3(), TwoPairs3Distance()}}};
}

std::vector<CoreID> Card::References() const
{
    using enum KSGlobalEnum::CARD_TYPE;
    const bool isSpell = Type() == RACE_SKILL || Type() == COMMON_SKILL;
    std::vector<CoreID> references{{isSpell ? "Skill" : "Unit", CallID()}};
    for (const TargetHint& hint : TargetHints()) {
        if (hint.Kind != 1)
            continue;
        references.push_back({"Buff", NumberLists::Serial(hint.Buff)});
        if (!hint.Excluded.empty())
            references.push_back({"SkillScopeExcluded", NumberLists::Serial(hint.Excluded)});
    }
    return references;
}

} // namespace CoreObjects
