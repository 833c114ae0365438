// Keeps for a new installation whether the player was asked to rate the game.
#include "net/protocol/messages/tutorial.h"
#include "server/requests.h"

namespace {

WLClient::NetSetRateGameAck StoreRateGame(ServerPlayer& player, const WLClient::NetSetRateGame& request)
{
    constexpr std::size_t Longest = 200;
    RefuseUnless(request.RateGameData.size() <= Longest, WLClient::ErrorCode::ERROR_INVALID_PARAM);
    player.Account.RateGame(request.RateGameData);
    return {};
}
SERVE(StoreRateGame);

} // namespace
