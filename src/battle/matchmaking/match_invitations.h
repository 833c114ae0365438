// Inviting another player to a match, and answering an invitation. A client has one at a time, in
// WLClient::MatchInviteInfo().
#pragma once

#include "coreobjects/records/player/matches.h"

namespace MatchInvitations {

// NonMatchGame: a friendly match against the other. NormalGame2v2: as partners. Closing the window withdraws it.
void InviteMatch(CoreObjects::EGameType type, std::int64_t accountID);
void InviteCancel();

void ShowReceived();  // Now, or later.
void ShowLater();     // Once the player can see it.
void AcceptMatch();   // Waits for the lobby's slot: an answer that is dropped would leave the inviter waiting.
void InvitedCancel(); // At once, before another invitation takes its place.

} // namespace MatchInvitations
