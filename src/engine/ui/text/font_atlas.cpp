/*
 * Packs rasterized glyphs and scaled-down sprites into one shared texture and remembers where each
 * went. Both ways of placing build a key, return the known spot if there is one, and otherwise
 * reserve room, write the pixels and store the spot. Nothing is removed again: when no room is
 * left, the caller starts a new atlas and places everything anew, as a spot is valid for one
 * texture only.
 */
#include "engine/ui/text/font_atlas.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float MaxRasterSize = 200;  // Larger glyphs are rasterized at this size and scaled up.
constexpr float MaxSubpixelSize = 48; // Up to this size, glyphs are positioned in quarter pixels.
constexpr int Steps = 4;

std::shared_ptr<FontAtlas>& CurrentAtlas()
{
    static std::shared_ptr<FontAtlas> atlas = std::make_shared<FontAtlas>();
    return atlas;
}

// A box filter, weighted by alpha.
std::array<std::uint8_t, 4> Average(const Picture& picture, int left, int top, int right, int bottom)
{
    // Colours are summed times their alpha, so that transparent pixels leave no tint: opaque red
    // beside transparent black gives red at alpha 127. The box must hold at least one pixel, or
    // the last division is by zero.
    std::uint64_t sums[3] = {}, alpha = 0, count = 0;
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x) {
            const std::uint8_t* pixel = &picture.Pixels()[(static_cast<std::size_t>(y) * picture.Width() + x) * 4];
            for (int i = 0; i < 3; ++i)
                sums[i] += static_cast<std::uint64_t>(pixel[i]) * pixel[3];
            alpha += pixel[3];
            ++count;
        }
    std::array<std::uint8_t, 4> average{};
    for (int i = 0; i < 3 && alpha > 0; ++i)
        average[i] = static_cast<std::uint8_t>(sums[i] / alpha);
    average[3] = static_cast<std::uint8_t>(alpha / count);
    return average;
}

} // namespace

std::shared_ptr<FontAtlas> FontAtlas::Current() { return CurrentAtlas(); }
std::shared_ptr<FontAtlas> FontAtlas::StartNew() { return CurrentAtlas() = std::make_shared<FontAtlas>(); }

std::optional<FontAtlas::Spot> FontAtlas::Place(const Glyph& glyph, float x)
{
    // A 400 pixel glyph with an outline of 6 gives 2: it is drawn at 200 with an outline of 3, and
    // the result is doubled below.
    const float stretched = std::max(glyph.Pixels / MaxRasterSize, 1.0f);
    Key key{glyph, 0, nullptr};
    key.Drawn.Pixels /= stretched;
    key.Drawn.Outline /= stretched;
    // At x = 10.6 the shift is 2, so the glyph is drawn half a pixel to the right. Above the limit
    // the shift stays 0.
    if (glyph.Pixels <= MaxSubpixelSize)
        key.Shift = static_cast<int>((x - std::floor(x)) * Steps);
    const auto known = m_Spots.find(key);
    if (known != m_Spots.end())
        return known->second;

    const FontFace::Image image =
        glyph.Face->Draw(glyph.Index, key.Drawn.Pixels, static_cast<float>(key.Shift) / Steps, key.Drawn.Outline);
    std::optional<Spot> spot = Reserve(image.Width, image.Height);
    if (!spot)
        return std::nullopt;
    if (image.Width > 0) {
        std::vector<std::uint8_t>& pixels = m_Picture->ChangePixels();
        const auto left = static_cast<int>(spot->UV.Min.x * Side), top = static_cast<int>(spot->UV.Min.y * Side);
        for (int row = 0; row < image.Height; ++row)
            for (int column = 0; column < image.Width; ++column) {
                std::uint8_t* pixel = &pixels[((top + row) * static_cast<std::size_t>(Side) + left + column) * 4];
                std::fill(pixel, pixel + 3, std::uint8_t{255});
                pixel[3] = image.Coverage[static_cast<std::size_t>(row) * image.Width + column];
            }
    }
    // The lower left corner: with Top 10 and Height 14 the image starts 4 pixels below the
    // baseline.
    spot->Min = Vec2(image.Left, image.Top - image.Height) * stretched;
    spot->Size *= stretched;
    return m_Spots[key] = *spot;
}

std::optional<FontAtlas::Spot> FontAtlas::Place(const Asset<Picture>& picture, int height)
{
    height = std::clamp(height, 1, std::min(Side / 4, picture->Height()));
    const int width = std::clamp(picture->Width() * height / picture->Height(), 1, Side / 4);
    // Sprites leave the glyph empty and keep their height in Shift, so their keys never equal
    // those of glyphs.
    Key key{{}, height, picture};
    const auto known = m_Spots.find(key);
    if (known != m_Spots.end())
        return known->second;
    std::optional<Spot> spot = Reserve(width, height);
    if (!spot)
        return std::nullopt;
    std::vector<std::uint8_t>& pixels = m_Picture->ChangePixels();
    const auto left = static_cast<int>(spot->UV.Min.x * Side), top = static_cast<int>(spot->UV.Min.y * Side);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // The box of source pixels for this one: from 100 columns to 40, x = 1 averages
            // columns 2 to 4, and x = 2 starts at 5.
            const int fromX = x * picture->Width() / width, fromY = y * picture->Height() / height;
            const int toX = std::max((x + 1) * picture->Width() / width, fromX + 1);
            const int toY = std::max((y + 1) * picture->Height() / height, fromY + 1);
            const auto color = Average(*picture, fromX, fromY, toX, toY);
            std::copy(color.begin(), color.end(), &pixels[((top + y) * static_cast<std::size_t>(Side) + left + x) * 4]);
        }
    return m_Spots[key] = *spot;
}

std::optional<FontAtlas::Spot> FontAtlas::Reserve(int width, int height)
{
    Spot spot;
    // A space has no pixels. It gets an empty spot, since nullopt would mean a full atlas.
    if (width == 0 || height == 0)
        return spot;
    constexpr int gap = 1; // Padding against texture bleeding.
    // With the shelf filled up to 1000, a 30 pixel image would need 1031 columns, so it opens a
    // new shelf below the tallest image of this one.
    if (m_ShelfEnd + width + gap > Side) {
        m_ShelfTop += m_ShelfHeight;
        m_ShelfHeight = m_ShelfEnd = 0;
    }
    if (m_ShelfTop + height + gap > Side || width + gap > Side)
        return std::nullopt;
    spot.UV = {Vec2(m_ShelfEnd, m_ShelfTop) / static_cast<float>(Side), Vec2(width, height) / static_cast<float>(Side)};
    spot.Size = {width, height};
    m_ShelfEnd += width + gap;
    m_ShelfHeight = std::max(m_ShelfHeight, height + gap);
    return spot;
}
