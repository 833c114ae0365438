// For a Follower that plays guides over many days.
#pragma once

#include "driver/driver.h"

#include <functional>
#include <set>
#include <string>

// Its AfterStep: midnight passes after each new step.
inline std::function<void(const std::string&)> MidnightAfterEachStep(Driver& game)
{
    return [&game, seen = std::set<std::string>()](const std::string& deed) mutable {
        if (seen.insert(deed).second)
            game.SkipPastMidnight();
    };
}
