// Bot accounts. They populate the PVP board from the first arena to the last, so that a lone player has opponents.
#pragma once

#include <vector>

class GameServer;
class ServerPlayer;

namespace HouseAccounts {

// Once for each database, inside the caller's transaction.
void CreateIfMissing(GameServer& server);

bool Contains(const ServerPlayer& player);
std::vector<ServerPlayer*> All(GameServer& server); // They are created first if they are missing.
ServerPlayer& CreateAnother(GameServer& server);    // Beyond those, a weak one.

} // namespace HouseAccounts
