#include "programs/starwatch/options.h"

#include "programs/parse_size.h"

#include <cstdlib>

const char* const Options::Usage = R"(usage: ./play [OPTION...]
  --headless        run without a window
  --until gallery   stop there
  --shot FILE.png   keep the last picture
  --size 540x960    of the window
  --data DIR        where settings and accounts are kept
)";

namespace {

Files::Path DefaultData()
{
    if (const char* shared = std::getenv("XDG_DATA_HOME"); shared && *shared)
        return Files::Path(shared) / "starwatch";
    const char* home = std::getenv("HOME");
    return Files::Path(home ? home : ".") / ".local/share/starwatch";
}

} // namespace

Options Options::Parse(int count, char** arguments)
{
    Options options;
    options.Data = DefaultData();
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
        else
            throw std::invalid_argument("there is no option " + name);
    }
    if (!options.Until.empty() && options.Until != "gallery")
        throw std::invalid_argument("--until knows gallery, not " + options.Until);
    return options;
}
