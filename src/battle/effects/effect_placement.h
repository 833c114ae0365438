// Where an effect of each position type goes, for a unit, a projectile or any other acting object.
#pragma once

#include "battle/effects/effect_agent_base.h"

namespace EffectPlacement {

// Null unless the type follows a point that the acting object has.
SceneObject* GetEffectParent(KSIPlayEffectAgent::POSITION_TYPE type, Component* acting);

// Leaves the effect as it is where the type names a point that the acting object lacks.
void SetEffectTransform(SceneObject& effect, KSIPlayEffectAgent::POSITION_TYPE type, Component* acting, Vec3 position);

} // namespace EffectPlacement
