#include "engine/services/sealing.h"

#include <memory>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <stdexcept>

namespace {

// A sealed message begins with its nonce and ends with its tag.
constexpr std::size_t KeySize = 32, NonceSize = 12, TagSize = 16;

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

std::string Random(std::size_t size)
{
    std::string bytes(size, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(size)) != 1)
        throw std::runtime_error("no random bytes");
    return bytes;
}

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

} // namespace

namespace Sealing {

std::string NewKey() { return Random(KeySize); }

std::string Seal(std::string_view key, std::string_view text)
{
    std::string sealed = Random(NonceSize);
    const std::size_t start = sealed.size();
    sealed.resize(start + text.size() + TagSize);
    auto* const out = reinterpret_cast<unsigned char*>(sealed.data());

    const Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int size = 0;
    if (key.size() != KeySize || EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), out) != 1 ||
        EVP_EncryptUpdate(context.get(), out + start, &size, Bytes(text), static_cast<int>(text.size())) != 1 ||
        EVP_EncryptFinal_ex(context.get(), out + start + size, &size) != 1 ||
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, TagSize, out + start + text.size()) != 1)
        throw std::runtime_error("the encryption failed");
    return sealed;
}

std::optional<std::string> Unseal(std::string_view key, std::string_view sealed)
{
    if (key.size() != KeySize || sealed.size() < NonceSize + TagSize)
        return std::nullopt;
    const std::string_view text = sealed.substr(NonceSize, sealed.size() - NonceSize - TagSize);
    std::string tag(sealed.substr(sealed.size() - TagSize));
    std::string opened(text.size(), '\0');
    auto* const out = reinterpret_cast<unsigned char*>(opened.data());

    const Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int size = 0;
    if (EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(sealed)) != 1 ||
        EVP_DecryptUpdate(context.get(), out, &size, Bytes(text), static_cast<int>(text.size())) != 1 ||
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, TagSize, tag.data()) != 1 ||
        EVP_DecryptFinal_ex(context.get(), out + size, &size) != 1)
        return std::nullopt;
    return opened;
}

} // namespace Sealing
