// Flags that the guide sets for incoming chests, keyed by ChestConfig serial. They aren't persisted.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace KSGameTools {

// Suppresses the chest's window. Removing returns whether the flag was set.
void AddSkipChestWindow(std::int64_t chest, bool showAPEffect);
bool RemoveSkipChestWindow(std::int64_t chest);
bool GetShowChestAPEffect(std::int64_t chest);

// The guide flag that is closed once the chest has been opened. A second one replaces the first.
void AddSetKeyChest(std::int64_t chest, std::string key);
std::optional<std::string> TryGetSetKeyChest(std::int64_t chest);
bool RemoveSetKeyChest(std::int64_t chest);

} // namespace KSGameTools
