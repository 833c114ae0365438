// What the avatar rides on the map. It is part of the player's outfit, but no battle or capture shows it.
#pragma once

#include "engine/core/scene_object.h"

namespace CoreObjects {
class Account;
class OutfitItem;
} // namespace CoreObjects

const CoreObjects::OutfitItem* RideOf(const CoreObjects::Account& account); // Null without one.

// Puts the ride under the character that an outfit loader has made below this object; null takes it away.
void ShowRide(SceneObject& outfitLoader, const CoreObjects::OutfitItem* ride);
