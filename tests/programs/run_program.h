// Runs one of the programs that were built with the tests, as a person would.
#pragma once

#include "base/format.h"

#include <array>
#include <cstdio>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <sys/wait.h>

struct ProgramRun
{
    int Status = 0;
    std::string Output; // All that it printed, errors included.
};

// The arguments as a shell takes them.
inline ProgramRun RunProgram(const std::string& name, const std::string& arguments)
{
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe").replace_filename(name);
    std::FILE* pipe = popen(Format("'{0}' {1} 2>&1", program.string(), arguments).c_str(), "r");
    if (!pipe)
        throw std::runtime_error("the shell can't be started");
    ProgramRun run;
    std::array<char, 4096> piece;
    while (const std::size_t count = std::fread(piece.data(), 1, piece.size(), pipe))
        run.Output.append(piece.data(), count);
    run.Status = WEXITSTATUS(pclose(pipe));
    return run;
}
