// World and screen bounds of UI objects.
#pragma once

#include "engine/ui/rect_transform.h"

namespace RectTransformExtensions {

// The corners' bounding box in screen space (world space for a world-space canvas); empty for null. The layout has to
// be up to date.
Rect GetWorldRect(const RectTransform* transform);

} // namespace RectTransformExtensions
