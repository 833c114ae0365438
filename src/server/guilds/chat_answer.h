// Everything that is offered in a guild's chat is answered by the whole chat.
#pragma once

#include "net/protocol/messages/guilds.h"

class ServerPlayer;

// The player must be in a guild.
WLClient::NetGuildChatAck ChatAnswer(ServerPlayer& player);
