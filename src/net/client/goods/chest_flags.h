// What the guide asks to happen when a chest arrives. Chests go by the serial of their ChestConfig; nothing is stored.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace KSGameTools {

// The chest's window is not to be shown. Removing tells whether that was asked for.
void AddSkipChestWindow(std::int64_t chest, bool showAPEffect);
bool RemoveSkipChestWindow(std::int64_t chest);
bool GetShowChestAPEffect(std::int64_t chest);

// The guide flag that is closed once the chest has been opened. A second one replaces the first.
void AddSetKeyChest(std::int64_t chest, std::string key);
std::optional<std::string> TryGetSetKeyChest(std::int64_t chest);
bool RemoveSetKeyChest(std::int64_t chest);

} // namespace KSGameTools
