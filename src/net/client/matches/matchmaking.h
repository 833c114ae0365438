// Matchmaking, resuming a match, and joining one as a spectator.
#pragma once

#include "engine/core/event.h"
#include "net/client/matches/battle_data.h"
#include "net/client/request.h"
#include "net/protocol/messages/matches.h"

#include <functional>

namespace WLClient {

// The app's callback for a found match: the lobby shows it. The match's server is in WLBattleData.
std::function<Routine()>& MatchHandler();

// Raised after the handler finishes, or immediately without one: the application loads the battle.
Event<>& OnMatchReady();

// Whether the player's deck is complete.
bool isMatchAvailable();

// Completes when a match is found.
NetAsyncOperation MatchRequest(MatchType type);

// Match 0 is the player's own unfinished one. ERROR_DATA_NOT_FOUND: there is no such match.
NetAsyncOperation MatchResume(std::int64_t matchId, WLBattleData::Attribute attribute);

// For matches by invitation. Call ExpectMatch() before the request that may lead to a match, so that the notice isn't
// missed when it comes before WaitMatched().
void ExpectMatch();
void StopExpectingMatch(); // Ends the wait with DISCARD.
NetAsyncOperation WaitMatched();

// Whether the player left the queue in time, after the cancel was sent (or could not be): with
// ERROR_MATCH_ALREADY_REGISTERED the battle begins.
NetAsyncOperation LeaveMatchWait(bool cancelSent);

inline NetAsyncOperation CancelMatch() { return LeaveMatchWait(Send(NetCancelMatch{})); }

void Receive(NetMatchedAck&& notice);
void Receive(NetQueryUnfinishedGameAck&& answer);

} // namespace WLClient
