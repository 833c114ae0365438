// The local server's web part on a port of this machine, answering on threads of its own: see content_service.h.
#pragma once

#include "base/files.h"
#include "net/transport/frame_connection.h"

#include <thread>

namespace httplib {
class Server;
}

class WebServer
{
public:
    struct Options
    {
        Files::Path Content; // The packed content to hand out.
        IPEndPoint Login, Lobby;
        std::uint16_t Port = 0; // 0: any free one.
    };

    explicit WebServer(const Options& options); // Throws when the port is taken.
    ~WebServer();

    std::string Url() const; // "http://127.0.0.1:40001/"

private:
    std::unique_ptr<httplib::Server> m_Server;
    int m_Port;
    std::thread m_Thread;
};
