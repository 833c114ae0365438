// Authenticated encryption of small files: AES-256-GCM.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Sealing {

std::string NewKey();

std::string Seal(std::string_view key, std::string_view text);

// Nullopt if the bytes were tampered with or sealed with another key.
std::optional<std::string> Unseal(std::string_view key, std::string_view sealed);

} // namespace Sealing
