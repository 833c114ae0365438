// How a battle between two players changes trophies.
#pragma once

class ServerPlayer;

// What the winner gains and the loser loses, by the trophies that each had before.
int TrophiesAtStake(int winner, int loser);

// Never below 0. Keeps the player's records up to date, and returns the actual change.
int MoveTrophies(ServerPlayer& player, int change);
