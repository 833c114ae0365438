// The players' leagues. Each is a League record, which its participants are subscribed to. It begins and ends by the
// clock alone, so nothing has to run for that, and a restart changes nothing. It is deleted once the last participant
// has collected the prizes.
#pragma once

#include "coreobjects/records/player/matches.h"
#include "net/protocol/messages/leagues.h"

class GameServer;
class ServerPlayer;

namespace Leagues {

using CoreObjects::League;

// Null where there is no such league, or the player is in none.
League* Find(GameServer& server, std::int64_t id);
League* Of(const ServerPlayer& player);

int EndOf(const League& league); // In epoch seconds.
bool HasBegun(const GameServer& server, const League& league);
bool HasFinished(const GameServer& server, const League& league);
bool IsRunning(const GameServer& server, const League& league);

// Frees the titles of finished leagues, and replaces a finished league of house accounts by a new one. Call it before
// looking for leagues or titles.
void CatchUp(GameServer& server);

// These two throw Refusal unless each setting is one that the window offers.
League& Create(const ServerPlayer& host, const WLClient::NetLeagueCreate& settings);
void Change(GameServer& server, League& league, const WLClient::NetLeagueEditInfo& changes);
void Schedule(GameServer& server, League& league, int start, int duration);

void Host(ServerPlayer& player, const League& league); // He still has to join one of its groups.
void Join(ServerPlayer& player, League& league, int group);
void Leave(ServerPlayer& player); // Only a finished league.

// Those that begin or run, with the most time left first.
std::vector<League*> Open(GameServer& server, std::size_t count);

} // namespace Leagues
