/*
 * Measures a text's length and bracket nesting before the parser sees it, so a text over either
 * limit is never built into a value. It then fails the way a malformed text does, by exception or
 * discarded value.
 */
#include "base/json.h"

#include <nlohmann/json.hpp>

namespace {

bool ExceedsLimits(std::string_view json)
{
    constexpr std::size_t MaxSize = 16 << 20;
    constexpr int MaxDepth = 100;
    int depth = 0;
    bool isInString = false;
    for (std::size_t i = 0; i < json.size(); ++i) {
        // In a string, a backslash also skips the next byte, so \" doesn't end it.
        if (json[i] == '"')
            isInString = !isInString;
        else if (isInString)
            i += json[i] == '\\';
        else if (json[i] == '[' || json[i] == '{')
            depth += 1;
        else if (json[i] == ']' || json[i] == '}')
            depth -= 1;
        if (depth > MaxDepth)
            return true;
    }
    return json.size() > MaxSize;
}

} // namespace

nlohmann::ordered_json ParseJson(std::string_view text, JsonErrors errors)
{
    const bool throws = errors == JsonErrors::Throw;
    if (!ExceedsLimits(text))
        return nlohmann::ordered_json::parse(text, nullptr, throws);
    if (throws)
        throw std::runtime_error("it is too long, or nests too deeply");
    return nlohmann::ordered_json(nlohmann::ordered_json::value_t::discarded);
}
