// A sprite, or a solid colour, in the rectangle of its object.
#pragma once

#include "engine/ui/graphic.h"

enum class ImageType
{
    Simple, // Stretched over the rectangle.
    Sliced, // Nine-slice: corners keep their size, edges and middle stretch.
    Tiled,  // Repeated in its own size.
    Filled  // Shows only a part of it: see Fill and Amount.
};
inline EnumNames Names(ImageType) { return {"Simple", "Sliced", "Tiled", "Filled"}; }

enum class FillDirection
{
    Horizontal, // From the left.
    Vertical,   // From the bottom.
    Radial      // Clockwise from the top.
};
inline EnumNames Names(FillDirection) { return {"Horizontal", "Vertical", "Radial"}; }

class Image final : public Graphic
{
public:
    static void Describe(auto& type)
    {
        Graphic::Describe(type);
        type.Property("Sprite", &Image::Sprite, &Image::Sprite);
        type.Field("Type", &Image::m_Type);
        type.Field("Border", &Image::m_Border);
        type.Field("Scale", &Image::m_Scale);
        type.Field("Fill", &Image::m_Fill);
        type.Property("Amount", &Image::Amount, &Image::Amount);
        type.Field("FillReversed", &Image::m_FillReversed);
        type.Field("FillOrigin", &Image::m_FillOrigin);
        type.Field("EventAlphaThreshold", &Image::m_EventAlphaThreshold);
        type.Property("FlipX", &Image::flipX, &Image::flipX);
        type.Property("FlipY", &Image::flipY, &Image::flipY);
        type.Field("KeepAspect", &Image::m_KeepAspect);
        type.Field("Cover", &Image::m_Cover);
    }

    const Asset<Texture>& Sprite() const { return m_Sprite; }
    void Sprite(Asset<Texture> sprite);
    // Overrides the sprite until it is reset to null.
    void OverrideSprite(Asset<Texture> sprite);

    float Amount() const { return m_Amount; } // The fill amount, from 0 to 1.
    void Amount(float amount);

    // Mirror a simple or sliced image; tiled and filled ones ignore them.
    bool flipX() const { return m_FlipX; }
    void flipX(bool flip);
    bool flipY() const { return m_FlipY; }
    void flipY(bool flip);

    void SetNativeSize(); // Sizes the rectangle to the sprite.

    bool HitsAt(Vec2 point) const override;
    void Build(GraphicMesh& mesh) override;
    Asset<Texture> Shown() const override { return m_Override ? m_Override : m_Sprite; }

private:
    Rect Fitted(const Texture* texture) const;
    void BuildSliced(GraphicMesh& mesh, const Texture& texture) const;
    void BuildTiled(GraphicMesh& mesh, const Texture& texture) const;
    void BuildFilled(GraphicMesh& mesh, const Rect& area) const;

    Asset<Texture> m_Sprite;
    Asset<Texture> m_Override;
    ImageType m_Type = ImageType::Simple;
    Vec4 m_Border{0, 0, 0, 0}; // Left, top, right, bottom, in sprite pixels.
    float m_Scale = 1;         // Units per pixel, for border and tiles.
    FillDirection m_Fill = FillDirection::Horizontal;
    float m_Amount = 1;
    bool m_FillReversed = false;     // From the right, from the top, or counter-clockwise.
    int m_FillOrigin = 0;            // The start of a radial fill, in quarter turns from the top in its direction.
    float m_EventAlphaThreshold = 0; // A simple image ignores hits where its sprite's alpha is below this.
    bool m_FlipX = false, m_FlipY = false;
    bool m_KeepAspect = false; // Aspect fit.
    bool m_Cover = false;      // Aspect fill: may reach beyond the rectangle.
};

void SetSprite(const Ref<Image>& image, Asset<Texture> sprite);
