// Rich text: "<color=#55ff2b>+3</color> <size=20>of 10</size> <b>now</b> <sprite name=gold>".
#pragma once

#include "engine/graphics/texture.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct TextStyle
{
    std::optional<Color> Tint; // Nullopt: the label's own.
    float Size = 0;            // 0: the label's own.
    bool Bold = false;
    std::string Link;      // What a tap on it opens; see text_links.h.
    Asset<Picture> Inline; // Shown instead of the character.
};

struct StyledText
{
    std::u32string Characters;
    std::vector<TextStyle> Styles;
    std::vector<std::uint16_t> StyleOf; // One per character: an index into Styles.

    void Add(char32_t character, std::size_t style);
};

// Tags: color (#RRGGBB, #RRGGBBAA or a name), size, b, link, sprite (by number or name), each but the last with its
// closing tag. Whatever isn't one of them stays as text.
StyledText ReadMarkup(std::string_view text);

// The same without tags.
StyledText WithoutMarkup(std::string_view text);
