// Which effects, sounds and shakes go with the simulation's events. They follow from the units' elements and the buffs'
// icons; a skill or buff can add its own by effect agents (see battle_effect.h).
#pragma once

#include "simulation/battle_events.h"

class BattleScene;
class UnitView;

namespace CombatEffects {

void Show(const BattleScene& scene, const BattleEvent& event);

// For a new view of a unit that has buffs already.
void ShowPersistentBuffs(const BattleScene& scene, UnitView& view);
// Call before removing a view that still has buffs.
void StopPersistentBuffs(const BattleScene& scene, UnitView& view);

} // namespace CombatEffects
