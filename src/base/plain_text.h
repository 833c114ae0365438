// Text that isn't markup. Labels read tags such as "<b>" in any text, so a '<' that a player has typed is kept as a
// stand-in, which labels draw as '<' and never take for a tag.
//
// Whatever arrives from the server is plain already, and whatever is sent to it is turned back. Call PlainText() only
// for text that hasn't been there yet, such as a preview of what the player is typing.
#pragma once

#include <string>
#include <string_view>

constexpr char PlainLessThan = '\x7f'; // As long as '<', and valid in JSON.

std::string PlainText(std::string_view typed);
std::string TypedText(std::string_view plain); // The reverse.

// While one lives, texts that this thread decodes are made plain, and those that it encodes are turned back. Only for
// the client's messages: the server keeps texts, and whatever else it stores as one, byte for byte.
class PlainTextScope
{
public:
    PlainTextScope() : m_Outer(s_Active) { s_Active = true; }
    ~PlainTextScope() { s_Active = m_Outer; }
    PlainTextScope(const PlainTextScope&) = delete;
    PlainTextScope& operator=(const PlainTextScope&) = delete;

    static bool IsActive() { return s_Active; }

private:
    static thread_local bool s_Active;
    bool m_Outer;
};
