// The server for playing on this machine.
#include "base/numbers.h"
#include "engine/core/package.h"
#include "server/content_service.h"

#include <cstdio>
#include <httplib.h>

namespace {

constexpr const char* Usage = R"(usage: localserver [OPTION...]
  --port N        0, which is the default: any free one
  --content DIR   the packed content to hand out
)";

struct Options
{
    int Port = 0;
    Files::Path Content = ::Content::ShippedFolder();

    static Options Parse(int count, char** arguments)
    {
        Options options;
        for (int i = 1; i < count; i += 2) {
            const std::string name = arguments[i];
            if (i + 1 == count)
                throw std::invalid_argument(name + " needs a value");
            const std::string value = arguments[i + 1];
            const auto number = Numbers::ParseInt32(value);
            if (name == "--port" && number && *number >= 0 && *number <= 65535)
                options.Port = *number;
            else if (name == "--content")
                options.Content = value;
            else
                throw std::invalid_argument("there is no option " + name + " " + value);
        }
        return options;
    }
};

} // namespace

int main(int count, char** arguments)
try {
    const Options options = Options::Parse(count, arguments);
    httplib::Server server;
    server.set_socket_options([](socket_t socket) { // By default two servers could share a port.
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    ServeContent(server, options.Content);
    constexpr const char* Loopback = "127.0.0.1"; // Nobody else is served.
    const int port = options.Port == 0 ? server.bind_to_any_port(Loopback) : options.Port;
    if (options.Port != 0 && !server.bind_to_port(Loopback, port))
        throw std::runtime_error("port " + std::to_string(port) + " is taken");
    std::printf("http://%s:%d/\n", Loopback, port);
    std::fflush(stdout);
    return server.listen_after_bind() ? 0 : 1;
} catch (const std::invalid_argument& error) {
    std::fprintf(stderr, "%s\n%s", error.what(), Usage);
    return 2;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
