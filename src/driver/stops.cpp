#include "driver/stops.h"

namespace Stops {

static std::map<std::string_view, Way>& Registered()
{
    static std::map<std::string_view, Way> ways;
    return ways;
}

Registration::Registration(std::string_view name, Way way)
{
    if (!Registered().emplace(name, way).second)
        throw std::logic_error("the stop '" + std::string(name) + "' is registered twice");
}

Way Find(std::string_view name)
{
    const auto found = Registered().find(name);
    return found == Registered().end() ? nullptr : found->second;
}

std::string Names()
{
    std::string names;
    for (const auto& [name, way] : Registered())
        names.append(names.empty() ? "" : ", ").append(name);
    return names;
}

} // namespace Stops
