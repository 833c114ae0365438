/*
 * Collects a card's combat numbers from two sources: the rows of its info list, evaluated for its
 * rarity and the given level, and the unit record behind the card. Values without a matching row
 * or unit stay 0. StatValueText turns a single row's value into text and groups the digits if it
 * is an integer.
 */
#include "app/tools/card_values.h"

#include "app/content/content_collection.h"
#include "app/tools/number_text.h"
#include "base/format.h"

namespace KSGameTools {

CardValues GetHPMax(const CoreObjects::Card& card, int level)
{
    using enum CardStat::Formula;
    const CardStat::Formula damage = card.Type() == KSGlobalEnum::CARD_TYPE::BUILDING ? CapEffectDamage : EffectDamage;
    CardValues values;
    for (const CardStat& row : WLAssets::GetCard(card.SerialNumber()).infoList()) {
        int* const value = row.valueType == UnitHP   ? &values.HP
                           : row.valueType == damage ? &values.Damage
                           : row.IsHitSpeed()        ? &values.HitSpeed
                                                     : nullptr;
        // Rows without the Detail flag are skipped even if their type matches. If several rows
        // match, the last one wins. The shown value has to hold an int, or std::get throws.
        if (value && row.HasPresent(CardStat::Present::Detail))
            *value = std::get<int>(row.GetShownValue(card.Rarity(), level));
    }
    if (const auto* const unit = CoreObjects::Unit::Resolve(card.CallID())) {
        values.Defence = unit->Defence();
        values.Critical = unit->Critical();
    }
    return values;
}

std::string StatValueText(const CardStat& stat, const CardStat::Value& value)
{
    const int* const number = std::get_if<int>(&value);
    return number ? Format(stat.Attribute2Format(value), NumberText(*number)) : stat.Attribute2Str(value);
}

} // namespace KSGameTools
