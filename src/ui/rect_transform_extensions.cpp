#include "ui/rect_transform_extensions.h"

Rect RectTransformExtensions::GetWorldRect(const RectTransform* transform)
{
    return transform ? transform->Area().BoundsIn(transform->Object().ToWorld()) : Rect();
}
