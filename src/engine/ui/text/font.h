// Fonts by name: a body face, a title face, and fallbacks for characters that they lack.
#pragma once

#include "engine/core/assets/described_asset.h"
#include "engine/ui/text/font_face.h"

// content/fonts/NAME.yaml
class Font final : public DescribedAsset<Font>
{
public:
    static constexpr std::string_view Folder = "fonts";

    static void Describe(auto& type)
    {
        type.Field("Regular", &Font::m_Regular); // Files; see FontFace::Open().
        type.Field("Bold", &Font::m_Bold);
        type.Field("Face", &Font::m_Face); // Which one, in files that hold several.
        type.Field("LineHeight", &Font::m_LineHeight);
    }

    // Null when its file is missing. A font without a bold face falls back to its regular one.
    const FontFace* Face(bool bold) const;

    // The minimum line height in ems, for scripts with marks above and below.
    float LineHeight() const { return m_LineHeight; }

private:
    std::string m_Regular;
    std::string m_Bold;
    int m_Face = 0;
    float m_LineHeight = 0;
};

// Text defaults: content/fonts/common.yaml, which the program may rearrange.
class TextDefaults
{
public:
    static TextDefaults& Get();

    static void Describe(auto& type)
    {
        type.Field("Font", &TextDefaults::Font);
        type.Field("Fallbacks", &TextDefaults::Fallbacks);
        type.Field("Pictures", &TextDefaults::Pictures);
    }

    Asset<::Font> Font; // For labels that set no font.

    // Tried in this order for characters that a text's own font lacks. Chinese, Japanese and Korean share characters
    // but draw them differently, so the font of the player's language should come first; its name ends with the
    // language.
    std::vector<Asset<::Font>> Fallbacks;

    // The names of the inline sprites <sprite=0>, <sprite=1>….
    std::vector<std::string> Pictures;
};
