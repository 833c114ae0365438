// The rules of the game.
#pragma once

#include "coreobjects/records/game_config.h"
#include "datacenters/data_center.h"

namespace KSGameConfigDataCenter {

// The rules in force. The client's settings may name a set of their own; other stores use the default one.
inline const CoreObjects::GameConfig& GConfig()
{
    const bool isClient = &CoreObjectManager::Current() == &CoreObjectManager::Instance();
    return CoreObjects::GameConfig::InForce(isClient ? DataCenter::Outside.GameConfigID() : 0);
}

// The rules that the server counts by, whatever the settings name: for prices, chests and rewards.
inline const CoreObjects::GameConfig& DefaultConfig() { return CoreObjects::GameConfig::InForce(0); }

} // namespace KSGameConfigDataCenter
