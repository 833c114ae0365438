/*
 * Computes curves, counts, distances, screen and canvas positions, what a camera sees, and how
 * segments and boxes meet. Nothing is kept between calls. The conversions and the camera tests
 * read the screen's size each time, so their results go stale when it changes. Both viewport tests
 * share one projection, including its treatment of points behind the camera.
 */
#include "kit/tools/math_tools.h"

#include "engine/graphics/drawing.h"
#include "engine/graphics/screen.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>
#include <glm/vector_relational.hpp>

#include <cmath>

namespace KSCoreTools {

Vec3 BezierCurve(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t)
{
    const float u = 1 - t;
    // The weights add up to 1: at t = 0.5 they are 1/8, 3/8, 3/8 and 1/8.
    return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
}

int MathFactorial(int n)
{
    // Unsigned, because overflow then wraps instead of being undefined. Below 2 the loop doesn't
    // run and the result is 1.
    std::uint32_t product = 1;
    for (int factor = 2; factor <= n; ++factor)
        product *= static_cast<std::uint32_t>(factor);
    return static_cast<int>(product);
}

// Factor by factor, since the factorials overflow long before the result does.
int MathCombinationFunction(int n, int m)
{
    // Starts at 0 when m is out of range, and the loop then doesn't run.
    std::int64_t count = m >= 0 && m <= n;
    // Takes the shorter side by symmetry. Multiplying first keeps each division exact: for 5 and 3
    // there are two rounds, 1 * 5 / 1 = 5 and 5 * 4 / 2 = 10.
    for (int i = 1; i <= std::min(m, n - m); ++i)
        count = count * (n - i + 1) / i;
    return static_cast<int>(count);
}

float HorizontalDistance(Vec3 position, Vec3 target, float offset1, float offset2)
{
    const Vec3 way = target - position;
    // With 3 and 4 along the axes and offsets 1 and 2, this is 25 - 1 - 4 = 20.
    const float squared = way.x * way.x + way.z * way.z - offset1 * offset1 - offset2 * offset2;
    return std::max(0.0f, std::nearbyint(squared * 100) / 100);
}

Vec3 MousePointToNGUI(Vec3 mouse, float width, float height)
{
    // On a screen 1000 wide, a mouse at 750 is 0.25 from the middle, which is 50 on a canvas 200
    // wide.
    const Vec2 part = Vec2(mouse) / Screen::Size() - Vec2(0.5f);
    return {part.x * width, part.y * height, 0};
}

Vec3 NGUIToScreenSpace(float width, float height) { return {Screen::Size() * Vec2(width, height), 0}; }

Vec3 NGUILocalToWorld(const SceneObject& object, const SceneObject* canvas)
{
    // The 0 in the fourth place leaves out the canvas's translation. Without a canvas or a parent,
    // the local position is returned as it is.
    return canvas && object.Parent() ? Vec3(glm::inverse(canvas->ToWorld()) * Vec4(object.WorldPosition(), 0))
                                     : object.Position();
}

} // namespace KSCoreTools

Vec2 WLExtensions::Rotate(Vec2 vector, float radians)
{
    const float cosine = std::cos(radians), sine = std::sin(radians);
    return {vector.x * cosine - vector.y * sine, vector.x * sine + vector.y * cosine};
}

namespace ApplicationUtility {

// From the lower left corner. A point behind the camera is negated, which takes it out of the viewport.
static Vec2 ViewportPoint(const Camera& camera, Vec3 position)
{
    // The aspect ratio is that of the camera's own part of the screen, not of the whole.
    const Vec2 size = Screen::Size() * Vec2(camera.Area.z, camera.Area.w);
    const Vec2 point = camera.PointOf(position, size.x / size.y);
    return Vec2(point.x, 1 - point.y) * ((camera.ToView() * Vec4(position, 1)).z < 0 ? -1.0f : 1.0f);
}

float GetViewDistance(const Camera& camera, Vec3 one, Vec3 other)
{
    return glm::distance(ViewportPoint(camera, one), ViewportPoint(camera, other));
}

bool IsInView(const Camera& camera, Vec3 point, float tolerateRange)
{
    // A point straight behind the camera comes out at -0.5, -0.5, a distance of 1 from the centre
    // on each axis, so a tolerance of 0.5 or more would let it in.
    const Vec2 fromCenter = glm::abs(ViewportPoint(camera, point) - 0.5f);
    return std::max(fromCenter.x, fromCenter.y) <= 0.5f + tolerateRange;
}

void FaceToCamera(SceneObject& object, const Camera& camera)
{
    // Dividing out the parent's rotation gives the object the camera's rotation in the world,
    // however its parent is turned.
    const Quat parent = object.Parent() ? object.Parent()->WorldRotation() : Quat(1, 0, 0, 0);
    object.Rotation(glm::inverse(parent) * camera.Object().WorldRotation());
}

} // namespace ApplicationUtility

namespace KSCollideDetect {

bool IsZero(float value) { return std::abs(value) < 1e-8f; }

bool IsParallel_LTL(Vec3 p1s, Vec3 p1e, Vec3 p2s, Vec3 p2e)
{
    return std::abs(glm::dot(glm::normalize(p1e - p1s), glm::normalize(p2e - p2s)) - 1) < 1e-6f;
}

bool IsSameSide_LTL(Vec3 p1s, Vec3 p1e, Vec3 p2s, Vec3 p2e)
{
    // Ends 2 and 5 ahead give a positive product; one ahead and one behind give a negative one. An
    // end level with p1s gives 0, which isn't the same side.
    return glm::dot(p2s - p1s, p1e - p1s) * glm::dot(p2e - p1s, p1e - p1s) > 0;
}

Vec3 LineToLine(Vec3 p1s, Vec3 p1e, Vec3 p2s, Vec3 p2e)
{
    return Vec3(IsParallel_LTL(p1s, p1e, p2s, p2e) || IsSameSide_LTL(p1s, p1e, p2s, p2e) ? 0.0f : 1.0f);
}

bool IsLineToLine(Vec3 p1s, Vec3 p1e, Vec3 p2s, Vec3 p2e, Vec3& point)
{
    const Vec3 a = p1e - p1s, b = p2e - p2s, c = p2s - p1s, normal = glm::cross(a, b);
    // Set before the tests, so a failed call overwrites the caller's point with zero.
    point = Vec3(0);
    if (glm::dot(c, normal) != 0 || normal == Vec3(0)) // Skew, or parallel.
        return false;
    // The share of the first segment at which they cross. For a = (4, 0, 0), b = (0, 2, 0) and c =
    // (1, -1, 0) it is 16 / 64 = 0.25.
    const float along = glm::dot(glm::cross(c, b), normal) / glm::dot(normal, normal);
    if (along < 0 || along > 1)
        return false;
    point = p1s + a * along;
    return true;
}

bool IsPointInAABB(Vec3 min, Vec3 max, Vec3 point)
{
    return glm::all(glm::lessThanEqual(min, point)) && glm::all(glm::lessThanEqual(point, max));
}

} // namespace KSCollideDetect
