// Frames written out as literal bytes.
#pragma once

#include "net/protocol/catalogue.h"

#include <gtest/gtest.h>
#include <initializer_list>

// Hex digits, optional spaces, and quoted text: Bytes("0500 dd00 'ab'").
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

// Round trip: the message encodes to these bytes, and they decode to a message that encodes to them again. The length
// prefix is omitted.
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
