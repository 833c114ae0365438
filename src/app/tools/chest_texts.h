// What a chest holds, in the player's language. Chests go by the serial of their ChestConfig.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace KSGameTools {

// The cards and materials that are certain: in a row, or a line for each.
std::string ContainsAtLeast(std::int64_t chest);
std::string ContainsAtLeastType1(std::int64_t chest);

// The chance of each rarity.
std::string ContainsAtLeastByPercent(std::int64_t chest);

// A text for each kind and rarity of material.
std::vector<std::string> ContainsAtLeastByMaterial(std::int64_t chest);

// Whether it promises chips, of the zodiac or others.
bool IsZodiacChip(std::int64_t chest);

} // namespace KSGameTools
