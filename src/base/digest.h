// Hashes, HMAC, hex and Base64.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Digest {

// Raw bytes; Hex() converts them to lower-case hex.
std::string Md5(std::string_view bytes);
std::string Sha256(std::string_view bytes);
std::string HmacSha256(std::string_view key, std::string_view bytes);

std::string Hex(std::string_view bytes);
std::string Base64(std::string_view bytes);

// Nullopt when the text isn't Base64.
std::optional<std::string> FromBase64(std::string_view text);

} // namespace Digest
