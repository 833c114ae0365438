// The texts of the game in the player's language.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class WLLocalization
{
public:
    static constexpr std::string_view LANG_JP = "ja_jp";
    static constexpr std::string_view LANG_KR = "ko_kr";

    // The text of a String record: English where the language has none, empty when there is no such record.
    static std::string Get(std::int64_t id);

    // The fallback is used when the text is missing or not written yet.
    static std::string Get(std::int64_t id, std::string_view fallback);

    // A text with names that players have chosen. One in a right-to-left script doesn't turn the sentence around it.
    static std::string WithNames(std::int64_t id, std::vector<std::string> names);

    // Substitutes {PlayerName}, and {PlayerAgentName} as in "Agent Vega".
    static std::string GetFormatedString(std::int64_t id, std::string_view playerName);
    static std::string GetPlayerAgentName(std::string_view playerName);

    // The language, as the columns of the String records are named. Until the player has chosen one it is the device's,
    // if the game supports it. Texts already on screen aren't updated.
    static std::string Locale();
    static void Locale(std::string_view locale);
    // The language of the texts: English where the game isn't translated. Use it to choose a page or a picture.
    static std::string LocaleOfTexts();
    static bool IsRTL(); // The language is written from right to left.

    // Small checks and names; the shipped game doesn't use them.
    static bool IsAscii(std::string_view text);                    // Without control character 127.
    static bool IsAlabic(std::string_view text);                   // Whether any of it is Arabic.
    static std::string LocalizedAssetName(std::string_view asset); // "logo@ja_jp"

    // Puts the language's font first among the fallbacks, for the characters that CJK languages share. Needed after the
    // fonts have changed.
    static void AdjustTMPWithCurrentLocale();
};
