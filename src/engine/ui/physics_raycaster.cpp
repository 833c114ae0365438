#include "engine/ui/physics_raycaster.h"

REGISTER_COMPONENT(PhysicsRaycaster, "PhysicsRaycaster");
REGISTER_COMPONENT(TapTarget, "TapTarget");
