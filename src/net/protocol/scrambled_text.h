// Obfuscated texts, such as an account's transfer code. This isn't encryption: the key is in the binary.
#pragma once

#include "base/strings.h"
#include "net/protocol/codec.h"

#include <string>
#include <string_view>

namespace WLClient {

// The key, the same on client and server.
constexpr std::string_view cipherBook = "q7Wd";

// On the wire a list of bytes, one for each character: of those above 255 only the low byte arrives.
struct ScrambledText
{
    std::string Text;

    static ScrambledText Unpack(MessageReader& reader)
    {
        std::u32string characters;
        for (const std::uint8_t byte : reader.Read<std::vector<std::uint8_t>>())
            characters.push_back(static_cast<char32_t>(byte ^ Key(characters.size())));
        return {Strings::FromCodePoints(characters)};
    }

    void Pack(MessageWriter& writer) const
    {
        std::vector<std::uint8_t> bytes;
        for (const char32_t character : Strings::ToCodePoints(Text))
            bytes.push_back(static_cast<std::uint8_t>(character ^ Key(bytes.size())));
        writer.Write(bytes);
    }

private:
    static std::uint8_t Key(std::size_t position)
    {
        return static_cast<std::uint8_t>(cipherBook[position % cipherBook.size()]);
    }
};

} // namespace WLClient
