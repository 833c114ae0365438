// Runs a shell command as a subprocess.
#pragma once

#include "base/strings.h"

#include <array>
#include <cstdio>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <sys/wait.h>

struct ProgramRun
{
    int Status = 0;
    std::string Output; // Its stdout and stderr.
};

inline ProgramRun RunCommand(const std::string& command)
{
    std::FILE* pipe = popen((command + " 2>&1").c_str(), "r");
    if (!pipe)
        throw std::runtime_error("the shell can't be started");
    ProgramRun run;
    std::array<char, 4096> piece;
    while (const std::size_t count = std::fread(piece.data(), 1, piece.size(), pipe))
        run.Output.append(piece.data(), count);
    run.Status = WEXITSTATUS(pclose(pipe));
    return run;
}

// A path for a command line: the checkout may be in any folder.
inline std::string Quoted(const std::filesystem::path& path)
{
    return "'" + Strings::Replace(path.string(), "'", "'\\''") + "'";
}
