// Runs a camera's image effects on what it has drawn. Bloom and blur work on a downsampled copy, which keeps them
// affordable in software.
#pragma once

#include "engine/graphics/image_effect.h"
#include "engine/render/draw_target.h"

#include <map>

class PostProcessor
{
public:
    PostProcessor();

    // Changes only the area of the target, given in pixels. The matrix is the camera's, with the top row first.
    void Apply(const ImageEffect& effect, DrawTarget& target, const Rect& area, const Mat4& toClip);

private:
    struct Surface;
    struct Surfaces;

    void Run(const ImagePass& pass, Surfaces& surfaces, DrawTarget& target, const Rect& area, const Mat4& toClip);
    GLuint Blurred(Surfaces& surfaces, const DrawTarget& target, Vec2 spread, float threshold);
    void DrawFullScreen(const char* shader, GLuint source, const Vec4& parameters, const Mat4& toPast = Mat4(1));

    std::map<const char*, Gl::Program> m_Programs; // Keyed by their source; compiled at first use.
    Gl::VertexArray m_NoVertices;
    Gl::Sampler m_Bilinear;
};
