// Players' names. Each is unique, whatever its case.
#pragma once

#include <string>
#include <string_view>

class GameServer;
class ServerPlayer;

// 2 to 12 letters and digits of any script, and no forbidden word.
bool IsPlayerName(std::string_view name);

// Names the player so, or nearly so when another has the name.
void GivePlayerName(ServerPlayer& player, std::string_view name);
