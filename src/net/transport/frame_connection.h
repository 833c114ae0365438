// A TCP connection with length-prefixed frames (16 bits). An I/O thread frames incoming bytes and writes the queue; the
// owner polls for frames on its own thread. Backpressure: reading pauses while too much is queued.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

struct IPEndPoint
{
    std::string Address;
    std::uint16_t Port = 0;

    bool operator==(const IPEndPoint&) const = default;
};

class FrameConnection
{
public:
    enum class State
    {
        Connecting,
        Open,
        Closed // By either side, or never connected.
    };

    virtual ~FrameConnection() = default; // Closes it.

    virtual State Current() const = 0;

    // Queues a whole frame, length included, and never blocks.
    virtual void Send(std::string frame) = 0;
    virtual std::size_t UnsentBytes() const { return 0; } // Bytes queued but not yet written.

    // Pops the oldest frame, without its length. Frames received before a close can still be popped after it.
    virtual std::optional<std::string> Take() = 0;
    virtual bool HasFrames() const = 0;

    // True until the connection is closed and all its frames have been popped.
    bool Alive() const { return Current() == State::Open || HasFrames(); }

    // Closed immediately for the owner; queued data is still flushed to the peer.
    virtual void Close() = 0;

    virtual IPEndPoint Local() const = 0; // Empty unless open.
};

using FrameConnectionPtr = std::shared_ptr<FrameConnection>;

// A listening socket.
class FrameListener
{
public:
    virtual ~FrameListener() = default; // Stops listening.

    virtual std::uint16_t Port() const = 0;
    virtual FrameConnectionPtr Accept() = 0; // None when no connection is pending.
};
