// For those who write the chest table.
#pragma once

namespace KSChestTools {

// Logs what a chest promises but its arena's pools, or its own odds, can't deliver. The tests of the content run it.
void Check();

} // namespace KSChestTools
