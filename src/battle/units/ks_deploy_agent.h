// Spawns the units of a played card.
#pragma once

#include "battle/engine/byte2.h"
#include "net/protocol/battle_player_id.h"

class BattleSimulation;
struct DeckCard;

namespace KSDeployAgent {

// In formation around the cell. A building that doesn't fit there takes the nearest free spot, and blocks its cells
// until it dies. The card must have a unit.
void Depoly(BattleSimulation& battle, WLBattlePlayerID player, const DeckCard& card, Byte2 cell);

} // namespace KSDeployAgent
