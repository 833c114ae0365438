#include "engine/ui/rect_part.h"

void RectPart::OnCreate() { RectTransform::Ensure(Object()); }
void RectPart::OnEnable() { TellTransform(); }
void RectPart::OnDisable() { TellTransform(); }
void RectPart::OnFieldChanged() { TellTransform(); }

void RectPart::TellTransform()
{
    if (RectTransform* transform = RectTransform::Of(Object()))
        transform->PartsChanged();
}
