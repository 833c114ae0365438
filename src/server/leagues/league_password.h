// A league's password. Only a salted digest is stored, and it is never sent.
#pragma once

#include <string>

class GameServer;
class ServerPlayer;
namespace CoreObjects {
class League;
}

namespace LeaguePassword {

void Set(GameServer& server, const CoreObjects::League& league, const std::string& password); // Empty: none.
bool IsSet(GameServer& server, const CoreObjects::League& league);

// Throws Refusal for a wrong password, and for a while after several of them.
void Check(const ServerPlayer& player, const CoreObjects::League& league, const std::string& password);

} // namespace LeaguePassword
