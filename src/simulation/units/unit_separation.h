// Separation: keeps real-time units from overlapping each other or the river, and inside the field. The shipped
// game doesn't use it: units pass through each other, and only their views keep apart.
#pragma once

class BattleSimulation;

// One step. Each of the three corrects its share of an overlap, as GameConfig's push factors say. The lighter unit
// gives way, two of the same weight share it, and one without weight collides with nothing.
void CollisionUpdate(BattleSimulation& battle);
