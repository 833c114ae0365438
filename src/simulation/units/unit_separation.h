// Separation: keeps real-time units from overlapping each other or the river, and inside the field. No frame runs this
// step so far: units pass through each other.
#pragma once

class BattleSimulation;

// One step. Each of the three corrects its share of an overlap, as GameConfig's push factors say. The lighter unit
// gives way, two of the same weight share it, and one without weight collides with nothing.
void CollisionUpdate(BattleSimulation& battle);
