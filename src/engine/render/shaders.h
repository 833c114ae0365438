// The shader programs and their inputs.
#pragma once

#include "engine/graphics/material.h"
#include "engine/render/gl.h"

// Per-instance attributes. Attributes 0 to 3 are the vertex's own.
struct ItemValues
{
    static constexpr GLuint FirstAttribute = 4;

    Vec4 ToWorld[3]; // Rows of the matrix.
    Vec4 Tint;
    Vec4 Glow;    // And gloss.
    Vec4 Picture; // Offset and scale.
    Vec4 Clip;    // Left, bottom, right, top. Unlit: see draw_list.h.
    Vec4 Cover;   // How much it occludes the background, and its dissolve amount.
};

class ShaderProgram
{
public:
    // The uniforms of one camera.
    struct View
    {
        Mat4 ToClip{1};
        Vec3 Eye{0, 0, 0};
        Vec3 SunDirection{0, -1, 0};
        Color Sun{}, Ambient{}, Rim{};
        Mat4 ToShadow{1}; // Into the shadow map.
        float Shadow = 0;
        Color Fog{0, 0, 0, 0};
        Vec4 FogPlane{0}; // Dotted with a world position: 0 where the fog starts, 1 where it is full.
    };

    // Each feature is compiled in only where it is needed: software rendering pays for every instruction per pixel.
    struct Variant
    {
        bool DepthOnly = false;
        bool Dissolves = false;
        ::Shader Shader = ::Shader::Unlit;
        bool Textured = false;
        bool Fogged = false;
        bool Shadowed = false;
        bool Opaque = false;
        bool Clipped = false;

        auto operator<=>(const Variant&) const = default;
    };
    explicit ShaderProgram(const Variant& variant);

    void Use(const View& view) const;

private:
    Gl::Program m_Name;
};
