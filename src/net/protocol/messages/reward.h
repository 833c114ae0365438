// One reward entry: an id and a count.
#pragma once

#include "net/protocol/codec.h"

namespace WLClient {

struct Reward
{
    std::int64_t Count = 0;
    std::int64_t ID = 0;
};

// Encoded as a list of these two numbers, whose width varies by message. Missing entries read as 0.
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
