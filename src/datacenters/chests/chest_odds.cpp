/*
 * Parses the strings of a chest's row into weighted counts and ranges. ChestOdds::Of() reads the
 * plain numbers first, then the guaranteed materials through AddMaterials(), and last the weighted
 * fields through Odds::Parse(), where the first failure ends the parsing. A caller that draws
 * needs a roll in [0, Total()) for Pick(); one that only shows the odds uses First(), Last() and
 * CountAt().
 */
#include "datacenters/chests/chest_odds.h"

#include "base/format.h"
#include "base/log.h"
#include "base/numbers.h"
#include "coreobjects/number_lists.h"
#include "datacenters/json_text.h"

#include <algorithm>

// An empty text is valid and has no outcomes, while a text that can't be read gives nullopt.
// Callers rely on the difference to log only the second.
std::optional<Odds> Odds::Parse(std::string_view text)
{
    if (text.empty())
        return Odds{};
    if (const auto count = Numbers::ParseInt32(text))
        return Odds{{{*count, 1}}};

    Odds odds;
    for (const auto& [key, value] : JsonText(text).Members()) {
        const auto count = Numbers::ParseInt32(key);
        // The fallback of -1 sends a weight that isn't a number into the same rejection as a
        // negative one.
        const int weight = value.Int(-1);
        if (!count || weight < 0)
            return std::nullopt;
        odds.Outcomes.push_back({*count, weight});
    }
    return odds.Outcomes.empty() ? std::nullopt : std::optional(odds);
}

int Odds::CountAt(std::size_t place) const
{
    // Last() passes the size itself and relies on the cap. The test for no outcomes must come
    // first, since size() - 1 would wrap around.
    return Outcomes.empty() ? 0 : Outcomes[std::min(place, Outcomes.size() - 1)].Count;
}

int Odds::Total() const
{
    int total = 0;
    for (const Outcome& outcome : Outcomes)
        total += outcome.Weight;
    return std::max(total, 1);
}

// Subtracts weights until the roll drops below 0. With {"0": 80, "1": 20}, a roll of 79 gives 0,
// and a roll of 80 passes the first outcome and gives 1. An outcome of weight 0 can't stop the
// loop.
int Odds::Pick(int roll) const
{
    for (const Outcome& outcome : Outcomes) {
        roll -= outcome.Weight;
        if (roll < 0)
            return outcome.Count;
    }
    // Reached when the weights are all 0 or there are no outcomes, because Total() still reports 1
    // and allows a roll of 0.
    return First();
}

namespace {

// "100" or "100,200".
ChestOdds::Range ParseAmount(std::string_view text)
{
    const std::vector<int> ends = NumberLists::Values(text);
    const int minimum = NumberLists::ValueAt(ends, 0);
    return {minimum, ends.size() == 2 ? std::max(minimum, ends[1]) : minimum};
}

// The first key of the kinds is the number of materials; its weight is ignored. Kinds {"2": 100},
// rarities [1, 3] and amounts {"1": [5, 10], "3": [1, 2]} add 5 to 10 of rarity 1 and 1 to 2 of
// rarity 3.
void AddMaterials(ChestOdds& odds, int type, std::string_view kindsText, std::string_view raritiesText,
                  std::string_view amountsText)
{
    const auto kinds = JsonText(kindsText).Members();
    const int count = kinds.empty() ? 0 : Numbers::ParseInt32(kinds.front().first).value_or(0);
    const JsonText rarities(raritiesText);
    const JsonText amounts(amountsText);
    // Too short a list of rarities adds nothing at all, rather than some of the kinds.
    if (!amounts.IsObject() || static_cast<int>(rarities.Size()) < count)
        return;
    for (int kind = 0; kind < count; ++kind) {
        const int rarity = rarities[kind].Int();
        const JsonText amount = amounts[std::to_string(rarity)];
        odds.Materials.push_back({type, rarity, {amount[0].Int(), std::max(amount[0].Int(), amount[1].Int())}});
    }
}

} // namespace

ChestOdds ChestOdds::Of(const CoreObjects::ChestConfig& chest)
{
    ChestOdds odds;
    odds.Gold = ParseAmount(chest.Resource());
    odds.Stones = ParseAmount(chest.StoneNum());
    odds.StoneChance = chest.StoneProb();
    odds.Total = chest.Total();
    odds.HasCommon = chest.Normal();
    odds.ChipChance = chest.ChipProb();
    AddMaterials(odds, 2, chest.AlienKindProb(), chest.AlienRarityProb(), chest.AlienNum());
    AddMaterials(odds, 3, chest.WeaponKindProb(), chest.WeaponRarityProb(), chest.WeaponNum());

    const auto parse = [&chest](Odds& into, const std::string& text, const char* field, const char* label) {
        const std::optional<Odds> parsed = Odds::Parse(text);
        if (parsed)
            into = *parsed;
        else
            Log::Error(Format("[KSChestConfigDataCenter::GetChestConfig] failed to parse {0}, id:{1}, {2}:{3}", field,
                              chest.ID().CombinedID(), label, text));
        return parsed.has_value();
    };
    // The chain stops at the first failure, so one call logs one parse error at most. The chip
    // number is parsed only if the chance is above 0; a row without chips may hold any text there.
    odds.IsValid = parse(odds.Rare, chest.Rare(), "rare", "rare") && parse(odds.Epic, chest.Epic(), "epic", "epic") &&
                   parse(odds.Legendary, chest.Legendary(), "legendary", "legendary") &&
                   (odds.ChipChance <= 0 || parse(odds.Chips, chest.ChipNum(), "chip number", "chip")) &&
                   parse(odds.MaterialKinds, chest.MaterialKindProb(), "material kin prob", "material");
    return odds;
}
