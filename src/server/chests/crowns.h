// The chests that a player opens: those in the slots, the free one, the daily crown chest and the win streak's. This
// file fills the crown chest on victories.
#pragma once

class ServerPlayer;

void AddCrown(ServerPlayer& player); // Does nothing while the chest is full or claimed.
