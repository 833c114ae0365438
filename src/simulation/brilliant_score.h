// Scores how worth watching a won match is.
#pragma once

#include "coreobjects/records/game_config.h"

class BattleSimulation;

// 0 unless the side is ahead. Close wins score most, and legendary cards add to it. Only a normal match that was played
// without interruption counts; the caller checks that.
double BrilliantScore(const BattleSimulation& battle, int side, const CoreObjects::GameConfig& config);
