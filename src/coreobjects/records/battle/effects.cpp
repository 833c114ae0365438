/*
 * Registers Effect and lists the rows that its text columns refer to. The effect type decides
 * which columns hold serials and of which category; types without such columns give an empty list.
 */
#include "coreobjects/records/battle/effects.h"

#include "coreobjects/number_lists.h"

#include <initializer_list>

namespace CoreObjects {

REGISTER_RECORDS(Effect);

std::vector<CoreID> Effect::References() const
{
    // Skips empty columns: with {1, 3, 5} and only 1 and 3 filled, it returns two references.
    const auto named = [&](const char* category, std::initializer_list<int> columns) {
        std::vector<CoreID> references;
        for (const int column : columns) {
            const std::string text = EffectCond(column);
            if (!text.empty())
                references.push_back({category, NumberLists::Serial(text)});
        }
        return references;
    };

    using enum EFFECT_TYPE;
    switch (static_cast<EFFECT_TYPE>(EffectType())) {
    // The even columns hold chances, which must not be taken for serials.
    case BUFF:
    case RECYCLE_BUFF:
        return named("Buff", {1, 3, 5});
    case SUMMON:
    case FUSION_CORE_SUMMON:
        return named("Unit", {1});
    case TRIGGER_SKILL:
        return named("Skill", {1, 3, 5});
    case RIDE:
    case LINK_AI:
        return named("Skill", {1, 2, 3, 4, 5, 6});
    case CREATE_SKILL:
    case REMOVE_SKILL:
        return named("Skill", {1, 2, 3, 4, 5, 6, 7});
    default:
        return {};
    }
}

} // namespace CoreObjects
