// Battles against another player's deck, played by the AI.
#pragma once

#include "net/client/matches/battle_data.h"
#include "net/client/request.h"

namespace WLClient {

// The answer names the opponent's deck; the empty id: there is none.
inline auto PVPPreBattle(std::int64_t opponentAccID) { return Ask(NetPVPPreBattle{opponentAccID}); }
inline NetAsyncOperation PVPRequest(std::int64_t opponentAccID) { return Ask(NetPVPRequest{opponentAccID}); }
inline auto PVPResult(CoreObjects::EBattleResult result, std::int64_t opponentAccID)
{
    return Ask(NetPVPResult{result, opponentAccID});
}

void Receive(NetPVPPreBattleAck&& answer);
void Receive(NetPVPRequestAck&& answer);

} // namespace WLClient
