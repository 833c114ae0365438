#include "engine/ui/rect_part.h"

void RectPart::OnCreate() { RectTransform::Ensure(Object()); }
void RectPart::OnEnable() { NotifyTransform(); }
void RectPart::OnDisable() { NotifyTransform(); }
void RectPart::OnFieldChanged() { NotifyTransform(); }

void RectPart::NotifyTransform()
{
    if (RectTransform* transform = RectTransform::Of(Object()))
        transform->PartsChanged();
}
