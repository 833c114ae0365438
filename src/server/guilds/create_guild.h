// Makes a guild with these settings, led by the player. Throws Refusal unless each is one that the window offers, and
// the name is free.
#pragma once

#include "net/protocol/messages/guilds.h"

class ServerPlayer;

CoreObjects::Guild& CreateGuild(ServerPlayer& leader, const WLClient::NetGuildCreate& settings);
