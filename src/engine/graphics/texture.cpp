#include "engine/graphics/texture.h"

#include <stb_image.h>
#include <stb_image_write.h>

#include <stdexcept>

std::shared_ptr<Picture> Picture::Decode(std::string png, const std::string&)
{
    int width = 0, height = 0;
    const std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> pixels(
        stbi_load_from_memory(reinterpret_cast<const stbi_uc*>(png.data()), static_cast<int>(png.size()), &width,
                              &height, nullptr, 4),
        &stbi_image_free);
    if (!pixels)
        throw std::runtime_error(stbi_failure_reason());
    auto picture = std::make_shared<Picture>(width, height);
    picture->m_Pixels.assign(pixels.get(), pixels.get() + picture->m_Pixels.size());
    return picture;
}

Picture::Picture(int width, int height) : Texture(width, height), m_Pixels(static_cast<std::size_t>(width) * height * 4)
{
}

std::vector<std::uint8_t>& Picture::ChangePixels()
{
    ++m_Revision;
    return m_Pixels;
}

std::string Picture::EncodePng() const
{
    std::string png;
    const auto write = [](void* context, void* data, int size) {
        static_cast<std::string*>(context)->append(static_cast<const char*>(data), static_cast<std::size_t>(size));
    };
    if (!stbi_write_png_to_func(write, &png, Width(), Height(), 4, m_Pixels.data(), Width() * 4))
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
