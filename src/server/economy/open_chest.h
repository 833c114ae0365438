// Rolls a chest's loot, by the same odds that the screens show. Every reward that the tables name as a ChestConfig goes
// through here: chests, missions, supplies, achievements, packs of the shop.
#pragma once

#include "datacenters/chests/chest_config.h"
#include "server/economy/goods.h"

#include <array>

class ServerRandom;

// Rolls the contents, adds `extra`, grants both and sends the one reward message. Returns what was granted. It counts
// no progress: report Progress::OpenChest where the player opens a chest. Throws when the tables lack the row.
Goods OpenChest(ServerPlayer& player, std::int64_t chestConfig, const Goods& extra = {});

// Only the roll, for rewards that travel in another message, such as the wheel's.
Goods DrawChest(ServerPlayer& player, std::int64_t chestConfig);

// One chest's odds and pools, ready for any number of rolls.
class ChestLottery
{
public:
    // A chest of arena 0 draws from the player's arena. Throws when the row's strings can't be parsed.
    ChestLottery(const CoreObjects::ChestConfig& chest, int playerArena, std::int64_t now);

    Goods Draw(ServerRandom& random) const;

private:
    using Pool = std::vector<CoreID>;

    void DrawCards(ServerRandom& random, Goods& goods) const;
    void DrawChips(ServerRandom& random, Goods& goods) const;
    void DrawMaterials(ServerRandom& random, Goods& goods) const;

    const CoreObjects::ChestConfig& m_Chest;
    int m_Arena;
    ChestOdds m_Odds;
    KSChestConfigDataCenter::SChestExtends m_Extends;
    std::array<Pool, 4> m_Cards;   // By rarity, from common on.
    std::vector<Pool> m_Materials; // One for each of the odds' materials.
    Pool m_Chips, m_ZodiacItems;
};
