// The desktop's key ring, where one runs. It keeps the key that decrypts this player's stored credentials.
#pragma once

#include <optional>
#include <string>

namespace KeyRing {

// Nullopt when no key ring answers, or the player doesn't unlock it; empty when it holds no key yet.
std::optional<std::string> Find();

bool Store(const std::string& key);

} // namespace KeyRing
