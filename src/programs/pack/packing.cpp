#include "programs/pack/packing.h"

std::map<std::string, std::string> Packing::Take(std::string_view folder, std::string_view ending)
{
    std::map<std::string, std::string> taken;
    for (auto file = Files.lower_bound(std::string(folder)); file != Files.end() && file->first.starts_with(folder);) {
        const auto next = std::next(file);
        if (file->first.ends_with(ending))
            taken.insert(Files.extract(file));
        file = next;
    }
    return taken;
}
