// Players who were invited to the game by a link, and what both sides earn by that.
#pragma once

class ServerPlayer;

// The invited player has won a battle. After ten, both can collect tickets for the wheel.
void CountInvitedCrown(ServerPlayer& player);
