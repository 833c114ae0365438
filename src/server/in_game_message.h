// Short notices that a player sees at once, wherever they are in the lobby.
#pragma once

#include "net/protocol/messages/friends.h"

class ServerPlayer;

// Sent after the commit; a player who is offline never gets it. The text is a row of the String table, and the
// arguments fill its placeholders.
void SendInGameMessage(ServerPlayer& player, WLClient::EInGameMsgType type, std::int64_t stringID,
                       const std::vector<std::string>& arguments = {});
// A plain text.
void SendInGameMessage(ServerPlayer& player, const std::string& text);
