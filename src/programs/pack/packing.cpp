#include "programs/pack/packing.h"

#include "base/log.h"
#include "base/strings.h"
#include "engine/core/reflection/data_node.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>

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

bool RunProgram(const std::vector<std::string>& command, const Files::Path& output)
{
    std::vector<char*> arguments;
    for (const std::string& argument : command)
        arguments.push_back(const_cast<char*>(argument.c_str()));
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    if (!output.empty())
        posix_spawn_file_actions_addopen(&actions, STDOUT_FILENO, output.c_str(), O_CREAT | O_TRUNC | O_WRONLY, 0644);
    pid_t child = 0;
    int status = -1;
    if (posix_spawnp(&child, arguments[0], &actions, nullptr, arguments.data(), environ) == 0)
        waitpid(child, &status, 0);
    posix_spawn_file_actions_destroy(&actions);
    return status == 0;
}
