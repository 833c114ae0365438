#include "programs/starwatch/options.h"

#include "base/format.h"
#include "driver/stops.h"
#include "programs/parse_size.h"

namespace {

LatLng ParsePosition(const std::string& text)
{
    const auto position = LatLng::Parse(text);
    if (!position)
        throw std::invalid_argument("'" + text + "' is no position such as 43.735,7.421");
    return *position;
}

} // namespace

std::string Options::Usage()
{
    return Format(R"(usage: ./play [OPTION...]
  --until PLACE     play up to there: {0}
  --headless        without a window; ends at that place, by default in the lobby
  --shot FILE.png   save the last picture; with --until, end there
  --size 540x960    of the window
  --data DIR        where settings, accounts and the log are kept; what only a new player sees needs an empty one
  --server URL      whom to play with; by default a server on this machine
  --link URL        follow a friend's invitation link
  --at LAT,LON      begin a simulated walk there; by default gpsd tells the position, or it begins in Monaco
  --tiles DIR       map tiles as Z/X/Y.pbf, tried before all others
  --tile-source URL a TileJSON document, for tiles that aren't at hand; "" for none
  --verbose         print the whole log, not only errors
  --help
)",
                  Stops::Names());
}

Options Options::Parse(int count, char** arguments)
{
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        const auto value = [&]() -> std::string {
            if (++i == count)
                throw std::invalid_argument(name + " needs a value");
            return arguments[i];
        };
        if (name == "--help" || name == "-h")
            options.Help = true;
        else if (name == "--verbose")
            options.Verbose = true;
        else if (name == "--headless")
            options.Headless = true;
        else if (name == "--until")
            options.Until = value();
        else if (name == "--shot")
            options.Shot = value();
        else if (name == "--size")
            options.Size = ParseSize(value());
        else if (name == "--data")
            options.Data = value();
        else if (name == "--server")
            options.Server = value();
        else if (name == "--link")
            options.Link = value();
        else if (name == "--tiles")
            options.Tiles = value();
        else if (name == "--tile-source")
            options.TileSource = value();
        else if (name == "--at")
            options.At = ParsePosition(value());
        else
            throw std::invalid_argument("there is no option " + name);
    }
    if (options.Help)
        return options;
    if (options.Headless && options.Until.empty())
        options.Until = "lobby"; // Otherwise it would run for ever.
    if (!options.Until.empty() && !Stops::Find(options.Until))
        throw std::invalid_argument("--until knows no place " + options.Until);
    if (options.Data.empty())
        throw std::invalid_argument("--data is missing");
    if (!options.Server.empty() && !options.Server.ends_with('/'))
        options.Server += '/';
    return options;
}
