#include "engine/render/draw_target.h"

#include <algorithm>
#include <stdexcept>

DrawTarget::DrawTarget(int width, int height) : m_Resolved(width, height)
{
    GLint samples = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &samples);
    samples = std::min(samples, MaxSamples);

    glBindRenderbuffer(GL_RENDERBUFFER, m_Color);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
    glBindRenderbuffer(GL_RENDERBUFFER, m_Depth);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH_COMPONENT24, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, m_Samples);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, m_Color);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, m_Depth);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("the graphics device can't draw into a texture");
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);

    glBindFramebuffer(GL_FRAMEBUFFER, Finished());
    glClear(GL_COLOR_BUFFER_BIT);
}

void DrawTarget::Begin() { glBindFramebuffer(GL_FRAMEBUFFER, m_Samples); }

void DrawTarget::Show(DrawTarget& other)
{
    glBindFramebuffer(GL_READ_FRAMEBUFFER, other.m_Samples);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_Samples);
    glBlitFramebuffer(0, 0, other.Width(), other.Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_LINEAR);
    Begin();
}

void DrawTarget::CopyDepth(GLuint framebuffer) const
{
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Samples);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_DEPTH_BUFFER_BIT, GL_NEAREST);
}

void DrawTarget::Finish()
{
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Samples);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, Finished());
    glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}
