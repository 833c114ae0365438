// RAII wrappers for OpenGL ES 3 objects.
#pragma once

#include <GLES3/gl3.h>

#include <string>
#include <utility>

namespace Gl {

// The id of the open context, 0 without one. Objects of a closed context were destroyed with it.
unsigned Context();
void Context(unsigned number);

template <void (*Make)(GLsizei, GLuint*), void (*Free)(GLsizei, const GLuint*)> class Owned
{
public:
    Owned() : m_Context(Gl::Context()) { Make(1, &m_Name); }
    ~Owned()
    {
        if (m_Name && m_Context == Gl::Context())
            Free(1, &m_Name);
    }
    Owned(Owned&& other) noexcept : m_Name(std::exchange(other.m_Name, 0)), m_Context(other.m_Context) {}
    Owned& operator=(Owned&& other) noexcept
    {
        std::swap(m_Name, other.m_Name);
        std::swap(m_Context, other.m_Context);
        return *this;
    }
    operator GLuint() const { return m_Name; }

private:
    GLuint m_Name = 0;
    unsigned m_Context;
};

using Buffer = Owned<glGenBuffers, glDeleteBuffers>;
using VertexArray = Owned<glGenVertexArrays, glDeleteVertexArrays>;
using Texture = Owned<glGenTextures, glDeleteTextures>;
using Sampler = Owned<glGenSamplers, glDeleteSamplers>;
using Framebuffer = Owned<glGenFramebuffers, glDeleteFramebuffers>;
using Renderbuffer = Owned<glGenRenderbuffers, glDeleteRenderbuffers>;

// An RGBA texture with the framebuffer that draws into it. Both are left bound.
struct ColorBuffer
{
    ColorBuffer(int width, int height);

    int Width, Height;
    Gl::Texture Texture;
    Gl::Framebuffer Framebuffer;
};

// A linked shader program. The sources come without their version line; one that doesn't compile throws.
class Program
{
public:
    Program(const std::string& vertexSource, const std::string& fragmentSource);
    ~Program() { glDeleteProgram(m_Name); }
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
    operator GLuint() const { return m_Name; }

private:
    GLuint m_Name;
};

} // namespace Gl
