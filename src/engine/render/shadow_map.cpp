/*
 * Keeps a depth texture drawn from the sun's direction and works out the projection for it. ToClip
 * fits the projection, Begin binds and clears the texture, the caller draws the casters, and Bind
 * then hands the result to the lit shader. Casters must be drawn with the same matrix that the
 * shader later uses for its lookups.
 */
#include "engine/render/shadow_map.h"

#include "engine/core/scene_object.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

struct Box
{
    // Starts inverted, so that the first point added sets both corners.
    Vec3 Low{std::numeric_limits<float>::max()}, High{std::numeric_limits<float>::lowest()};

    void Add(Vec3 point, float radius = 0)
    {
        Low = glm::min(Low, point - radius);
        High = glm::max(High, point + radius);
    }
};

} // namespace

ShadowMap::ShadowMap()
{
    glBindTexture(GL_TEXTURE_2D, m_Depth);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, Resolution, Resolution);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Makes a lookup return a comparison of depths, as sampler2DShadow needs. Linear filtering
    // then blends the results of neighbouring texels.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glBindFramebuffer(GL_FRAMEBUFFER, m_Framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, m_Depth, 0);
}

// There must be at least one sphere in `seen`, or the box of bodies stays inverted; DrawShadows
// returns before the call if there is none.
Mat4 ShadowMap::ToClip(const Quat& sunRotation, const Camera& camera, const Mat4& cameraToClip,
                       std::span<const SphereBounds> seen, std::span<const SphereBounds> all)
{
    // Undoes the sun's rotation, so that z grows along the light's path.
    const Mat4 toSun = glm::mat4_cast(glm::conjugate(sunRotation));
    const auto toSunPoint = [&](Vec3 point) { return Vec3(toSun * Vec4(point, 1)); };

    const Vec3 eye = camera.Object().WorldPosition(), forward = camera.Object().WorldRotation() * Vec3(0, 0, 1);
    const auto distance = [&](Vec3 point) { return glm::dot(point - eye, forward); };
    Box bodies;
    float farthest = camera.Near;
    for (const SphereBounds& bounds : seen) {
        bodies.Add(toSunPoint(bounds.Center), bounds.Radius);
        farthest = std::max(farthest, distance(bounds.Center) + bounds.Radius);
    }

    // The frustum's corners, cut off behind the last receiver.
    Box view;
    const Mat4 fromClip = glm::inverse(cameraToClip);
    // With Near 1, Far 101 and the last receiver ending at 26, this is 0.25: only the first
    // quarter of the frustum's depth counts.
    const float part = std::min((farthest - camera.Near) / (camera.Far - camera.Near), 1.0f);
    for (const float x : {-1.0f, 1.0f})
        for (const float y : {-1.0f, 1.0f}) {
            const Vec4 front = fromClip * Vec4(x, y, -1, 1), back = fromClip * Vec4(x, y, 1, 1);
            const Vec3 first = Vec3(front) / front.w, last = Vec3(back) / back.w;
            view.Add(toSunPoint(first));
            view.Add(toSunPoint(glm::mix(first, last, part)));
        }
    const Vec3 low = glm::max(bodies.Low, view.Low), high = glm::min(bodies.High, view.High);
    // Casters between the sun and the receivers may lie in front of the fitted box, but have to be
    // within the depth range to be drawn.
    float nearest = low.z;
    for (const SphereBounds& bounds : all)
        nearest = std::min(nearest, toSunPoint(bounds.Center).z - bounds.Radius);

    // The size changes in steps and the position snaps to texels, so that shadows don't shimmer when the camera moves.
    const float size = std::exp2(std::ceil(std::log2(std::max({high.x - low.x, high.y - low.y, 0.1f})) * 4) / 4);
    // An extent of 10, for example, gives a size of 2^3.5, about 11.31, and texels of about 0.011.
    // The lower limit of 0.1 keeps the logarithm defined when the boxes don't overlap.
    const float pixel = size / Resolution;
    const Vec2 middle = glm::floor(Vec2(low + high) / 2.0f / pixel) * pixel;
    const float half = size / 2;
    return glm::orthoLH_NO(middle.x - half, middle.x + half, middle.y - half, middle.y + half, nearest - 0.1f,
                           high.z + 0.1f) *
           toSun;
}

void ShadowMap::Begin()
{
    glBindFramebuffer(GL_FRAMEBUFFER, m_Framebuffer);
    glViewport(0, 0, Resolution, Resolution);
    // glClear leaves depth untouched while depth writes are off.
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

void ShadowMap::Bind() const
{
    // The unit that ShaderProgram assigns to u_ShadowMap. Unit 0 is made active again, so that
    // later binds don't replace the map.
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, m_Depth);
    glActiveTexture(GL_TEXTURE0);
}
