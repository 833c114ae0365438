/*
 * Creates the GPU resources of meshes, pictures and render textures on first use and keeps them
 * with the object they belong to. The lookups ask Known for a copy from the present GL context and
 * call Make if there is none. Meshes and pictures are uploaded again when their revision differs
 * from that of the copy. An open context is needed throughout.
 */
#include "engine/render/device_copies.h"

#include "engine/graphics/quality.h"

#include <cstddef>

namespace {

// The owner's GPU resource, unless it belongs to a context that has closed.
template <class Copy> Copy* Known(const HasDeviceCopy& owner)
{
    // The cast isn't checked, so an owner has to be asked for the same type of copy each time.
    Copy* copy = static_cast<Copy*>(owner.OnDevice().get());
    return copy && copy->Context == Gl::Context() ? copy : nullptr;
}

template <class Copy, class... Args> Copy& Make(const HasDeviceCopy& owner, Args&&... args)
{
    auto copy = std::make_unique<Copy>(std::forward<Args>(args)...);
    // The object stays in place on the heap when its pointer moves to the owner, so the reference
    // remains valid.
    Copy& made = *copy;
    owner.OnDevice() = std::move(copy);
    return made;
}

struct PictureOnDevice final : DeviceCopy
{
    Gl::Texture Texture;
    std::uint32_t Revision = 0;
    // Remembers the context it was made in, for Known to compare.
    unsigned Context = Gl::Context();
};

struct RenderTextureOnDevice final : DeviceCopy
{
    RenderTextureOnDevice(int width, int height) : Target(width, height) {}
    DrawTarget Target;
    unsigned Context = Gl::Context();
};

// Premultiplies alpha, so that filtering doesn't bleed the colour of transparent texels into the edges.
std::vector<std::uint8_t> Premultiplied(std::vector<std::uint8_t> pixels)
{
    // Adding 127 rounds to the nearest value: 200 at an alpha of 128 becomes 25727 / 255, which is
    // 100. The pixels come by value, so the picture keeps its straight alpha.
    for (std::size_t i = 0; i < pixels.size(); i += 4)
        if (const unsigned alpha = pixels[i + 3]; alpha < 255)
            for (std::size_t part = i; part < i + 3; ++part)
                pixels[part] = static_cast<std::uint8_t>((pixels[part] * alpha + 127) / 255);
    return pixels;
}

void Upload(const Picture& picture, PictureOnDevice& copy)
{
    glBindTexture(GL_TEXTURE_2D, copy.Texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, picture.Width(), picture.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 Premultiplied(picture.Pixels()).data());
    // Mipmaps are generated from the base level, so it must be 0 here even if an earlier upload
    // raised it. Afterwards the limit hides the largest levels: with 1, a 1024 texel wide picture
    // is sampled from 512 down.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, 0);
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, Quality::TextureLimit);
    copy.Revision = picture.Revision();
}

void Upload(const Mesh& mesh, MeshOnDevice& copy)
{
    // The index buffer's binding is part of the vertex array, so the array has to be bound before
    // it.
    glBindVertexArray(copy.Array);
    glBindBuffer(GL_ARRAY_BUFFER, copy.Vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh.Vertices().size() * sizeof(Vertex)),
                 mesh.Vertices().data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, copy.Indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh.Indices().size() * sizeof(std::uint32_t)),
                 mesh.Indices().data(), GL_STATIC_DRAW);
    copy.IndexCount = static_cast<GLsizei>(mesh.Indices().size());
    copy.Revision = mesh.Revision();
}

} // namespace

const MeshOnDevice& OnDevice(const Mesh& mesh)
{
    MeshOnDevice* copy = Known<MeshOnDevice>(mesh);
    if (!copy) {
        copy = &Make<MeshOnDevice>(mesh);
        Upload(mesh, *copy);
        // The attributes refer to the vertex buffer that Upload has left bound. Later uploads
        // refill the same buffer, so the layout is set just once. Bytes are normalized, which
        // turns a colour part of 255 into 1.0.
        const auto attribute = [](GLuint index, GLint count, GLenum type, std::size_t offset) {
            glEnableVertexAttribArray(index);
            glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                                  reinterpret_cast<const void*>(offset));
        };
        attribute(0, 3, GL_FLOAT, offsetof(Vertex, Position));
        attribute(1, 3, GL_FLOAT, offsetof(Vertex, Normal));
        attribute(2, 2, GL_FLOAT, offsetof(Vertex, UV));
        attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, Color));
    } else if (copy->Revision != mesh.Revision()) {
        Upload(mesh, *copy);
    }
    return *copy;
}

GLuint OnDevice(const Texture& texture)
{
    // Render textures have no pixels to upload. Everything else is taken for a Picture without a
    // check, so a further kind of texture needs its own branch here.
    if (const auto* target = dynamic_cast<const RenderTexture*>(&texture))
        return TargetOnDevice(*target).Texture();
    const auto& picture = static_cast<const Picture&>(texture);
    PictureOnDevice* copy = Known<PictureOnDevice>(picture);
    if (!copy)
        Upload(picture, *(copy = &Make<PictureOnDevice>(picture)));
    else if (copy->Revision != picture.Revision())
        Upload(picture, *copy);
    return copy->Texture;
}

DrawTarget& TargetOnDevice(const RenderTexture& texture)
{
    auto* copy = Known<RenderTextureOnDevice>(texture);
    // The size of a texture is fixed when it is constructed, so the target needs no revision.
    if (!copy)
        copy = &Make<RenderTextureOnDevice>(texture, texture.Width(), texture.Height());
    return copy->Target;
}
