// Clips what lies on and below its object to the object's rectangle. Pointers don't meet what is clipped away.
#pragma once

#include "engine/ui/rect_part.h"

class Mask final : public RectPart
{
private:
    void Join(CanvasNode& node) override;
};
