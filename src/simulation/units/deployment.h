// Spawns the units of a played card.
#pragma once

#include "net/protocol/battle_player_id.h"
#include "simulation/byte2.h"

class BattleSimulation;
struct DeckCard;

namespace KSDeployAgent {

// In formation around the cell. A building that doesn't fit there takes the nearest free spot, and blocks its cells
// until it dies. The card must have a unit.
void Depoly(BattleSimulation& battle, WLBattlePlayerID player, const DeckCard& card, Byte2 cell);

} // namespace KSDeployAgent
