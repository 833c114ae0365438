/*
 * Flattens a chest's row into the numbers that a screen shows, and finds the row that fits a
 * player. GetChestConfig() gets its numbers from ChestOdds::Of(), while GetChestExtends() reads
 * the JSON of the row's extras; GetChestChipNumRange() joins the two. On the player's side,
 * GetCurrentChest() first asks CheckChestList() for a free slot, then takes a chest type from the
 * cycle and hands it to GetArenaChestConfig(), which turns type and trophies into a row. Nothing
 * is cached or changed here: each call reads the tables again, and moving the player's cycle index
 * is left to the caller.
 */
#include "datacenters/chests/chest_config.h"

#include "base/format.h"
#include "base/log.h"
#include "coreobjects/records/items.h"
#include "datacenters/activities.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "datacenters/json_text.h"

#include <algorithm>

namespace KSChestConfigDataCenter {

using CoreObjects::ChestConfig;
using CoreObjects::ChestCycle;

static CoreID ChestID(std::int64_t serial) { return {std::string(ChestConfig::Category), serial}; }

// Looks up by the serial alone, so the category of the id plays no part. The operation is the name
// that the log shows for the caller.
static const ChestConfig* FindChest(const CoreID& id, std::string_view operation)
{
    const ChestConfig* const chest = ChestConfig::Resolve(id.ID);
    if (id == CoreID::Empty)
        Log::Error(Format("[KSChestConfigDataCenter::{0}] core id is empty", operation));
    else if (!chest)
        Log::Error(Format("[KSChestConfigDataCenter::{0}] chest config not found, id:{1}", operation, id.CombinedID()));
    return id == CoreID::Empty ? nullptr : chest;
}

// The chance of the first outcome with any cards: tables list only the min and max count.
static float PercentOf(const Odds& odds)
{
    // The first count is the smallest one, so if it is above 0, each outcome has cards.
    if (odds.First() > 0)
        return 100;
    for (const Odds::Outcome& outcome : odds.Outcomes) {
        // For {"0": 80, "1": 20} the first outcome is skipped and the second gives 20 / 100 * 100
        // = 20 percent. Total() is at least 1, so the division holds for any weights that add up
        // to 0.
        if (outcome.Count > 0 && outcome.Weight > 0)
            return static_cast<float>(outcome.Weight) / static_cast<float>(odds.Total()) * 100;
    }
    return 0;
}

SChestConfig GetChestConfig(const CoreID& id)
{
    const ChestConfig* const chest = FindChest(id, "GetChestConfig");
    if (!chest)
        return {};
    const ChestOdds odds = ChestOdds::Of(*chest);
    // A Range has Max equal to Min for a single number, so the text itself must tell whether the
    // row gave two.
    const auto isPair = [](const std::string& amount) { return std::ranges::count(amount, ',') == 1; };
    // Common cards get what the other rarities leave, so their minimum subtracts the last counts
    // and their maximum the first ones. With 50 cards and only rare odds of {"5": 80, "6": 20},
    // Normal is 50 - 6 = 44 and Normal_NumMax is 50 - 5 = 45. CountAt(1) is the second count, or
    // the only one if the odds have a single outcome.
    return {
        .ResourceMin = odds.Gold.Min,
        .ResourceMax = isPair(chest->Resource()) ? odds.Gold.Max : 0,
        .Total = odds.Total,
        .Normal = odds.Total - odds.Rare.Last() - odds.Epic.Last() - odds.Legendary.Last(),
        .Rare = odds.Rare.First(),
        .Epic = odds.Epic.First(),
        .Legendary = odds.Legendary.First(),
        .Material = odds.MaterialKinds.First(),
        .NormalProb = odds.HasCommon ? 100.0f : 0.0f,
        .RareProb = PercentOf(odds.Rare),
        .EpicProb = PercentOf(odds.Epic),
        .LegendaryProb = PercentOf(odds.Legendary),
        .ChipNumMin = odds.ChipChance == ChestOdds::Certain ? odds.Chips.First() : 0,
        .ChipNumMax = odds.Chips.Last(),
        .Normal_NumMax = odds.IsValid ? odds.Total - odds.Rare.First() - odds.Epic.First() - odds.Legendary.First() : 0,
        .Rare_NumMax = odds.Rare.CountAt(1),
        .Epic_NumMax = odds.Epic.CountAt(1),
        .Legendary_NumMax = odds.Legendary.CountAt(1),
        .Material_NumMax = odds.MaterialKinds.CountAt(1),
        .StoneProb = static_cast<float>(odds.StoneChance),
        .StoneMin = odds.Stones.Min,
        .StoneMax = isPair(chest->StoneNum()) ? odds.Stones.Max : 0,
    };
}

SChestConfig GetChestConfig(std::int64_t serial) { return GetChestConfig(ChestID(serial)); }

// {"CID": "Card:1001", "N": 5}
static std::optional<SChestExtendsContent> ParseNamedContent(const JsonText& entry)
{
    // Both fields are required; an entry with one of them counts as absent.
    if (!entry["CID"].Exists() || !entry["N"].Exists())
        return std::nullopt;
    return SChestExtendsContent{CoreID::FromCombined(entry["CID"].Text()), entry["N"].Int()};
}

std::optional<SChestExtends> GetChestExtends(std::int64_t serial, std::int64_t now)
{
    const ChestConfig* const chest = FindChest(ChestID(serial), "_GetChestExtends");
    if (!chest || chest->Extends().empty())
        return std::nullopt;
    const JsonText entries(chest->Extends());
    if (!entries.IsObject()) {
        Log::Error(Format("[KSChestConfigDataCenter::_GetChestExtends] failed to parse extends, id:{0}, extends:{1}",
                          chest->ID().CombinedID(), chest->Extends()));
        return std::nullopt;
    }

    SChestExtends extends;
    extends.MustContent = ParseNamedContent(entries["Must"]);
    extends.MultipleContent = ParseNamedContent(entries["Multiple"]);
    extends.ChipContent = ParseNamedContent(entries["Chip"]);
    // These keys each have their own shape, so they are told apart by name, and unknown keys are
    // skipped. Both zodiac keys fill the same field: if a row has both, the one visited later
    // wins.
    for (const auto& [key, value] : entries.Members()) {
        if (key == "Forced")
            extends.ForcedContent = {{"Card", value.Int()}, 0};
        else if (key == "Race")
            extends.RaceContent = {CoreID::Empty, value.Int()};
        else if (key == "ZodiacActivity" && value["N"].Exists())
            extends.ZodiacContent = {KSZodiacActivityDataCenter::GetZodiac(now), value["N"].Int()};
        else if (key == "ZodiacRandom" && value["N"].Exists())
            extends.ZodiacContent = {CoreID::Empty, value["N"].Int()};
        else if (key == "AP") {
            // Anything but two values leaves the range at 0 to 0. The flag for the limit is a
            // separate key beside "AP", not part of its value.
            const bool isPair = value.Size() == 2;
            extends.APContent = {isPair ? value[0].Int() : 0, isPair ? value[1].Int() : 0,
                                 entries["AP_OVER_LIMIT"].AsBool().value_or(false)};
        }
    }
    return extends;
}

// A serial below 1 is turned away before the lookup, so it isn't logged as an unknown chest.
std::optional<ChestOdds::Range> GetChestChipNumRange(std::int64_t serial)
{
    // Only the numbers are read, which don't depend on the time.
    const auto extends = serial < 1 ? std::nullopt : GetChestExtends(serial, 0);
    if (!extends)
        return std::nullopt;
    // A guaranteed item that isn't a chip rules the chest out, even if it has a "Chip" or zodiac
    // entry as well.
    if (extends->MustContent) {
        const auto* const item = ResolveID<CoreObjects::Item>(extends->MustContent->ID);
        if (!item || !item->IsChip())
            return std::nullopt;
    }
    // The first entry present decides, in this order. Its number raises both ends of the chest's
    // own range: with guaranteed chips of 10 to 20 and an entry of 15, the result is 15 to 20.
    for (const auto& content : {extends->MustContent, extends->ChipContent, extends->ZodiacContent}) {
        if (content) {
            const SChestConfig chest = GetChestConfig(serial);
            return ChestOdds::Range{std::max(chest.ChipNumMin, content->Num), std::max(chest.ChipNumMax, content->Num)};
        }
    }
    return std::nullopt;
}

std::map<int, std::map<int, ChestOdds::Range>> GetNewMaterialInfo(const CoreID& id)
{
    std::map<int, std::map<int, ChestOdds::Range>> materials;
    if (const ChestConfig* const chest = FindChest(id, "_GetNewMaterialInfo")) {
        // Kinds that share type and rarity fall into one entry. Their amounts are equal, as they
        // come from the same key of the row, so only the number of kinds is lost.
        for (const ChestOdds::Material& material : ChestOdds::Of(*chest).Materials)
            materials[material.Type][material.Rarity] = material.Amount;
    }
    return materials;
}

ChestConfig* GetArenaChestConfig(const CoreObjects::Account& account, int type)
{
    const int arena = KSArenaConfigDataCenter::GetArena(account.Trophy());
    return FindRow<ChestConfig>(
        [=](const ChestConfig& chest) { return chest.Type() == type && chest.Arena() == arena; });
}

int GetUnlockSecs(const CoreObjects::Account& account, int type)
{
    const ChestConfig* const chest = GetArenaChestConfig(account, type);
    return chest ? chest->UnlockSecs() : -1;
}

bool CheckChestList(const CoreObjects::Account& account)
{
    const CoreIDs slots = account.ChestList();
    // A slot counts as free if the list is still shorter than the maximum, or if it holds the id
    // with serial 0, which marks an emptied place.
    return static_cast<int>(slots.size()) < KSGameConfigDataCenter::DefaultConfig().MaxChestCount() ||
           std::ranges::count(slots, CoreID{"ChestEntity", 0}) > 0;
}

ChestConfig* GetCurrentChest(const CoreObjects::Account& account)
{
    if (!CheckChestList(account))
        return nullptr;
    // Index 0 stands for a player without a place in the cycle; the predicate that accepts any row
    // then supplies the starting step.
    const ChestCycle* const step = account.ChestIndex() == 0 ? FindRow<ChestCycle>([](auto&) { return true; })
                                                             : ChestCycle::Resolve(account.ChestIndex());
    if (!step) {
        Log::Error(Format("chest cycle not found, id:{0}", account.ChestIndex()));
        return nullptr;
    }
    const JsonText limit =
        JsonText(KSGameConfigDataCenter::DefaultConfig().ChestTrophyLimit())[std::to_string(step->Type())];
    // With {"3": [1000, 1]}, a step of type 3 becomes type 1 for a player below 1000 trophies. A
    // type without an entry of two values keeps its own chest.
    const bool isReplaced = limit.Size() >= 2 && account.Trophy() < limit[0].Int();
    return GetArenaChestConfig(account, isReplaced ? limit[1].Int() : step->Type());
}

} // namespace KSChestConfigDataCenter
