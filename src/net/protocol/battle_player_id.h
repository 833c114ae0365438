// Identifies one of a battle's up to four players.
#pragma once

#include "net/protocol/codec.h"

struct WLBattlePlayerID
{
    static constexpr int MaxPlayers = 4;

    std::uint8_t Side = 0;        // 0 or 1
    std::uint8_t IndexOfSide = 0; // 0 or 1

    // The first players of both sides come before the second ones.
    static constexpr WLBattlePlayerID FromIndex(int index)
    {
        return {static_cast<std::uint8_t>(index & 1), static_cast<std::uint8_t>(index >> 1 & 1)};
    }
    constexpr int Index() const { return IndexOfSide << 1 | Side; }

    static WLBattlePlayerID Unpack(MessageReader& reader) { return FromIndex(reader.UInt8()); }
    void Pack(MessageWriter& writer) const { writer.UInt8(static_cast<std::uint8_t>(Index())); }

    bool operator==(const WLBattlePlayerID&) const = default;
};
