// A request that must take effect only once, however often a broken connection makes the client repeat it, carries a
// number that the client has chosen. It stands behind the message's fields, where a peer that doesn't know it ignores
// it.
#pragma once

#include "net/protocol/message.h"

inline void AppendRequestNumber(std::string& frame, std::int64_t number)
{
    ByteWriter content;
    content.Bytes(std::string_view(frame).substr(sizeof(std::uint16_t)));
    content.Int64(number);
    if (content.Data().size() > MaxFramePayload)
        throw std::length_error("a message is too long to be sent");
    ByteWriter numbered;
    numbered.UInt16(static_cast<std::uint16_t>(content.Data().size()));
    numbered.Bytes(content.Data());
    frame = numbered.Take();
}

// To be called after the message was read. 0: it has none.
inline std::int64_t ReadRequestNumber(MessageReader& reader)
{
    return reader.Left() == sizeof(std::int64_t) ? reader.Int64() : 0;
}
