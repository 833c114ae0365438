// Opening TCP connections; see frame_connection.h for their use.
#pragma once

#include "net/transport/frame_connection.h"
#include "net/transport/io_thread.h"

#include <asio/ip/tcp.hpp>

FrameConnectionPtr ConnectTcp(std::shared_ptr<IoThread> io, const IPEndPoint& peer);

// Wraps a socket that a listener has accepted; on the I/O thread.
FrameConnectionPtr AdoptTcp(std::shared_ptr<IoThread> io, asio::ip::tcp::socket socket);

IPEndPoint ToEndPoint(const asio::ip::tcp::endpoint& from);
