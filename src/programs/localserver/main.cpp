// The server for playing on this machine. Once it is listening, it prints the address of each service:
//
//   web=http://127.0.0.1:40001/
//   login=127.0.0.1:40002
//   lobby=127.0.0.1:40003
//   battle=127.0.0.1:40004
#include "base/format.h"
#include "base/log_file.h"
#include "base/numbers.h"
#include "engine/core/assets/package.h"
#include "server/content_service.h"
#include "server/game_server.h"
#include "server/web_server.h"

#include <sys/resource.h>

#include <csignal>
#include <cstdio>

namespace {

constexpr const char* Usage = R"(usage: localserver --data DIR [OPTION...]
  --data DIR        where the accounts are kept
  --content DIR     the packed content to hand out
  --tiles DIR       map tiles as Z/X/Y.pbf, tried before all others
  --tile-source URL a TileJSON document, for tiles that aren't at hand; "" for none
  --web-port N      by default any free one; the ports below follow from it: N + 1 and so on
  --login-port N
  --lobby-port N
  --battle-port N
  --verbose         print the whole log, not only errors
)";

struct Options
{
    bool Verbose = false;
    std::uint16_t WebPort = 0;
    Files::Path Content = ::Content::ShippedFolder();
    GameServer::Options Game;

    static Options Parse(int count, char** arguments)
    {
        Options options;
        options.Game.Tiles.URL = TileStore::DefaultSource;
        const std::map<std::string, std::uint16_t*> ports{{"--web-port", &options.WebPort},
                                                          {"--login-port", &options.Game.LoginPort},
                                                          {"--lobby-port", &options.Game.LobbyPort},
                                                          {"--battle-port", &options.Game.BattlePort}};
        for (int i = 1; i < count; ++i) {
            const std::string name = arguments[i];
            if (name == "--help" || name == "-h") {
                std::printf("%s", Usage);
                std::exit(0);
            }
            if (name == "--verbose") {
                options.Verbose = true;
                continue;
            }
            if (++i == count)
                throw std::invalid_argument(name + " needs a value");
            const std::string value = arguments[i];
            const auto port = ports.find(name);
            const auto number = Numbers::ParseInt32(value);
            if (port != ports.end() && number && *number >= 0 && *number <= 65535)
                *port->second = static_cast<std::uint16_t>(*number);
            else if (name == "--content")
                options.Content = options.Game.Tiles.Content = value;
            else if (name == "--tiles")
                options.Game.Tiles.Folder = value;
            else if (name == "--tile-source")
                options.Game.Tiles.URL = value;
            else if (name == "--data")
                options.Game.Data = value;
            else
                throw std::invalid_argument(Format("there is no option {0} {1}", name, value));
        }
        // A server that is started again by the same line is found again by the games that know its ports.
        int next = options.WebPort;
        for (std::uint16_t* port : {&options.Game.LoginPort, &options.Game.LobbyPort, &options.Game.BattlePort})
            if (++next <= 65535 && options.WebPort != 0 && *port == 0)
                *port = static_cast<std::uint16_t>(next);
        if (options.Game.Data.empty())
            throw std::invalid_argument("--data is missing");
        return options;
    }
};

void PrintAddress(const char* part, const IPEndPoint& address)
{
    std::printf("%s=%s:%d\n", part, address.Address.c_str(), address.Port);
}

// Each connection is an open file, of which a process may usually have 1,024 unless it asks for more.
void AllowManyConnections()
{
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

volatile std::sig_atomic_t IsEnding = 0;

void End(int) { IsEnding = 1; }

void Serve(Options options)
{
    AllowManyConnections();
    Log::ToStandardError(options.Verbose ? Log::Level::Info : Log::Level::Error);
    options.Game.DataSheet = ReadDataSheet(options.Content);
    const SystemClock clock;
    GameServer game(options.Game, clock);
    const LogFile logFile(options.Game.Data / "localserver.log"); // Only now do we hold the folder's lock.

    const WebServer web(game, options.Content, options.WebPort);

    std::printf("web=%s\n", web.Url().c_str());
    PrintAddress("login", game.LoginAddress());
    PrintAddress("lobby", game.LobbyAddress());
    PrintAddress("battle", game.BattleAddress());
    std::fflush(stdout);

    for (const int signal : {SIGHUP, SIGINT, SIGTERM})
        if (std::signal(signal, End) == SIG_IGN) // Ignored from the start: then it is for the game.
            std::signal(signal, SIG_IGN);
    while (IsEnding == 0) {
        game.Step();
        game.Wait(0.02);
    }
    game.Close();
    std::_Exit(0); // Doesn't wait for downloads.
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
