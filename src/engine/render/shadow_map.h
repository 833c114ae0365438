// How far the sun's light comes, as a picture of depths that lit surfaces look themselves up in.
#pragma once

#include "engine/graphics/drawing.h"
#include "engine/render/gl.h"

#include <span>

class ShadowMap
{
public:
    static constexpr int Resolution = 1024;

    ShadowMap();

    // Looks along the sun at what one camera sees of these, and as far towards the sun as anything throws a shadow. Not
    // turned over as views are, it takes the far sides of bodies, so that a lit side throws no shadow on itself.
    static Mat4 ToClip(const Quat& sunRotation, const Camera& camera, const Mat4& cameraToClip,
                       std::span<const Ball> seen, std::span<const Ball> all);

    void Begin();      // Draws into it from here on.
    void Bind() const; // For the lit shader to read.

private:
    Gl::Texture m_Depth;
    Gl::Framebuffer m_Framebuffer;
};
