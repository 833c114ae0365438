// The shader programs, and what they read of each drawn item.
#pragma once

#include "engine/core/math.h"
#include "engine/render/gl.h"

// One drawn item's values, as the vertex shader reads them. Attributes 0 to 3 are the vertex's own.
struct ItemValues
{
    static constexpr GLuint FirstAttribute = 4;

    Vec4 ToWorld[3]; // Rows of the matrix.
    Vec4 Tint;
    Vec4 Glow;    // And gloss.
    Vec4 Picture; // Offset and scale.
    Vec4 Clip;    // Left, bottom, right, top.
    Vec4 Cover;   // The least alpha that it draws with, and how much of what lies behind it hides.
};

class ShaderProgram
{
public:
    // What holds for everything that one camera sees.
    struct View
    {
        Mat4 ToClip{1};
        Vec3 Eye{0, 0, 0};
        Vec3 SunDirection{0, -1, 0};
        Color Sun{}, Ambient{}, Rim{};
        Mat4 ToShadow{1}; // Into the shadow map.
        float Shadow = 0;
    };

    enum class Kind
    {
        Lit,
        Flat,
        Shadow // Draws depth alone.
    };
    explicit ShaderProgram(Kind kind);
    ~ShaderProgram();
    ShaderProgram(const ShaderProgram&) = delete;
    ShaderProgram& operator=(const ShaderProgram&) = delete;

    void Use(const View& view) const;

private:
    GLuint m_Name;
};
