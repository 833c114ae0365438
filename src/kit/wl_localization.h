// The texts of the game in the player's language.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class WLLocalization
{
public:
    // The text of a String record: English where the language has none, empty when there is no such record.
    static std::string Get(std::int64_t id);

    // The fallback serves when the text is missing or not written yet.
    static std::string Get(std::int64_t id, std::string_view fallback);

    // The language, as the columns of the String records are named. What stands on the screen already stays.
    static std::string Locale();
    static void Locale(std::string_view locale);
};
