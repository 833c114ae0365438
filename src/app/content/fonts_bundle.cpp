#include "app/content/fonts_bundle.h"

#include "kit/localization.h"

#include <algorithm>

void WLFontsBundle::RestoreDefaultFonts()
{
    TextDefaults::Get() = {}; // The next access reads them again.
    WLLocalization::AdjustTMPWithCurrentLocale();
}

void WLFontsBundle::ReplaceDefaultFonts() const
{
    std::vector<Asset<Font>>& fallbacks = TextDefaults::Get().Fallbacks;
    for (const Asset<Font>& font : Fonts) {
        const std::size_t at = font ? font->Name().find('@') : std::string::npos;
        const std::string locale = at == std::string::npos ? "" : font->Name().substr(at + 1);
        if (locale.empty())
            continue;
        const auto old = std::ranges::find_if(
            fallbacks, [&](const Asset<Font>& fallback) { return fallback && fallback->Name().ends_with(locale); });
        if (old == fallbacks.end())
            fallbacks.push_back(font);
        else
            *old = font;
    }
    WLLocalization::AdjustTMPWithCurrentLocale();
}
