// Localized descriptions of a chest's contents. Chests are identified by the serial of their ChestConfig.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace KSGameTools {

// The guaranteed cards, and kinds of any material: in a row, or a line for each.
std::string ContainsAtLeast(std::int64_t chest);
std::string ContainsAtLeastType1(std::int64_t chest);

// The chance of each rarity.
std::string ContainsAtLeastByPercent(std::int64_t chest);

// A text for each guaranteed material.
std::vector<std::string> ContainsAtLeastByMaterial(std::int64_t chest);

// The guaranteed cards in one line, and the materials in the next.
std::string CertainContents(std::int64_t chest);

// Whether it guarantees chips, of the zodiac or others.
bool IsZodiacChip(std::int64_t chest);

} // namespace KSGameTools
