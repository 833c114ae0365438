// The language fonts of the package "module/fonts", which replace the built-in fallback fonts.
#pragma once

#include "engine/ui/text/font.h"

class WLFontsBundle final : public DescribedAsset<WLFontsBundle>
{
public:
    static constexpr std::string_view Folder = "data", Package = "module/fonts", AssetName = "fonts";

    static void Describe(auto& type) { type.Field("Fonts", &WLFontsBundle::Fonts); }

    // Back to the fallbacks of content/fonts/common.yaml.
    static void RestoreDefaultFonts();

    // "gothic@ja_jp" replaces the first fallback whose name ends with "ja_jp", or is added. A font that names no locale
    // is skipped.
    void ReplaceDefaultFonts() const;

    std::vector<Asset<Font>> Fonts;
};
