// Frames typed as bytes, in the way the protocol's tables tell them.
#pragma once

#include "net/protocol/catalogue.h"

#include <gtest/gtest.h>
#include <initializer_list>

// Hexadecimal digits, blanks wherever they help, and texts in quotes: Bytes("0500 dd00 'ab'").
inline std::string Bytes(std::string_view text)
{
    std::string bytes;
    std::string digits;
    bool quoted = false;
    for (const char c : text) {
        if (c == '\'')
            quoted = !quoted;
        else if (quoted)
            bytes += c;
        else if (c != ' ')
            digits += c;
        if (digits.size() == 2) {
            bytes += static_cast<char>(std::stoi(digits, nullptr, 16));
            digits.clear();
        }
    }
    return bytes;
}

// The message writes these bytes, and they read back as a message that writes them again: one expectation for both
// directions. The length in front is left out.
template <class Message> void ExpectFrame(const Message& message, std::string_view content)
{
    const std::string expected = Bytes(content);
    ASSERT_EQ(PackFrame(message).substr(2), expected);
    std::string again;
    auto receive = [&](const auto& read) { again = PackFrame(read).substr(2); };
    MessageReader reader(expected);
    const bool known = MessageList<Message>::Dispatch(reader, receive);
    EXPECT_TRUE(known);
    EXPECT_EQ(again, expected);
}
