// The permission to use the device's location.
#pragma once

namespace Program {

bool ShouldAskPermission();
bool CheckPermission();
bool CheckPermissionDenied();

// Asks the player; after a refusal it opens the system's settings, where only the player can change it.
void CheckAndRequestPermission();

} // namespace Program
