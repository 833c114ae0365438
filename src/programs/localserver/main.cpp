// The server for playing on this machine. Once it can be reached, it tells where, a line for each of its parts:
//
//   web=http://127.0.0.1:40001/
//   login=127.0.0.1:40002
//   lobby=127.0.0.1:40003
//   battle=127.0.0.1:40004
#include "base/numbers.h"
#include "engine/core/package.h"
#include "server/content_service.h"
#include "server/game_server.h"

#include <cstdio>
#include <httplib.h>
#include <thread>

namespace {

constexpr const char* Usage = R"(usage: localserver --data DIR [OPTION...]
  --data DIR        where the accounts are kept
  --content DIR     the packed content to hand out
  --web-port N      0, which is the default everywhere: any free one
  --login-port N
  --lobby-port N
  --battle-port N
)";

constexpr const char* Loopback = "127.0.0.1"; // Nobody else is served.

struct Options
{
    std::uint16_t WebPort = 0;
    Files::Path Content = ::Content::ShippedFolder();
    GameServer::Options Game;

    static Options Parse(int count, char** arguments)
    {
        Options options;
        const std::map<std::string, std::uint16_t*> ports{{"--web-port", &options.WebPort},
                                                          {"--login-port", &options.Game.LoginPort},
                                                          {"--lobby-port", &options.Game.LobbyPort},
                                                          {"--battle-port", &options.Game.BattlePort}};
        for (int i = 1; i < count; i += 2) {
            const std::string name = arguments[i];
            if (i + 1 == count)
                throw std::invalid_argument(name + " needs a value");
            const std::string value = arguments[i + 1];
            const auto port = ports.find(name);
            const auto number = Numbers::ParseInt32(value);
            if (port != ports.end() && number && *number >= 0 && *number <= 65535)
                *port->second = static_cast<std::uint16_t>(*number);
            else if (name == "--content")
                options.Content = value;
            else if (name == "--data")
                options.Game.Data = value;
            else
                throw std::invalid_argument("there is no option " + name + " " + value);
        }
        if (options.Game.Data.empty())
            throw std::invalid_argument("--data is missing");
        return options;
    }
};

// Returns the port.
int Bind(httplib::Server& web, int port)
{
    web.set_socket_options([](socket_t socket) { // By default two servers could share a port.
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    if (port == 0)
        return web.bind_to_any_port(Loopback);
    if (!web.bind_to_port(Loopback, port))
        throw std::runtime_error("port " + std::to_string(port) + " is taken");
    return port;
}

void Tell(const char* part, const IPEndPoint& address)
{
    std::printf("%s=%s:%d\n", part, address.Address.c_str(), address.Port);
}

void Serve(Options options)
{
    options.Game.DataSheet = ReadDataSheet(options.Content);
    const SystemClock clock;
    GameServer game(options.Game, clock);

    httplib::Server web;
    ServeStartUp(web, game.LoginAddress(), game.LobbyAddress());
    ServeContent(web, options.Content);
    const int port = Bind(web, options.WebPort);
    const std::jthread webThread([&web](const std::stop_token& end) {
        const std::stop_callback stop(end, [&web] { web.stop(); }); // Should the game server fail.
        web.listen_after_bind();
    });

    std::printf("web=http://%s:%d/\n", Loopback, port);
    Tell("login", game.LoginAddress());
    Tell("lobby", game.LobbyAddress());
    Tell("battle", game.BattleAddress());
    std::fflush(stdout);

    while (true) {
        game.Step();
        game.Wait(0.02);
    }
}

} // namespace

int main(int count, char** arguments)
try {
    Serve(Options::Parse(count, arguments));
} catch (const std::invalid_argument& error) {
    std::fprintf(stderr, "%s\n%s", error.what(), Usage);
    return 2;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
