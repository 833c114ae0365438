// The stats that a card shows, each computed for a level by one formula from the tables.
#pragma once

#include "coreobjects/records/cards.h"

#include <string>
#include <variant>

struct CardStat
{
    // A field reference is "Unit:201010:HitSpeed", with an optional factor as a fourth part.
    enum class Formula
    {
        FixedValue = 0,        // the parameter itself
        FieldNumber = 1,       // the field reference in the parameter
        StringID = 2,          // the string with the id linkId
        LevelInterpreted = 3,  // the level that the card linkId has at this one's, plus the parameter
        UnitHP = 4,            // the HP of the Unit linkId
        EffectDamage = 5,      // the damage of the Effect linkId
        EffectDamageAvg = 6,   // the same, divided by the field reference
        EffectTowerDamage = 7, // the same against a core
        CustomInterpreted = 8, // two references with a comma between them: the value at level 1, its growth per level
        LeveledCustomInterpreted = 9, // two references: the values at level 1 and at max level
        CapEffectDamage = 10          // as EffectDamage
    };
    enum class Present
    {
        Detail = 0,
        Brief = 1,
        All = 2
    };
    // What linkId means for formulas with field references.
    enum class NumberFormat
    {
        Raw = 0,
        Multiplier = 1 // The reference's factor applies.
    };

    // Empty for an unknown formula. Missing table values count as 0.
    using Value = std::variant<std::monostate, std::string, int, float, double>;

    bool HasPresent(Present type) const;

    // `rarity` is that of the card, a KSGlobalEnum::CARD_RARITY.
    Value GetValue(int rarity, int level) const;
    // The same, but the time between two actions becomes a speed: an int that is higher for faster units.
    Value GetShownValue(int rarity, int level) const;
    bool IsHitSpeed() const;
    // The value as text; with `useDescription` inside its label.
    std::string GetContent(int rarity, int level, bool useDescription) const;
    // The label with the value, and by how much the next level changes it: 0 at max level.
    std::string GetNextDifferenceValue(int rarity, int level, float& nextDifference) const;

    // The label without the words before its placeholder: as a pattern, and with the value in it.
    std::string Attribute2Format(const Value& value) const;
    std::string Attribute2Str(const Value& value) const;

    std::string icon;      // the name of a sprite
    int descriptionId = 0; // a text with {0} for the value
    Formula valueType = Formula::FixedValue;
    std::string parameter;
    int linkId = 0;
    Present present = Present::Detail;
};

// The standard combat stats, derived from the card's Unit and its attack, or from a spell's Skill.
std::vector<CardStat> StandardStats(const CoreObjects::Card& card);

// The level caps of a rarity. They are GameConfig's defaults, whichever config is active. A null card gives 0.
namespace CardLevels {

int GetDefaultCardMaxLV(int rarity);
int GetCompetitionRulesLV(int rarity);
int GetCompetitionRulesMaxLV(int rarity);

inline int GetDefaultCardMaxLV(const CoreObjects::Card* card) { return card ? GetDefaultCardMaxLV(card->Rarity()) : 0; }
inline int GetCompetitionRulesCardLV(const CoreObjects::Card* card)
{
    return card ? GetCompetitionRulesLV(card->Rarity()) : 0;
}
inline int GetCompetitionRulesMaxCardLV(const CoreObjects::Card* card)
{
    return card ? GetCompetitionRulesMaxLV(card->Rarity()) : 0;
}

} // namespace CardLevels
