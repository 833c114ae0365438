#include "engine/ui/mask.h"

#include "engine/ui/canvas_node.h"

REGISTER_COMPONENT(Mask, "Mask");

void Mask::Join(CanvasNode& node) { node.Masks = this; }
