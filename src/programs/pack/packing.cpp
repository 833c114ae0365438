#include "programs/pack/packing.h"

#include "base/log.h"
#include "base/strings.h"
#include "engine/core/reflection/data_node.h"

void Packing::Try(const std::string& path, const std::function<void()>& step)
{
    const Log::Listening listening([&](Log::Level level, std::string_view message) {
        if (level == Log::Level::Info || message.find(" is faulty: ") != message.npos)
            return; // An invalid asset of another file is checked as well.
        const bool placed = Files.contains(std::string(message.substr(0, message.find(':'))));
        Faults.insert((placed ? "" : path + ": ") + std::string(message));
    });
    try {
        step();
    } catch (const DataError& error) { // Carries its own file and line.
        for (const std::string_view fault : Strings::Split(error.what(), '\n'))
            Faults.emplace(fault);
    } catch (const std::exception& error) {
        Faults.insert(path + ": " + error.what());
    }
}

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

void RemoveAllBut(const std::set<Files::Path>& kept, const Files::Path& folder)
{
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (!kept.contains(entry.path()))
            std::filesystem::remove(entry.path());
}
