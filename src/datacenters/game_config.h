// Access to the game's config.
#pragma once

#include "coreobjects/records/game_config.h"
#include "datacenters/data_center.h"

namespace KSGameConfigDataCenter {

// The active config. The client's settings may select their own; other stores use the default one.
inline const CoreObjects::GameConfig& GConfig()
{
    const bool isClient = &CoreObjectManager::Current() == &CoreObjectManager::Instance();
    return CoreObjects::GameConfig::InForce(isClient ? DataCenter::Outside.GameConfigID() : 0);
}

// The config that the server uses, whatever the settings select: for prices, chests and rewards.
inline const CoreObjects::GameConfig& DefaultConfig() { return CoreObjects::GameConfig::InForce(0); }

} // namespace KSGameConfigDataCenter
