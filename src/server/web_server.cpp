#include "server/web_server.h"

#include "base/format.h"
#include "server/content_service.h"

#include <httplib.h>

namespace {

constexpr const char* WebHost = "127.0.0.1"; // Nobody else is served.

// Returns the port.
int BindWeb(httplib::Server& web, int port)
{
    web.set_socket_options([](socket_t socket) { // By default two servers could share a port.
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    if (port == 0)
        return web.bind_to_any_port(WebHost);
    if (!web.bind_to_port(WebHost, port))
        throw std::runtime_error("port " + std::to_string(port) + " is taken");
    return port;
}

} // namespace

WebServer::WebServer(const Options& options)
    : m_Server(std::make_unique<httplib::Server>()), m_Port(BindWeb(*m_Server, options.Port))
{
    ServeStartUp(*m_Server, options.Login, options.Lobby);
    ServeContent(*m_Server, options.Content);
    m_Thread = std::thread([this] { m_Server->listen_after_bind(); });
    while (!m_Server->is_running()) // Before that, stop() would be ignored.
        std::this_thread::yield();
}

WebServer::~WebServer()
{
    m_Server->stop();
    m_Thread.join();
}

std::string WebServer::Url() const { return Format("http://{0}:{1}/", WebHost, m_Port); }
