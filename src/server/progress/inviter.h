// The server's side of assigned missions and achievements. Here, the progress that one player makes for another.
#pragma once

class ServerPlayer;

// Call it when the player's trophies have changed. His first time in arena 2 counts for whoever has invited him.
void CreditInviter(ServerPlayer& player);
