// The parser for JSON from outside: a server's answer, a client's message, a stored file. Its limits keep a hostile
// text from filling the memory or overflowing the stack.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string_view>

enum class JsonErrors
{
    Discard, // The result is_discarded().
    Throw    // A std::exception.
};

nlohmann::ordered_json ParseJson(std::string_view text, JsonErrors errors = JsonErrors::Discard);
