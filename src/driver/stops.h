// The named checkpoints that `--until NAME` and Driver::Reach() lead to. Each feature has a file of them in the folder
// stops/, and they build on each other:
//
//   REGISTER_STOP("shop", [](Driver& game) {
//       game.Reach("lobby");
//       game.Tap("PageBar/Shop");
//       game.WaitFor("Shop/Stalls");
//   });
//
// `--shot` takes its screenshot the moment a stop returns, so end with game.Wait() if something is still animating.
#pragma once

#include "base/unique_name.h"
#include "driver/driver.h"

namespace Stops {

using Way = void (*)(Driver& game);

Way Find(std::string_view name); // None for an unknown name.
std::string Names();             // "gallery, lobby"

struct Registration
{
    Registration(std::string_view name, Way way);
};

} // namespace Stops

#define REGISTER_STOP(name, ...) static const Stops::Registration UNIQUE_NAME(s_Stop)(name, __VA_ARGS__)
