// A multisampled render target, resolved into a texture afterwards.
//
// Every target is drawn with its top row first, which is how textures are read and PNG files are written.
#pragma once

#include "engine/render/gl.h"

class DrawTarget
{
public:
    DrawTarget(int width, int height);

    static inline int MaxSamples = 4; // Samples per pixel, for targets created from now on. 0: no multisampling.

    int Width() const { return m_Resolved.Width; }
    int Height() const { return m_Resolved.Height; }

    void Begin();                             // Binds it.
    void Finish();                            // Resolves the samples into the texture.
    void Show(DrawTarget& other);             // Scaled to this one, which mustn't be multisampled. Binds this one.
    void CopyDepth(GLuint framebuffer) const; // Into one of the same size, with 24 bits of depth.
    GLuint Texture() const { return m_Resolved.Texture; }
    GLuint Finished() const { return m_Resolved.Framebuffer; } // The framebuffer behind the texture.

private:
    Gl::Renderbuffer m_Color, m_Depth;
    Gl::Framebuffer m_Samples;
    Gl::ColorBuffer m_Resolved;
};
