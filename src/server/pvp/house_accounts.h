// Bot accounts. They populate the PVP board from the first arena to the last, so that a lone player has opponents. They
// gain and lose trophies by the clock alone.
#pragma once

#include <vector>

class GameServer;
class ServerPlayer;

namespace HouseAccounts {

// Creates them once for each database, and counts their matches up to this hour. Call it before you rank players,
// inside a transaction.
void CatchUp(GameServer& server);

bool Contains(const ServerPlayer& player);
std::vector<ServerPlayer*> All(GameServer& server); // After CatchUp().
ServerPlayer& CreateAnother(GameServer& server);    // Beyond those, a weak one.

} // namespace HouseAccounts
