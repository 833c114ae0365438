// The glyph atlas: glyphs rasterized at their screen size on one texture, so that a text takes one draw call.
#pragma once

#include "engine/graphics/texture.h"
#include "engine/ui/text/font_face.h"

#include <map>
#include <optional>

class FontAtlas
{
public:
    // The atlas in use. When it is full a new one starts, and the old one is freed with its last text.
    static std::shared_ptr<FontAtlas> Current();
    static std::shared_ptr<FontAtlas> StartNew();

    struct Glyph
    {
        const FontFace* Face = nullptr;
        std::uint32_t Index = 0;
        float Pixels = 0;  // The font size.
        float Outline = 0; // In pixels.
        auto operator<=>(const Glyph&) const = default;
    };
    struct Spot
    {
        Rect UV;
        Vec2 Min{0, 0}, Size{0, 0}; // In pixels, from the whole pixel left of the pen on the baseline; y up.
    };
    // The glyph with its pen at x, of which only the subpixel part matters. Nullopt when the atlas is full.
    std::optional<Spot> Place(const Glyph& glyph, float x);

    // A sprite scaled down to this height in pixels.
    std::optional<Spot> Place(const Asset<Picture>& picture, int height);

    Asset<Texture> Shown() const { return m_Picture; }

private:
    struct Key
    {
        Glyph Drawn;
        int Shift = 0;
        Asset<Picture> Inline;
        auto operator<=>(const Key&) const = default;
    };
    std::optional<Spot> Reserve(int width, int height);

    std::shared_ptr<Picture> m_Picture = std::make_shared<Picture>(Side, Side);
    std::map<Key, Spot> m_Spots;
    int m_ShelfTop = 0, m_ShelfHeight = 0, m_ShelfEnd = 0; // Shelf packing, from the top.

    static constexpr int Side = 1024;
};
