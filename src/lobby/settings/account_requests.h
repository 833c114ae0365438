// The settings: the player's switches, the language, and moving the account to another device. Here, what opens their
// windows and their requests, as work of the lobby.
#pragma once

#include <string>

void ShowSettingWindow();
void ShowLanguageWindow();
void ShowUsertermWindow();
void ShowTransferAccountWindow();

// Moves the account behind the code to this device, and starts over with it.
void SetTransferCode(std::string code);

// Sends a gift code, once, and tells how it went.
void PerformRedeem(std::string code);
