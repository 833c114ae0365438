// A whole match as one text, to be replayed without asking a server. The shipped game doesn't use it.
#pragma once

#include "net/protocol/messages/player_data.h"
#include "net/protocol/turn_lists.h"

struct PackedGameRecord
{
    // All three throw on corrupt input.
    static std::string ToBase64(const CoreObjects::GameRecord& record);
    static PackedGameRecord FromBase64(std::string_view text);
    static PackedGameRecord FromMessage(std::string_view bytes);

    std::int32_t MatchID = 0;
    CoreObjects::EGameType GameType{};
    std::int32_t RandomSeed = 0;
    std::vector<WLNetPlayerData> Players;
    std::vector<KSLSActionList> Turns;
};
