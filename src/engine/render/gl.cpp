#include "engine/render/gl.h"

#include <stdexcept>

static unsigned s_Context = 0;

unsigned Gl::Context() { return s_Context; }
void Gl::Context(unsigned number) { s_Context = number; }

Gl::ColorBuffer::ColorBuffer(int width, int height) : Width(width), Height(height)
{
    glBindTexture(GL_TEXTURE_2D, Texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, Framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Texture, 0);
}

static GLuint CompileShader(GLenum kind, const std::string& source)
{
    const char* parts[] = {"#version 300 es\n", source.c_str()};
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char message[2000] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        throw std::runtime_error(std::string("a shader doesn't compile: ") + message);
    }
    return shader;
}

Gl::Program::Program(const std::string& vertexSource, const std::string& fragmentSource) : m_Name(glCreateProgram())
{
    for (const GLuint shader :
         {CompileShader(GL_VERTEX_SHADER, vertexSource), CompileShader(GL_FRAGMENT_SHADER, fragmentSource)})
    {
        glAttachShader(m_Name, shader);
        glDeleteShader(shader); // Takes effect when the program is deleted.
    }
    glLinkProgram(m_Name);
    GLint done = 0;
    glGetProgramiv(m_Name, GL_LINK_STATUS, &done);
    if (!done)
        throw std::runtime_error("a shader program doesn't link");
}
