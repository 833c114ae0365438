// Shared login helpers: error messages for refusals, entering the lobby, and reconnecting.
//
//   auto shops = WLClient::GetShops(EShopType::All);
//   co_await shops;
//   if (shops.isLostConnection())
//       co_await WLClientAssistant::Reconnect(shops.error()); // then ask again
//
// After a kick, none of these routines returns.
#pragma once

#include "app/module_manager.h"
#include "kit/client_errors.h"
#include "net/client/request.h"

namespace WLClientAssistant {

// After a failed attempt to reach a server. A short outage is retried silently, behind the loading screen for longer
// and with that pause; then a dialog offers to retry or quit.
Routine WaitBeforeRetry(float seconds = 3);

WLClient::NetAsyncOperation ConnectToLogin();
WLClient::NetAsyncOperation ConnectToLobby();

// Reconnects and logs in again, retrying until it succeeds. Concurrent callers await the same attempt. Never returns
// when another module has to take over: the module switch ends it.
Routine Reconnect(WLClient::ErrorCode lastError);

// The same without asking for an unfinished match: how the lobby begins.
Routine EnterLobby(WLClient::ErrorCode lastError);

// A reconnect hasn't logged in yet, so the server would refuse a request. Reconnect() joins or restarts it.
bool IsLoginPending();

// Never returns: the change of the module ends it.
Routine GotoModule(WLModuleManager::Modules module);

// These return once the player has closed the message, which names the link where that was lost.
Routine ShowError(ClientErrors request, WLClient::ErrorCode error = WLClient::ErrorCode::FAILED);
// Shows why the login was refused; the other text is the fallback for unspecific codes. Opens the store if the game is
// out of date. A lost link is no refusal: see WaitBeforeRetry(). True when the player has confirmed it.
RoutineOf<bool> ShowRefusal(WLClient::ErrorCode error, std::string other);
Routine ShowUserKicked(); // Never returns: its button quits the game.

std::string OKButton();
std::string RetryButton();

} // namespace WLClientAssistant
