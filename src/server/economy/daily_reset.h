// The daily reset at UTC midnight. Features add their steps with ON_NEW_DAY (server/hooks.h).
#pragma once

class GameServer;
class ServerPlayer;

// In epoch seconds; always in the future.
int NextMidnight(const GameServer& server);

// Runs the steps unless the player has had today's reset. The server calls it before each of the player's requests;
// call it yourself before you change daily counts on another occasion, such as the end of a match.
void ResetIfNewDay(ServerPlayer& player);
