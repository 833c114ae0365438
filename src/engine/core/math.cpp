/*
 * Intersects and bounds rectangles, and converts between Euler angles, quaternions and matrices.
 * ToEuler is derived from the rotation order in FromEuler, so the two must change together.
 */
#include "engine/core/math.h"

#include <glm/common.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include <algorithm>
#include <cmath>

Rect Rect::Intersection(const Rect& other) const
{
    const Vec2 low = glm::max(Min, other.Min);
    // The clamp keeps separate rectangles from getting a negative size: spans 0 to 2 and 5 to 6
    // give size 0 at 5.
    return {low, glm::max(glm::min(Max(), other.Max()) - low, Vec2(0))};
}

Rect Rect::BoundsIn(const Mat4& space) const
{
    // Inverted bounds, so that the first corner sets both.
    Vec2 low(INFINITY), high(-INFINITY);
    for (const Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(1, 1)}) {
        // A w of 1 lets the matrix's translation apply.
        const Vec2 at(space * Vec4(Min + Size * corner, 0, 1));
        low = glm::min(low, at);
        high = glm::max(high, at);
    }
    return {low, high - low};
}

Quat FromEuler(Vec3 degrees)
{
    const Vec3 angles = glm::radians(degrees);
    return glm::angleAxis(angles.y, Vec3(0, 1, 0)) * glm::angleAxis(angles.x, Vec3(1, 0, 0)) *
           glm::angleAxis(angles.z, Vec3(0, 0, 1));
}

Vec3 ToEuler(const Quat& q)
{
    // Rounding can push the sine slightly past 1, where asin would return NaN.
    const float sinX = std::clamp(2 * (q.w * q.x - q.y * q.z), -1.0f, 1.0f);
    // The whole turn is then given to y, and z is 0.
    if (std::abs(sinX) > 0.99999f) // Gimbal lock: y and z rotate about the same axis.
        return glm::degrees(Vec3(std::asin(sinX), 2 * std::atan2(q.y, q.w), 0));
    return glm::degrees(Vec3(std::asin(sinX), std::atan2(2 * (q.x * q.z + q.w * q.y), 1 - 2 * (q.x * q.x + q.y * q.y)),
                             std::atan2(2 * (q.x * q.y + q.w * q.z), 1 - 2 * (q.x * q.x + q.z * q.z))));
}

Mat4 Compose(Vec3 position, const Quat& rotation, Vec3 scale)
{
    Mat4 result = glm::mat4_cast(rotation);
    // Scaling the columns applies the scale before the rotation, along the object's own axes.
    result[0] *= scale.x;
    result[1] *= scale.y;
    result[2] *= scale.z;
    result[3] = Vec4(position, 1);
    return result;
}
