// Coming into a match.
#include "server/requests.h"
#include "server/server_client.h"

using namespace WLClient;

// Invitations aren't built yet, so none is open.
NetMatchInviteNotifyAck Serve(ServerPlayer&, const NetMatchInviteNotify&)
{
    throw Refusal{ErrorCode::ERROR_DATA_NOT_FOUND};
}

NetQueryUnfinishedGameAck Serve(ServerPlayer&, const NetQueryUnfinishedGame&)
{
    throw Refusal{ErrorCode::ERROR_DATA_NOT_FOUND};
}
