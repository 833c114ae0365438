// World and screen bounds of UI objects.
#pragma once

#include "engine/ui/rect_transform.h"

namespace RectTransformExtensions {

// What the corners span on the screen (or in the world, for a canvas that stands there); empty for none. The layout has
// to be up to date.
Rect GetWorldRect(const RectTransform* transform);

} // namespace RectTransformExtensions
