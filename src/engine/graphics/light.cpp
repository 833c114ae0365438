/*
 * Registers Light by name; the enabled lights are kept by Stage.
 */
#include "engine/graphics/drawing.h"

REGISTER_COMPONENT(Light, "Light");
