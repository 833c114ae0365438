/*
 * Keeps a PNG compressed until its pixels are first needed, then hands them out as RGBA8 and can
 * write them back as PNG. Decode reads just the size from the header, and Pixels unpacks the
 * stored bytes once. ChangePixels goes through Pixels and raises the revision, which the renderer
 * compares with that of its own copy. The codec stores a texture field as the picture's name.
 */
#include "engine/graphics/texture.h"

#include "base/format.h"
#include "base/log.h"

#include <stb_image.h>
#include <stb_image_write.h>

#include <stdexcept>
#include <utility>

std::shared_ptr<Picture> Picture::Decode(std::string png, const std::string&)
{
    int width = 0, height = 0;
    if (!stbi_info_from_memory(reinterpret_cast<const stbi_uc*>(png.data()), static_cast<int>(png.size()), &width,
                               &height, nullptr))
        throw std::runtime_error(stbi_failure_reason());
    // The header of a truncated file still reads fine, so the name of the closing chunk is looked
    // for as well.
    if (png.rfind("IEND") == std::string::npos)
        throw std::runtime_error("the PNG is cut off");
    return std::shared_ptr<Picture>(new Picture(width, height, std::move(png)));
}

const std::vector<std::uint8_t>& Picture::Pixels() const
{
    if (m_Png.empty())
        return m_Pixels;
    // An empty m_Png marks the picture as decoded, so a damaged one is logged once and not tried
    // again.
    const std::string png = std::exchange(m_Png, {});
    int width = 0, height = 0;
    const std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> pixels(
        stbi_load_from_memory(reinterpret_cast<const stbi_uc*>(png.data()), static_cast<int>(png.size()), &width,
                              &height, nullptr, 4),
        &stbi_image_free);
    const std::size_t size = static_cast<std::size_t>(Width()) * Height() * 4;
    if (pixels) {
        m_Pixels.assign(pixels.get(), pixels.get() + size);
    } else {
        Log::Error(Format("The picture {0} is damaged: {1}", Name(), stbi_failure_reason()));
        // Transparent black keeps the buffer at the size that callers expect from Width and
        // Height.
        m_Pixels.assign(size, 0);
    }
    return m_Pixels;
}

Picture::Picture(int width, int height) : Texture(width, height), m_Pixels(static_cast<std::size_t>(width) * height * 4)
{
}

std::vector<std::uint8_t>& Picture::ChangePixels()
{
    // Decoding has to come first, or a later call of Pixels would overwrite the changes.
    Pixels();
    ++m_Revision;
    return m_Pixels;
}

std::string Picture::EncodePng() const
{
    std::string png;
    const auto write = [](void* context, void* data, int size) {
        static_cast<std::string*>(context)->append(static_cast<const char*>(data), static_cast<std::size_t>(size));
    };
    if (!stbi_write_png_to_func(write, &png, Width(), Height(), 4, Pixels().data(), Width() * 4))
        throw std::runtime_error("the picture can't be written as PNG");
    return png;
}

void Codec<Asset<Texture>>::Read(Asset<Texture>& value, const DataNode& node, const ReadContext*)
{
    value = LoadAsset<Picture>(node.Scalar(), &node);
}

DataNode Codec<Asset<Texture>>::Write(const Asset<Texture>& value)
{
    return value ? DataNode::MakeText(value->Name()) : DataNode();
}
