// Validation of the chest table.
#pragma once

namespace KSChestTools {

// Logs guarantees that a chest's arena pools or its own odds can't deliver. The content tests run it.
void Check();

} // namespace KSChestTools
