// Chests as the screens show them, and the chest that a player wins next. An unknown chest is logged.
#pragma once

#include "coreobjects/records/player/account.h"
#include "datacenters/chests/chest_odds.h"

#include <map>
#include <optional>
#include <vector>

namespace KSChestConfigDataCenter {

// A summary of a chest's odds. Chances are in percent, except StoneProb.
struct SChestConfig
{
    int ResourceMin = 0;
    int ResourceMax = 0; // 0: the row gives one number

    // Cards: the total, and the minimum of each rarity.
    int Total = 0;
    int Normal = 0;
    int Rare = 0;
    int Epic = 0;
    int Legendary = 0;
    int Material = 0; // minimum number of kinds

    float NormalProb = 0;
    float RareProb = 0;
    float EpicProb = 0;
    float LegendaryProb = 0;

    int ChipNumMin = 0; // 0 unless chips are guaranteed
    int ChipNumMax = 0;

    int Normal_NumMax = 0;
    int Rare_NumMax = 0;
    int Epic_NumMax = 0;
    int Legendary_NumMax = 0;
    int Material_NumMax = 0;

    float StoneProb = 0; // in ten-thousandths
    int StoneMin = 0;
    int StoneMax = 0; // 0: the row gives one number
};

// All zero for an unknown chest.
SChestConfig GetChestConfig(const CoreID& id);
SChestConfig GetChestConfig(std::int64_t serial);

struct SChestExtendsContent
{
    CoreID ID;
    int Num = 0;

    bool operator==(const SChestExtendsContent&) const = default;
};

struct SChestExtendsContent_AP
{
    int Min = 0;
    int Max = 0;
    bool IsOverLimit = false; // they may exceed the player's maximum
};

// What a chest guarantees beyond its odds.
struct SChestExtends
{
    std::optional<SChestExtendsContent> MustContent;
    std::optional<SChestExtendsContent> MultipleContent;
    std::optional<SChestExtendsContent> ForcedContent; // a card, without a number
    std::optional<SChestExtendsContent> RaceContent;   // Num is the race
    std::optional<SChestExtendsContent> ChipContent;
    std::optional<SChestExtendsContent> ZodiacContent; // the running activity's item, or the empty id for any
    std::optional<SChestExtendsContent_AP> APContent;
};

// Nullopt for a chest without extras.
std::optional<SChestExtends> GetChestExtends(std::int64_t serial, std::int64_t now);

// The chip count of a chest that guarantees chips; nullopt for the others.
std::optional<ChestOdds::Range> GetChestChipNumRange(std::int64_t serial);

// The guaranteed materials by item type (2 alien, 3 weapon), then by rarity.
std::map<int, std::map<int, ChestOdds::Range>> GetNewMaterialInfo(const CoreID& id);

// The chest of a type in the player's arena, or null, and its unlock time, or -1.
CoreObjects::ChestConfig* GetArenaChestConfig(const CoreObjects::Account& account, int type);
int GetUnlockSecs(const CoreObjects::Account& account, int type);

// Whether the player has a free slot.
bool CheckChestList(const CoreObjects::Account& account);

// The chest for the next victory; null while all slots are full.
CoreObjects::ChestConfig* GetCurrentChest(const CoreObjects::Account& account);

} // namespace KSChestConfigDataCenter
