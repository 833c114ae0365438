// One thing among what the player gets, and how many of it.
#pragma once

#include "net/protocol/codec.h"

namespace WLClient {

struct Reward
{
    std::int64_t Count = 0;
    std::int64_t ID = 0;
};

// Stands in messages as a list of these two, in numbers of different width. What a shorter list lacks is 0.
template <class Number> struct PackedReward : Reward
{
    static PackedReward Unpack(MessageReader& reader)
    {
        auto values = reader.Read<std::vector<Number>>();
        values.resize(2);
        return {{values[0], values[1]}};
    }
    void Pack(MessageWriter& writer) const
    {
        writer.Write(std::vector{static_cast<Number>(Count), static_cast<Number>(ID)});
    }
};

} // namespace WLClient
