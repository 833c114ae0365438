// The lockstep command stream, turn by turn, as the battle server relays it and replays store it.
#pragma once

#include "net/protocol/action_word.h"

// The actions of one turn in execution order.
struct KSLSActionList
{
    std::vector<KSLSAction> ActionList;

    // Prefixed by a one-byte count.
    static KSLSActionList Unpack(MessageReader& reader);
    void Pack(MessageWriter& writer) const;

    bool operator==(const KSLSActionList&) const = default;
};

// Several turns of a match at once.
struct KSMultiLSActionList
{
    std::int32_t MatchID = 0;
    std::vector<KSLSActionList> MultiActionList;

    static KSMultiLSActionList Unpack(MessageReader& reader);
    void Pack(MessageWriter& writer) const;

    // The count, then the turns; up to 127 empty ones in a row take one byte. Throws when the count is wrong.
    static std::vector<KSLSActionList> UnpackTurnData(MessageReader& reader);
    // Throws when a turn has more than 127 actions.
    static void PackTurnData(MessageWriter& writer, const std::vector<KSLSActionList>& turns);
};
