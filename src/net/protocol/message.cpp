#include "net/protocol/message.h"

void BeginFrame(MessageWriter& writer, std::int16_t op)
{
    writer.UInt16(0); // The length, which TakeFrame() sets.
    writer.Int16(op);
}

std::string TakeFrame(MessageWriter& writer)
{
    std::string frame = writer.Take();
    const std::size_t length = frame.size() - 2;
    if (length > MaxFramePayload)
        throw std::length_error("a message is too long to be sent");
    frame[0] = static_cast<char>(length & 0xff);
    frame[1] = static_cast<char>(length >> 8);
    return frame;
}
