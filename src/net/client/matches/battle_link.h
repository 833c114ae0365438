// The link between a running battle and its server. The player's commands go out by Send(NetSendAction{...}), a
// spectator's cheer by Send(NetMatchAudienceAction{...}).
#pragma once

#include "engine/core/event.h"
#include "net/client/matches/battle_data.h"
#include "net/client/request.h"

namespace WLClient {

// Events received during a battle.
struct BattleEvents
{
    Event<const KSLSActionList&> OnReceiveAction; // The next turn.
    Event<const KSMultiLSActionList&> OnReceiveMultiAction;

    // No more turns will come. The result is in WLBattleData.
    Event<> OnMatchOver;

    Event<WLBattlePlayerID, bool> OnPlayerConnectionChanged; // Whether the player is connected.
    Event<AudienceAction> OnCheer;
    Event<> OnWatchCountChanged;
};
inline BattleEvents& Battle() { return Session::Current().Get<BattleEvents>(); }

// Joins the match on the connected battle server and sets up WLBattleData. FAILED: the server has refused.
NetAsyncOperation CheckInMatch(const WLNetGameServerInfo& info);

// Completes when all players are ready; no timeout.
inline auto MatchStart() { return Ask(NetMatchStart{}, AsyncEventSimple::NO_TIMEOUT_ERROR); }

void Receive(NetMatchCheckInAck&& answer);
void Receive(NetRecvAction&& turn);
void Receive(NetRecvMultiAction&& turns);
void Receive(NetMatchOverAck&& result);
void Receive(NetMatchPlayerConnectionStateChanged&& change);
void Receive(NetMatchRecvAudienceAction&& cheer);
void Receive(NetMatchPropertyChanged&& change);

} // namespace WLClient
