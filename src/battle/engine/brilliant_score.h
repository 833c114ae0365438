// How much a won match is worth showing to others.
#pragma once

#include "coreobjects/records/game_config.h"

class BattleSimulation;

// 0 unless the side is ahead. Close wins score most, and legendary cards add to it. Only a normal match that was played
// without a break counts, which is for the caller to see to.
double BrilliantScore(const BattleSimulation& battle, int side, const CoreObjects::GameConfig& config);
