// Action points regenerate with time; the account holds them as of its ActionPointRefreshDate.
#pragma once

#include "coreobjects/records/player/account.h"

namespace ActionPoints {

int SecondsPerPoint();

// The player's action points at a time in epoch seconds.
int At(const CoreObjects::Account& account, std::int64_t now);

} // namespace ActionPoints
