#include "programs/starwatch/options.h"

#include "programs/parse_size.h"

const char* const Options::Usage = R"(usage: ./play [OPTION...]
  --headless        run without a window
  --until PLACE     stop there: gallery or lobby
  --shot FILE.png   keep the last picture
  --size 540x960    of the window
  --data DIR        where settings and accounts are kept
  --server URL      whom to play with; by default a server on this machine
)";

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
        if (name == "--headless")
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
        else
            throw std::invalid_argument("there is no option " + name);
    }
    if (!options.Until.empty() && options.Until != "gallery" && options.Until != "lobby")
        throw std::invalid_argument("--until knows gallery and lobby, not " + options.Until);
    if (options.Data.empty())
        throw std::invalid_argument("--data is missing");
    return options;
}
