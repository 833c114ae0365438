// Fire-and-forget reports: WLClient::Send(WLClient::NetRedisLog{...}).
#pragma once

#include "net/protocol/net_event_id.h"

#include <array>
#include <string>

namespace WLClient {

// A line of the server's log of player progress in guides and training.
struct NetRedisLog
{
    static constexpr auto Op = WLNetEventID::EVTID_SIG_REDISLOG;

    std::string category; // "TrainingProgress", "Guide"
    std::int64_t accID;
    std::int32_t stage;
    std::array<std::string, 5> texts = {}; // No spaces: they separate the line's fields.
    std::array<std::int32_t, 2> numbers = {};
};

// The player has signed in to the tournament service.
struct NetAmazonGameOnSessionUpdate
{
    static constexpr auto Op = WLNetEventID::EVTID_AMAZON_GAMEON_SESSION_UPDATE;

    std::string playerToken; // Empty unless the player has just been registered there.
    std::string sessionID;
};

} // namespace WLClient
