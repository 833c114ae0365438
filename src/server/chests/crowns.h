// The chests that a player opens: those in the slots, the free one, the daily crown chest and the win streak's. Here,
// how victories fill the crown chest.
#pragma once

class ServerPlayer;

void AddCrown(ServerPlayer& player); // Nothing while the chest is full or claimed.
