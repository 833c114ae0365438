// Every message of the protocol. To add one, write its struct into a file under messages/ and its name in here.
#pragma once

#include "net/protocol/message.h"
#include "net/protocol/messages/connection.h"
#include "net/protocol/messages/login.h"

namespace WLClient {

using ClientMessages = MessageList< //
    NetLogin, NetGetRCode, NetMemberLogin, NetGetSocialInfo, NetCheckVersion, NetGetPlayerInfo, NetGetPlayerUpdateInfo,
    NetGetServerTimestamp, NetPing>;

using ServerMessages = MessageList< //
    NetGetRCodeAck, NetMemberLoginAck, NetGetSocialInfoAck, NetCheckVersionAck, NetGetPlayerInfoAck,
    NetGetPlayerUpdateInfoAck, NetUniversalRequestAck, NetGetServerTimestampAck, NetUserKickAck, NetPong>;

} // namespace WLClient
