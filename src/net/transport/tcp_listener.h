// Accepts TCP connections.
#pragma once

#include "net/transport/frame_connection.h"
#include "net/transport/io_thread.h"

// Throws when the port is taken.
std::shared_ptr<FrameListener> ListenTcp(std::shared_ptr<IoThread> io, const IPEndPoint& address);
