#include "engine/ui/mask.h"

#include "engine/ui/canvas_node.h"

static const RegisterComponent<Mask> registered("Mask");

void Mask::Join(CanvasNode& node) { node.Masks = this; }
