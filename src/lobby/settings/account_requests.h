// The settings: the player's switches, the language, and moving the account to another device. This file has their
// window openers and requests, which run in the lobby's slot.
#pragma once

#include <string>

void ShowSettingWindow();
void ShowLanguageWindow();
void ShowUsertermWindow();
void ShowTransferAccountWindow();

// Moves the account behind the code to this device, and restarts with it.
void SetTransferCode(std::string code);

// Sends a gift code once, and shows the result.
void PerformRedeem(std::string code);
