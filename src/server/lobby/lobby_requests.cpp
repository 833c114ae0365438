// The requests that the client sends on every lobby entry. A feature that implements one of these moves it into its own
// folder.
#include "net/protocol/messages/account.h"
#include "net/protocol/messages/map.h"
#include "server/requests.h"

using namespace WLClient;

namespace {

NetGetServerTimestampAck ServeGetServerTimestamp(ServerPlayer& player, const NetGetServerTimestamp&)
{
    return {player.Server.UtcSeconds()};
}
SERVE(ServeGetServerTimestamp);

} // namespace
