// Everything that is offered in a guild's chat is answered by the whole chat.
#pragma once

#include "net/protocol/messages/guilds.h"

class ServerPlayer;

// Throws Refusal for a player without a guild.
WLClient::NetGuildChatAck ChatAnswer(ServerPlayer& player);
