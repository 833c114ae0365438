// GPU buffers and textures: uploaded at first use and after a change, freed with their owners.
#pragma once

#include "engine/graphics/mesh.h"
#include "engine/graphics/texture.h"
#include "engine/render/draw_target.h"
#include "engine/render/gl.h"

struct MeshOnDevice final : DeviceCopy
{
    Gl::VertexArray Array;
    Gl::Buffer Vertices, Indices;
    GLsizei IndexCount = 0;
    std::uint32_t Revision = 0;
    unsigned Context = Gl::Context();
};
const MeshOnDevice& OnDevice(const Mesh& mesh);

// GPU textures have premultiplied alpha and their top row first.
GLuint OnDevice(const Texture& texture);

DrawTarget& TargetOnDevice(const RenderTexture& texture);
