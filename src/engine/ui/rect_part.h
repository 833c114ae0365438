// Base of the components that affect the layout or appearance of the RectTransform on their object.
#pragma once

#include "engine/ui/rect_transform.h"

class RectPart : public Component
{
public:
    RectTransform& Transform() const { return *RectTransform::Of(Object()); }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFieldChanged() override;

private:
    friend class Canvas;
    void NotifyTransform();
    virtual void Join(CanvasNode& node) = 0; // Registers itself in the canvas node.
};
