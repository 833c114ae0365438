// What the graphics device holds of meshes and textures: made when they are first drawn, renewed when they have
// changed, and freed with them.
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

// Textures on the device have their alpha multiplied in and their upper row first.
GLuint OnDevice(const Texture& texture);

DrawTarget& TargetOnDevice(const RenderTexture& texture);
