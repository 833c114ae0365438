// Brings the account's action points up to date: see datacenters/action_points.h.
#pragma once

class ServerPlayer;

// Adds those that have regenerated, and returns how many the player has. Pay() and Grant() call it themselves.
int RecoverActionPoints(ServerPlayer& player);

// Sets the maximum of the player's level, and fills up to it.
void RefillActionPoints(ServerPlayer& player);
