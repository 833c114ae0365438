// The rules of the game.
#pragma once

#include "coreobjects/records/game_config.h"
#include "datacenters/data_center.h"

namespace KSGameConfigDataCenter {

// The rules in force. The settings may name a set of their own.
inline const CoreObjects::GameConfig& GConfig()
{
    return CoreObjects::GameConfig::InForce(DataCenter::Outside.GameConfigID());
}

} // namespace KSGameConfigDataCenter
