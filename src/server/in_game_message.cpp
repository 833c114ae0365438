#include "server/in_game_message.h"

#include "server/server_client.h"

#include <nlohmann/json.hpp>

using nlohmann::json;
using WLClient::EInGameMsgType;

namespace {

void SendNotice(ServerPlayer& player, EInGameMsgType type, json message)
{
    message["T"] = type;
    player.Send(WLClient::NetInGameMsgAck{type, message.dump(-1, ' ', false, json::error_handler_t::replace)});
}

} // namespace

void SendInGameMessage(ServerPlayer& player, EInGameMsgType type, std::int64_t stringID,
                       const std::vector<std::string>& arguments)
{
    SendNotice(player, type, {{"S", stringID}, {"A", arguments}});
}

void SendInGameMessage(ServerPlayer& player, const std::string& text)
{
    SendNotice(player, EInGameMsgType::Message, {{"M", text}});
}
