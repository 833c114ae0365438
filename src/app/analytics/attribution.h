// Install attribution: milestones of a new player, some taps, and what is spent. All of it does nothing while the
// settings switch attribution off.
#pragma once

#include <string_view>

namespace KSAppsFlyer {

// Once events are allowed, reports "App Open" and passes on the push token as soon as there is one.
void Start();

bool Enabled();

void Log(std::string_view evtName);
void LogAccountCreation(); // waits for the policies, which the player may accept after the first login
void LogSoftCurrencyConsume(int value);
void LogHardCurrencyConsume(int value);

// Each is sent once per installation.
void TryLogFirstAchievement();
void TryLogPromptToPlayFirstGame();
void TryLogClickPlayFirstGame();
void TryLogTutorialComplete(); // only after the tutorial

} // namespace KSAppsFlyer
