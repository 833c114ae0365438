// Clips its object and the descendants to the object's rectangle. Hit testing is clipped too.
#pragma once

#include "engine/ui/rect_part.h"

class Mask final : public RectPart
{
private:
    void Join(CanvasNode& node) override;
};
