// A chest's row with its strings parsed. The server draws from these odds and the screens show a summary of them, so
// the two can't differ.
#pragma once

#include "coreobjects/records/chests.h"

#include <optional>
#include <string_view>
#include <vector>

// A weighted choice of counts: "2", or {"0": 80, "1": 20}.
struct Odds
{
    struct Outcome
    {
        int Count = 0;
        int Weight = 0;
    };
    std::vector<Outcome> Outcomes; // in the order of the text; none for an empty text

    // Nullopt if the text matches neither format.
    static std::optional<Odds> Parse(std::string_view text);

    // The count of the outcome at an index; the last outcome's if out of range, 0 if there are none.
    int CountAt(std::size_t place) const;
    int First() const { return CountAt(0); }
    int Last() const { return CountAt(Outcomes.size()); }

    // The sum of the weights, at least 1, and the count for a roll in [0, sum).
    int Total() const;
    int Pick(int roll) const;
};

struct ChestOdds
{
    static constexpr int Certain = 10000; // chances are in ten-thousandths

    // Inclusive.
    struct Range
    {
        int Min = 0;
        int Max = 0;

        bool operator==(const Range&) const = default;
    };

    // One kind of material.
    struct Material
    {
        int Type = 0; // the Item's type: 2 for aliens, 3 for weapons
        int Rarity = 0;
        Range Amount;

        bool operator==(const Material&) const = default;
    };

    Range Gold;
    Range Stones;
    int StoneChance = 0;

    int Total = 0; // cards; those not claimed by the odds below are common
    bool HasCommon = false;
    Odds Rare;
    Odds Epic;
    Odds Legendary;

    Odds Chips;
    int ChipChance = 0;

    Odds MaterialKinds;              // how many kinds of any material
    std::vector<Material> Materials; // guaranteed materials, alien ones first

    bool IsValid = true; // false after a parse error, which is logged; the odds after it are empty

    static ChestOdds Of(const CoreObjects::ChestConfig& chest);
};
