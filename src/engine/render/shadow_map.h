// The sun's shadow map.
#pragma once

#include "engine/graphics/drawing.h"
#include "engine/render/gl.h"

#include <span>

class ShadowMap
{
public:
    static constexpr int Resolution = 1024;

    ShadowMap();

    // The light's view-projection, fitted to the visible receivers and extended towards the sun to all casters. It
    // isn't flipped as other views are, so back faces are drawn, which avoids shadow acne.
    static Mat4 ToClip(const Quat& sunRotation, const Camera& camera, const Mat4& cameraToClip,
                       std::span<const SphereBounds> seen, std::span<const SphereBounds> all);

    void Begin();      // Binds it as the target.
    void Bind() const; // Binds it as a texture for the lit shader.

private:
    Gl::Texture m_Depth;
    Gl::Framebuffer m_Framebuffer;
};
