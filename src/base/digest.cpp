#include "base/digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <stdexcept>

namespace {

const unsigned char* Raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }

unsigned char* Raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

std::string Compute(const EVP_MD* kind, std::string_view bytes)
{
    std::string digest(EVP_MD_get_size(kind), '\0');
    if (!EVP_Digest(bytes.data(), bytes.size(), Raw(digest), nullptr, kind, nullptr))
        throw std::runtime_error("the cryptography library offers no such digest");
    return digest;
}

} // namespace

namespace Digest {

std::string Md5(std::string_view bytes) { return Compute(EVP_md5(), bytes); }

std::string Sha256(std::string_view bytes) { return Compute(EVP_sha256(), bytes); }

std::string HmacSha256(std::string_view key, std::string_view bytes)
{
    const char* const keyData = key.empty() ? "" : key.data(); // the library refuses a null pointer
    std::string digest(EVP_MD_get_size(EVP_sha256()), '\0');
    if (!HMAC(EVP_sha256(), keyData, static_cast<int>(key.size()), Raw(bytes), bytes.size(), Raw(digest), nullptr))
        throw std::runtime_error("the cryptography library offers no such digest");
    return digest;
}

std::string Hex(std::string_view bytes)
{
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const char byte : bytes) {
        text += "0123456789abcdef"[static_cast<unsigned char>(byte) >> 4];
        text += "0123456789abcdef"[byte & 0xF];
    }
    return text;
}

std::string Base64(std::string_view bytes)
{
    // The library adds a null terminator.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(EVP_EncodeBlock(Raw(text), Raw(bytes), static_cast<int>(bytes.size())));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text)
{
    // The library reads a "=" anywhere as a zero and skips white space, which then shows in the size.
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    if (text.size() % 4 != 0 || text.find('=') < text.size() - padding)
        return std::nullopt;
    std::string bytes(text.size() / 4 * 3, '\0');
    if (EVP_DecodeBlock(Raw(bytes), Raw(text), static_cast<int>(text.size())) != static_cast<int>(bytes.size()))
        return std::nullopt;
    bytes.resize(bytes.size() - padding);
    return bytes;
}

} // namespace Digest
