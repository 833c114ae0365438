/*
 * Looks up texts by id in the player's language and fills names into them. Get reads the record's
 * attribute for the current locale, or else its English text, and the functions that compose texts
 * build on it. The language is kept in the stored settings; the first query without one stores the
 * device's, and each change also reorders the fallback fonts.
 */
#include "kit/localization.h"

#include "base/format.h"
#include "base/log.h"
#include "base/strings.h"
#include "coreobjects/global_string.h"
#include "coreobjects/records/small_tables.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/text/font.h"
#include "kit/saved_keys.h"

#include <SDL_locale.h>
#include <SDL_stdinc.h>

#include <algorithm>
#include <memory>
#include <set>

namespace {

constexpr int AGENT_PREFIX_ID = 1709999;
constexpr std::string_view DefaultLocale = "en_us";

// The first matching row wins, and an empty country matches any. Chinese needs its country to
// choose a script: "zh" with "TW" gives "zh_tw", but "zh" alone matches no row and ends as
// "en_us".
std::string LocaleOfDevice()
{
    static constexpr struct
    {
        std::string_view Language, Country, Locale;
    } spoken[] = {
        {"fr", "", "fr_mf"},   {"de", "", "de_dd"},   {"it", "", "it_it"},   {"ja", "", "ja_jp"},
        {"ko", "", "ko_kr"},   {"pt", "", "pt_pt"},   {"ru", "", "ru_ru"},   {"es", "", "es_bs"},
        {"zh", "CN", "zh_cn"}, {"zh", "SG", "zh_cn"}, {"zh", "TW", "zh_tw"}, {"zh", "HK", "zh_tw"},
        {"zh", "MO", "zh_tw"},
    };
    // SDL returns a list in one allocation, or null; only the first entry, the most preferred, is
    // considered.
    const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> device(SDL_GetPreferredLocales(), SDL_free);
    if (device && device->language)
        for (const auto& [language, country, locale] : spoken)
            if (language == device->language && (country.empty() || (device->country && country == device->country)))
                return std::string(locale);
    return std::string(DefaultLocale);
}

// Before the game's texts are loaded, nothing is missing.
void ReportMissing(std::int64_t id)
{
    static std::set<std::int64_t> reported;
    // The CONFIRM text serves as the sign that the texts are loaded. The insertion comes last, so
    // an id asked for too early isn't marked as reported and can still be logged once later.
    if (id != 0 && CoreObjects::String::Resolve(KSGlobalString::CONFIRM) && reported.insert(id).second)
        Log::Error(Format("There is no text {0}", id));
}

} // namespace

std::string WLLocalization::Get(std::int64_t id)
{
    const CoreObjects::String* record = CoreObjects::String::Resolve(id);
    if (!record) {
        ReportMissing(id);
        return {};
    }
    std::string text = record->getAttribute(Locale()).ToString();
    // A text that isn't translated yet appears in English instead of blank.
    return text.empty() ? record->en_us() : text;
}

std::string WLLocalization::Get(std::int64_t id, std::string_view fallback)
{
    std::string text = Get(id);
    // A text that is just its own id in brackets, such as "[1091051]" for 1091051, counts as
    // unwritten and gives the fallback.
    const bool written = !text.empty() && text != Format("[{0}]", id);
    return written ? text : std::string(fallback);
}

std::string WLLocalization::GetFormatedString(std::int64_t id, std::string_view playerName)
{
    // The name last: braces in it are no placeholder.
    const std::string text = Strings::Replace(Get(id), "{PlayerAgentName}", GetPlayerAgentName("{PlayerName}"));
    // Also fills the placeholder that the step before put in: "{PlayerAgentName}" first becomes
    // the prefix text followed by "{PlayerName}".
    return Strings::Replace(text, "{PlayerName}", playerName);
}

std::string WLLocalization::WithNames(std::int64_t id, std::vector<std::string> names)
{
    // The isolate keeps a right-to-left name from reordering the text around it. The bound is
    // coarse: later scripts such as Chinese get the marks too.
    constexpr char32_t FirstRightToLeft = 0x590;
    for (std::string& name : names)
        if (std::ranges::any_of(Strings::ToCodePoints(name), [](char32_t one) { return one >= FirstRightToLeft; }))
            name = "\u2068" + name + "\u2069"; // Unicode's isolate.
    return FormatList(Get(id), std::vector<FormatArg>(names.begin(), names.end()));
}

std::string WLLocalization::GetPlayerAgentName(std::string_view playerName)
{
    return Format("{0} {1}", Get(AGENT_PREFIX_ID), playerName);
}

std::string WLLocalization::Locale()
{
    // So this getter can write settings and reorder fonts on its first call.
    if (!StoredSettings::Has(KSGlobalDefine::SAVEKEY_LANGUAGE))
        Locale(LocaleOfDevice());
    return StoredSettings::Text(KSGlobalDefine::SAVEKEY_LANGUAGE);
}

void WLLocalization::Locale(std::string_view locale)
{
    // Must come before the fonts are adjusted, as that reads the locale back: with no language
    // stored, the two would call each other without end.
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_LANGUAGE, locale);
    StoredSettings::Save();
    AdjustTMPWithCurrentLocale();
}

std::string WLLocalization::LocaleOfTexts()
{
    constexpr int LanguageNameText = 1001021; // In the language itself.
    const auto* const name = CoreObjects::String::Resolve(LanguageNameText);
    // The language's own name stands for all texts: if it is empty in the current locale, they are
    // taken to be English.
    const bool isTranslated = name && !name->getAttribute(Locale()).ToString().empty();
    return isTranslated ? Locale() : std::string(DefaultLocale);
}

bool WLLocalization::IsAscii(std::string_view text)
{
    // The bytes of a multi-byte UTF-8 character are negative where char is signed and above 127
    // where it isn't, so both bounds are needed. An empty text passes.
    return std::ranges::all_of(text, [](char one) { return one >= 0 && one < 127; });
}
bool WLLocalization::IsAlabic(std::string_view text)
{
    // One character of the Arabic block, U+0600 to U+06FF, is enough; an empty text has none.
    return std::ranges::any_of(Strings::ToCodePoints(text), [](char32_t one) { return one >= 0x600 && one < 0x700; });
}
// "title" in German gives "title@de_dd".
std::string WLLocalization::LocalizedAssetName(std::string_view asset) { return Format("{0}@{1}", asset, Locale()); }

bool WLLocalization::IsRTL() { return Locale() == "ar_ae"; }

void WLLocalization::AdjustTMPWithCurrentLocale()
{
    auto& fonts = TextDefaults::Get().Fallbacks;
    // Finds the font whose name ends with the locale, skipping empty assets. If there is none, the
    // order stays.
    const auto own = std::ranges::find_if(
        fonts, [locale = Locale()](const Asset<Font>& font) { return font && font->Name().ends_with(locale); });
    // Moves that font to the front and keeps the order of the rest: A, B, C with C as its own
    // becomes C, A, B.
    if (own != fonts.end())
        std::rotate(fonts.begin(), own, own + 1);
}
