// The local server's HTTP service on a loopback port, with its own threads: see content_service.h and
// map/map_service.h.
#pragma once

#include "base/files.h"

#include <thread>

class GameServer;
namespace httplib {
class Server;
}

class WebServer
{
public:
    // Points clients to that server and serves the packed content. Port 0: any free one; throws when it is taken.
    WebServer(const GameServer& game, const Files::Path& content, std::uint16_t port = 0);
    ~WebServer();

    std::string Url() const; // "http://127.0.0.1:40001/"

private:
    std::unique_ptr<httplib::Server> m_Server;
    int m_Port;
    std::thread m_Thread;
};
