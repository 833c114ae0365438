// The settings: the player's switches, the language, and moving the account to another device. This file has their
// window openers and requests, which run in the lobby's slot.
#pragma once

#include <string>
#include <string_view>

void ShowSettingWindow();
void ShowLanguageWindow();
void ShowUsertermWindow();
void ShowTransferAccountWindow();

// Moves the account behind the code to this device, and restarts with it.
void SetTransferCode(std::string code);

// Opens a mail to the support with the account, the version and the device. The subject's {0} is the account.
void OpenSupportMail(std::string_view subject);

// Sends a gift code once, and shows the result.
void PerformRedeem(std::string code);
