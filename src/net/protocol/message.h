// A message of the server protocol is a plain struct with its opcode:
//
//   struct NetGetServerTimestamp
//   {
//       static constexpr auto Op = WLNetEventID::EVTID_GET_SERVER_TIMESTAMP;
//       using Answer = struct NetGetServerTimestampAck; // of a request
//   };
//   struct NetGetServerTimestampAck
//   {
//       static constexpr auto Op = WLNetEventID::EVTID_GET_SERVER_TIMESTAMP_ACK;
//       std::int64_t timestamp;
//   };
//
// Answers that carry only records needn't be written out: see messages/records_answer.h.
//
// On the wire a frame is the length of what follows, the opcode and the fields, as codec.h writes them.
#pragma once

#include "net/protocol/codec.h"
#include "net/protocol/net_event_id.h"

#include <algorithm>
#include <array>
#include <stdexcept>

constexpr std::size_t MaxFramePayload = 65534; // The largest payload that we send.

// Begins a frame and, once the fields are written, takes it. Throws std::length_error when it is too long.
void BeginFrame(MessageWriter& writer, std::int16_t op);
std::string TakeFrame(MessageWriter& writer);

template <class Message>
std::string PackFrame(const Message& message, const CoreObjectManager& records = CoreObjectManager::Instance())
{
    MessageWriter writer(records);
    BeginFrame(writer, Message::Op);
    writer.Write(message);
    return TakeFrame(writer);
}

// Messages of one direction.
template <class... Message> struct MessageList
{
    static constexpr std::size_t Size = sizeof...(Message);

    // Decodes a frame's content, without the length, and calls `receive(message)`. False when the list has no such
    // message; throws if the content is malformed. Trailing bytes are ignored.
    template <class Receive> static bool Dispatch(MessageReader& reader, Receive& receive)
    {
        static constexpr auto table = Table<Receive>();
        const std::int16_t op = reader.Int16();
        const auto found = std::ranges::lower_bound(table, op, {}, &Entry<Receive>::Op);
        if (found == table.end() || found->Op != op)
            return false;
        found->Read(reader, receive);
        return true;
    }

private:
    template <class Receive> struct Entry
    {
        std::int16_t Op;
        void (*Read)(MessageReader& reader, Receive& receive);
    };

    template <class Receive> static constexpr auto Table()
    {
        std::array<Entry<Receive>, Size> table{Entry<Receive>{
            Message::Op, [](MessageReader& reader, Receive& receive) { receive(reader.Read<Message>()); }}...};
        std::ranges::sort(table, {}, &Entry<Receive>::Op);
        if (std::ranges::adjacent_find(table, {}, &Entry<Receive>::Op) != table.end())
            throw std::logic_error("two messages have the same number"); // Causes a compile error.
        return table;
    }
};
