/*
 * Resizes pictures of four bytes per pixel. Resample walks the new picture row by row and asks a
 * sampler for each channel; Point and Bilinear differ only in that sampler, and both read the
 * source through ChannelAt.
 */
#include "app/tools/texture_scale.h"

#include <algorithm>
#include <cmath>

namespace KSTextureScale {

// Clamps to the edge.
static float ChannelAt(const Picture& picture, int x, int y, int channel)
{
    // Only the upper ends are clamped, so x and y mustn't be negative. Bilinear needs this for a
    // source one pixel wide or high, where left + 1 or top + 1 lies outside.
    const std::size_t row = std::min(y, picture.Height() - 1);
    return picture.Pixels()[(row * picture.Width() + std::min(x, picture.Width() - 1)) * 4 + channel];
}

// The sampler gives a channel of a new pixel.
static std::shared_ptr<Picture> Resample(int width, int height, const auto& sample)
{
    const auto resized = std::make_shared<Picture>(width, height);
    auto byte = resized->ChangePixels().begin();
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            for (int channel = 0; channel < 4; ++channel)
                *byte++ = static_cast<std::uint8_t>(std::lround(sample(x, y, channel)));
        }
    }
    return resized;
}

std::shared_ptr<Picture> Point(const Picture& picture, int width, int height)
{
    return Resample(width, height, [&](int x, int y, int channel) {
        // Multiplying first keeps the integer division from losing the position: from width 4 to
        // 2, x = 1 reads column 1 * 4 / 2 = 2.
        return ChannelAt(picture, x * picture.Width() / width, y * picture.Height() / height, channel);
    });
}

std::shared_ptr<Picture> Bilinear(const Picture& picture, int width, int height)
{
    return Resample(width, height, [&](int x, int y, int channel) {
        // From width 3 to 4, x = 3 gives u = 3 * 2 / 4 = 1.5, an even mix of columns 1 and 2.
        const float u = static_cast<float>(x * (picture.Width() - 1)) / static_cast<float>(width);
        const float v = static_cast<float>(y * (picture.Height() - 1)) / static_cast<float>(height);
        const int left = static_cast<int>(u), top = static_cast<int>(v);
        const auto inRow = [&](int row) {
            return std::lerp(ChannelAt(picture, left, row, channel), ChannelAt(picture, left + 1, row, channel),
                             u - std::floor(u));
        };
        return std::lerp(inRow(top), inRow(top + 1), v - std::floor(v));
    });
}

} // namespace KSTextureScale
