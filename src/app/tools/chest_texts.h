// Localized descriptions of a chest's contents. Chests are identified by the serial of their ChestConfig.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace KSGameTools {

// The guaranteed cards and materials: in a row, or a line for each.
std::string ContainsAtLeast(std::int64_t chest);
std::string ContainsAtLeastType1(std::int64_t chest);

// The chance of each rarity.
std::string ContainsAtLeastByPercent(std::int64_t chest);

// A text for each kind and rarity of material.
std::vector<std::string> ContainsAtLeastByMaterial(std::int64_t chest);

// Whether it guarantees chips, of the zodiac or others.
bool IsZodiacChip(std::int64_t chest);

} // namespace KSGameTools
