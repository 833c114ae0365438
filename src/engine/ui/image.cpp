/*
 * Builds the mesh of a sprite or a solid colour in one of four ways, chosen by type, and tests
 * hits against it. Setters mark the look dirty only when a value differs; Build then reads the
 * rectangle, tint and texture afresh. Fitted serves both drawing and the alpha test, so the two
 * agree on where the picture lies.
 */
#include "engine/ui/image.h"

#include <glm/common.hpp>

#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(Image, "Image");

constexpr Rect WholePicture{{0, 0}, {1, 1}};

void Image::Sprite(Asset<Texture> sprite)
{
    if (std::exchange(m_Sprite, sprite) != sprite)
        LookChanged();
}

void Image::OverrideSprite(Asset<Texture> sprite)
{
    if (std::exchange(m_Override, sprite) != sprite)
        LookChanged();
}

void Image::Amount(float amount)
{
    // Clamped before the comparison, so going from 1 to 1.2 marks nothing.
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (std::exchange(m_Amount, amount) != amount)
        LookChanged();
}

void Image::flipX(bool flip)
{
    if (std::exchange(m_FlipX, flip) != flip)
        LookChanged();
}

void Image::flipY(bool flip)
{
    if (std::exchange(m_FlipY, flip) != flip)
        LookChanged();
}

void Image::SetNativeSize()
{
    if (const Asset<Texture> shown = Shown()) {
        // With equal anchors the parent's size plays no part and the size delta alone counts: 64
        // by 32 pixels at scale 0.5 become 32 by 16 units.
        Transform().AnchorMax(Transform().AnchorMin());
        Transform().SizeDelta(Vec2(shown->Width(), shown->Height()) * m_Scale);
    }
}

void Image::Build(GraphicMesh& mesh)
{
    // May be null. Sliced and tiled images then fall through to the plain quad, and Fitted returns
    // the whole rectangle.
    const Asset<Texture> shown = Shown();
    if (m_Type == ImageType::Filled)
        BuildFilled(mesh, Fitted(shown.get()));
    else if (m_Type == ImageType::Sliced && shown)
        BuildSliced(mesh, *shown);
    else if (m_Type == ImageType::Tiled && shown)
        BuildTiled(mesh, *shown);
    else
        mesh.AddQuad(Fitted(shown.get()), WholePicture, Tint());

    // Mirroring the vertices, not their texture coordinates, keeps unequal borders with their slices.
    if (m_Type == ImageType::Simple || m_Type == ImageType::Sliced) {
        // Reflects through the middle: with the center at x = 50, a vertex at 20 moves to 80.
        const Vec2 center = Transform().Area().Center();
        for (Vertex& vertex : mesh.Vertices)
            for (const int axis : {0, 1})
                if (axis == 0 ? m_FlipX : m_FlipY)
                    vertex.Position[axis] = 2 * center[axis] - vertex.Position[axis];
    }
}

Rect Image::Fitted(const Texture* texture) const
{
    const Rect& area = Transform().Area();
    if (!(m_KeepAspect || m_Cover) || !texture || texture->Width() == 0 || texture->Height() == 0)
        return area;
    const Vec2 picture(texture->Width(), texture->Height());
    // A 100 by 100 picture in a 200 by 100 area has scales 2 and 1: fitting gives 100 by 100,
    // covering 200 by 200. Cover wins if both flags are set.
    const Vec2 scales = area.Size / picture;
    const Vec2 size = picture * (m_Cover ? std::max(scales.x, scales.y) : std::min(scales.x, scales.y));
    return {area.Center() - size * 0.5f, size};
}

void Image::BuildSliced(GraphicMesh& mesh, const Texture& texture) const
{
    const Rect& area = Transform().Area();
    const Vec2 picture(texture.Width(), texture.Height());
    // The border is stored as left, top, right, bottom, so low is left and bottom, high is right
    // and top.
    const Vec2 low(m_Border.x, m_Border.w), high(m_Border.z, m_Border.y);
    // Where the rectangle is too small for its borders, they shrink together.
    const Vec2 needed = glm::max((low + high) * m_Scale, Vec2(0.0001f));
    // Each axis shrinks by itself: borders that need 40 units in a width of 30 are scaled by 0.75,
    // and the middle column vanishes. The tiny minimum above avoids dividing by zero without
    // borders.
    const Vec2 scale = glm::min(area.Size / needed, Vec2(1)) * m_Scale;

    const Vec2 at[4] = {area.Min, area.Min + low * scale, area.Max() - high * scale, area.Max()};
    const Vec2 part[4] = {Vec2(0), low / picture, Vec2(1) - high / picture, Vec2(1)}; // From the lower left corner.
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x) {
            const Vec2 from(at[x].x, at[y].y), to(at[x + 1].x, at[y + 1].y);
            if (to.x <= from.x || to.y <= from.y)
                continue;
            // The parts count upward but v counts downward, so the slice's upper edge gives the
            // smaller v.
            const Vec2 uvFrom(part[x].x, 1 - part[y + 1].y), uvTo(part[x + 1].x, 1 - part[y].y);
            mesh.AddQuad({from, to - from}, {uvFrom, uvTo - uvFrom}, Tint());
        }
}

void Image::BuildTiled(GraphicMesh& mesh, const Texture& texture) const
{
    const Rect& area = Transform().Area();
    constexpr float MaxTiles = 100; // Along each side.
    // Small tiles are enlarged to bound the mesh: on a side of 1000 units, a tile of 4 grows to
    // 10.
    const Vec2 tile = glm::max(Vec2(texture.Width(), texture.Height()) * m_Scale, area.Size / MaxTiles);
    if (tile.x <= 0 || tile.y <= 0)
        return;
    for (float y = 0; y < area.Size.y; y += tile.y)
        for (float x = 0; x < area.Size.x; x += tile.x) {
            // The last tile is cut, not squeezed: 30-unit tiles on a side of 100 leave 10 units
            // for the fourth, which shows a third of the texture.
            const Vec2 size = glm::min(tile, area.Size - Vec2(x, y));
            const Vec2 part = size / tile;
            mesh.AddQuad({area.Min + Vec2(x, y), size}, {{0, 1 - part.y}, part}, Tint());
        }
}

void Image::BuildFilled(GraphicMesh& mesh, const Rect& area) const
{
    if (m_Fill != FillDirection::Radial) {
        const Vec2 size = m_Fill == FillDirection::Horizontal ? Vec2(m_Amount, 1) : Vec2(1, m_Amount);
        // Reversed, an amount of 0.3 starts at 0.7. The texture is cut by the same fractions, so
        // the picture is revealed without being squeezed.
        const Vec2 from = m_FillReversed ? Vec2(1) - size : Vec2(0);
        mesh.AddQuad({area.Min + area.Size * from, area.Size * size}, {{from.x, 1 - from.y - size.y}, size}, Tint());
        return;
    }
    if (m_Amount <= 0)
        return;
    // A fan around the middle, through every corner that the sweep has passed.
    const std::uint32_t color = PackColor(Tint());
    const auto add = [&](Vec2 point) { // From -1, -1 to 1, 1.
        // Each pass is a quarter turn clockwise, taking the top to the right. The mask wraps the
        // origin, so 5 acts as 1.
        for (int turn = 0; turn < (m_FillOrigin & 3); ++turn)
            point = {point.y, -point.x};
        // Negating x after the turn mirrors the whole sweep, its origin included, which makes it
        // run counter-clockwise.
        const Vec2 part = point * Vec2(m_FillReversed ? -0.5f : 0.5f, 0.5f) + 0.5f;
        const Vec2 at = area.Min + area.Size * part;
        mesh.Vertices.push_back({{at.x, at.y, 0}, {0, 0, -1}, {part.x, 1 - part.y}, color});
    };
    add({0, 0});
    add({0, 1});
    constexpr Vec2 Corners[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
    // The corners lie at 1/8, 3/8, 5/8 and 7/8 of a turn, so an amount of 0.5 passes the first
    // two.
    for (int i = 0; i < 4; ++i)
        if (m_Amount > 0.125f + 0.25f * static_cast<float>(i))
            add(Corners[i]);
    const float angle = m_Amount * 2 * 3.14159265f;
    const Vec2 hand(std::sin(angle), std::cos(angle));
    // Dividing by the larger component moves the point from the circle out to the edge of the
    // square.
    add(hand / std::max(std::abs(hand.x), std::abs(hand.y)));
    // These indices start at 0, so the fan needs a mesh that was empty before it.
    for (std::uint32_t i = 2; i < mesh.Vertices.size(); ++i)
        mesh.Indices.insert(mesh.Indices.end(), {0, i - 1, i});
}

bool Image::HitsAt(Vec2 point) const
{
    const auto* picture = dynamic_cast<const Picture*>(Shown().get());
    if (m_EventAlphaThreshold <= 0 || !picture || m_Type != ImageType::Simple)
        return Graphic::HitsAt(point);
    // A fitted picture can leave margins and a covering one can stick out, so a hit must lie in
    // both areas.
    const Rect area = Fitted(picture);
    if (!Graphic::HitsAt(point) || !area.Contains(point))
        return false;
    const Vec2 part = (point - area.Min) / area.Size;
    const auto pixel = [](float at, int size) {
        // A point on the far edge gives exactly size, which is one past the last pixel.
        return std::min(static_cast<int>(at * static_cast<float>(size)), size - 1);
    };
    // Undoes the mirroring done in Build. Unflipped, y is inverted because the rows run from the
    // top.
    const int x = pixel(m_FlipX ? 1 - part.x : part.x, picture->Width());
    const int y = pixel(m_FlipY ? part.y : 1 - part.y, picture->Height());
    // Alpha is the last of a pixel's four bytes; a threshold of 0.5 needs at least 128.
    return picture->Pixels()[4 * (y * picture->Width() + x) + 3] >= m_EventAlphaThreshold * 255;
}

void SetSprite(const Ref<Image>& image, Asset<Texture> sprite)
{
    if (Image* target = image.Get())
        target->Sprite(std::move(sprite));
}
