// The server's side of assigned missions and achievements. This file credits the player's inviter.
#pragma once

class ServerPlayer;

// Call it when the player's trophies have changed. Reaching arena 2 for the first time counts for the player's inviter.
void CreditInviter(ServerPlayer& player);
