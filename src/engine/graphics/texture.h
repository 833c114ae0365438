// The renderer's input as plain data: textures, meshes, materials, cameras. Works without a display; engine/render
// draws it.
#pragma once

#include "engine/core/reflection/codec.h"
#include "engine/graphics/device_copy.h"

#include <cstdint>
#include <vector>

// Base of all textures, for materials and images.
class Texture : public AssetBase, public HasDeviceCopy
{
public:
    int Width() const { return m_Width; }
    int Height() const { return m_Height; }

protected:
    Texture(int width, int height) : m_Width(width), m_Height(height) {}

private:
    int m_Width, m_Height;
};

// A CPU-side texture: loaded from the content or painted by code, such as a glyph atlas.
class Picture final : public Texture
{
public:
    static constexpr std::string_view Folder = "pictures", Ending = ".png";
    static std::shared_ptr<Picture> Decode(std::string png, const std::string& name);

    Picture(int width, int height);

    // RGBA8, top row first, straight alpha.
    const std::vector<std::uint8_t>& Pixels() const;
    // Write access. The renderer re-uploads the texture after a change.
    std::vector<std::uint8_t>& ChangePixels();
    std::uint32_t Revision() const { return m_Revision; }

    std::string EncodePng() const;

private:
    Picture(int width, int height, std::string png) : Texture(width, height), m_Png(std::move(png)) {}

    mutable std::string m_Png; // Decoded lazily: many textures of a template are never drawn.
    mutable std::vector<std::uint8_t> m_Pixels;
    std::uint32_t m_Revision = 0;
};

// A field for any texture takes the name of a picture from the content.
template <> struct Codec<Asset<Texture>>
{
    static void Read(Asset<Texture>& value, const DataNode& node, const ReadContext*);
    static DataNode Write(const Asset<Texture>& value);
};

// A render target: a model inside a window, a map behind the lobby.
class RenderTexture final : public Texture
{
public:
    RenderTexture(int width, int height) : Texture(width, height) {}
};
