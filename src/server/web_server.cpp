#include "server/web_server.h"

#include "base/format.h"
#include "server/content_service.h"
#include "server/game_server.h"
#include "server/map/map_service.h"

#include <future>
#include <httplib.h>

namespace {

constexpr const char* WebHost = "127.0.0.1"; // Loopback only.

// With a fixed pool, as many slow connections as it has threads would block everybody else.
class ThreadPerConnection final : public httplib::TaskQueue
{
public:
    using Result = decltype(std::declval<TaskQueue&>().enqueue({})); // void or bool, by the library's version.

    Result enqueue(std::function<void()> serve) override
    {
        m_Running.remove_if([](const std::future<void>& running) {
            return running.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        });
        m_Running.push_back(std::async(std::launch::async, std::move(serve)));
        return static_cast<Result>(true);
    }
    void shutdown() override { m_Running.clear(); } // Joins each thread.

private:
    std::list<std::future<void>> m_Running;
};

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

// Web pages could otherwise send requests from the browser of somebody who plays on this machine. No game sends these
// headers.
httplib::Server::HandlerResponse RefuseWebPages(const httplib::Request& request, httplib::Response& response)
{
    const std::string site = request.get_header_value("Sec-Fetch-Site"); // "none": typed into the address bar.
    if (!request.has_header("Origin") && (site.empty() || site == "none"))
        return httplib::Server::HandlerResponse::Unhandled;
    response.status = 403;
    return httplib::Server::HandlerResponse::Handled;
}

} // namespace

WebServer::WebServer(const GameServer& game, const Files::Path& content, std::uint16_t port)
    : m_Server(std::make_unique<httplib::Server>()), m_Port(BindWeb(*m_Server, port))
{
    constexpr std::size_t MaxBody = 64 * 1024;
    m_Server->new_task_queue = [] { return new ThreadPerConnection; };
    m_Server->set_payload_max_length(MaxBody);
    m_Server->set_pre_routing_handler(RefuseWebPages);
    ServeStartUp(*m_Server, game.LoginAddress(), game.LobbyAddress(), game.ID());
    ServeTiles(*m_Server, game.Tiles);
    ServePlaceReports(*m_Server, game.DataFolder / "place-reports.jsonl");
    // Last: it matches any path. Packages that are built from now on may need newer code and tables than this server's,
    // and those of the games that play on it.
    ServeContent(*m_Server, content, ReadPackageList(content));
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
