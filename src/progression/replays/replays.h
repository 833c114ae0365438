// Game records: the window that lists them (records_window.h), and what can be done with one. All of these run in the
// lobby's slot, and are dropped while it is busy.
#pragma once

#include "engine/core/routine.h"

#include <cstdint>
#include <functional>

namespace Replays {

void ShowReview();

// `record` is the serial of a GameRecord in the store; 0 does nothing.
void Replay(std::int64_t record);
Routine Do_Replay(std::int64_t record);

// Follows a running match from the side of that account.
void Watch(std::int64_t matchID, std::int64_t viewAccountID);
Routine Do_Watch(std::int64_t matchID, std::int64_t viewAccountID);

// Posts the record to the guild. The callback comes once the guild has it.
void Share(std::int64_t record, std::function<void()> onShared = nullptr);
bool IsShared(std::int64_t record); // From this device.
void ClearShared();

} // namespace Replays
