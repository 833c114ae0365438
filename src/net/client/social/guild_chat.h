// The guild's chat, with the cards and friendly matches that members ask for and offer there. Each request returns the
// chat's entries.
#pragma once

#include "net/client/request.h"
#include "net/protocol/messages/guilds.h"

namespace WLClient {

using GuildChatOperation = NetAsyncOperationOf<NetGuildChatAck>;

// How many members of the guild are online, as of the last chat answer.
int GuildOnline();

// Posting takes the message's JSON text; a query takes none.
GuildChatOperation GuildChat(EGuildChatOperation operation, std::string msg);

GuildChatOperation GuildDonateRequest(std::int64_t cardID);
GuildChatOperation GuildDonate(std::int64_t accID, std::int64_t cardID, int number);

GuildChatOperation GuildMatchInvite(CoreObjects::EGameType gameType);
GuildChatOperation GuildMatchInviteCancel();
GuildChatOperation GuildMatchInviteJoin(int roomID);

void Receive(NetGuildChatAck&& answer);

} // namespace WLClient
