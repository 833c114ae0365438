// Small maths that the engine's vectors don't cover: ranges, curves, searches, flags, and what a camera sees.
// The shipped game doesn't use them.
#pragma once

#include "engine/core/scene_object.h"
#include "kit/chance.h"

#include <type_traits>

class Camera;

namespace KSCoreTools {

constexpr float PlusMinusOneToZeroOne(float value) { return (value + 1) / 2; }
constexpr float ZeroOneToPlusMinusOne(float value) { return value * 2 - 1; }

Vec3 BezierCurve(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);
int MathFactorial(int n); // Fits up to 12.
int MathCombinationFunction(int n, int m);

// Squared, on the ground, less both squared offsets; rounded to hundredths and never negative.
float HorizontalDistance(Vec3 position, Vec3 target, float offset1, float offset2);

// Between the screen and a canvas of a given size. Canvas points are measured from its middle.
Vec3 MousePointToNGUI(Vec3 mouse, float width, float height);
Vec3 NGUIToScreenSpace(float width, float height);                           // For parts of the screen's size.
Vec3 NGUILocalToWorld(const SceneObject& object, const SceneObject* canvas); // Turned and scaled, but not moved.

// Enumerations as sets of flags.
template <class Flags> constexpr auto BitsOf(Flags flags) { return static_cast<std::underlying_type_t<Flags>>(flags); }
template <class Flags> constexpr bool Has(Flags flags, Flags all)
{
    return (BitsOf(flags) & BitsOf(all)) == BitsOf(all);
}
template <class Flags> constexpr Flags Add(Flags flags, Flags more) { return Flags(BitsOf(flags) | BitsOf(more)); }
template <class Flags> constexpr Flags Remove(Flags flags, Flags less) { return Flags(BitsOf(flags) & ~BitsOf(less)); }

} // namespace KSCoreTools

namespace WLExtensions {

Vec2 Rotate(Vec2 vector, float radians); // Counter-clockwise.

// Binary search over indices. `compare(index)` is negative, 0 or positive as that element is below, at or above the
// wanted one.
template <class Compare> int LowerBound(int lower, int upper, Compare compare)
{
    while (lower < upper) {
        const int middle = lower + (upper - lower) / 2;
        if (compare(middle) < 0)
            lower = middle + 1;
        else
            upper = middle;
    }
    return upper;
}
template <class Compare> int LowerBound(int upper, Compare compare) { return LowerBound(0, upper, compare); }
template <class Compare> int BinarySearch(int upper, Compare compare) // The first match, or -1.
{
    const int found = LowerBound(upper, compare);
    return found < upper && compare(found) == 0 ? found : -1;
}

} // namespace WLExtensions

namespace ApplicationUtility {

// In viewport units: 0 to 1 on both axes.
float GetViewDistance(const Camera& camera, Vec3 one, Vec3 other);
bool IsInView(const Camera& camera, Vec3 point, float tolerateRange);
void FaceToCamera(SceneObject& object, const Camera& camera);

// -1 for an empty list.
template <class T> int GetRandomListIndex(const std::vector<T>& list)
{
    return list.empty() ? -1 : Chance::Below(static_cast<int>(list.size()));
}

} // namespace ApplicationUtility

// Tests between line segments, each given by its start and end.
namespace KSCollideDetect {

bool IsZero(float value);
bool IsParallel_LTL(Vec3 p1s, Vec3 p1e, Vec3 p2s, Vec3 p2e); // Opposite directions don't count.
bool IsSameSide_LTL(Vec3 p1s, Vec3 p1e, Vec3 p2s, Vec3 p2e); // The second lies wholly ahead of or behind p1s.
Vec3 LineToLine(Vec3 p1s, Vec3 p1e, Vec3 p2s, Vec3 p2e);     // Zero in either case above, otherwise 1, 1, 1.
// Where the line through the second segment crosses the first segment.
bool IsLineToLine(Vec3 p1s, Vec3 p1e, Vec3 p2s, Vec3 p2e, Vec3& point);
bool IsPointInAABB(Vec3 min, Vec3 max, Vec3 point); // Bounds included.

} // namespace KSCollideDetect
