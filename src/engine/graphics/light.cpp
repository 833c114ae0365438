#include "engine/graphics/drawing.h"

static const RegisterComponent<Light> registered("Light");
