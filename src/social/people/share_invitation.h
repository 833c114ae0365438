// Invites friends by the player's own link, through the device's share sheet.
#pragma once

#include "engine/core/routine.h"

#include <functional>
#include <string>

// The share sheet: the text, and the title of its list of programs. A desktop has none: it copies the text and shows
// it.
extern std::function<Routine(std::string text, std::string title)> ShareSheet;

Routine PerformInviteAndShare();
Routine ReportInvitation(); // Tells the server who has invited the player.
