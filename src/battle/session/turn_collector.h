// Buffers the turns that the server sends while no battle consumes them: those of a replay, and those that follow a
// check-in.
#pragma once

#include "engine/core/ref.h"
#include "net/protocol/turn_lists.h"

class TurnCollector final : public EngineObject
{
public:
    TurnCollector();

    std::vector<KSLSActionList> Turns;
};
