// Runs one of the programs that were built with the tests, as a subprocess.
#pragma once

#include "base/format.h"
#include "tests/shell_command.h"

inline std::filesystem::path ProgramFolder() { return std::filesystem::read_symlink("/proc/self/exe").parent_path(); }

// The arguments are in shell syntax.
inline ProgramRun RunProgram(const std::string& name, const std::string& arguments)
{
    return RunCommand(Format("{0} {1}", Quoted(ProgramFolder() / name), arguments));
}

// The game with a server of its own, as ./play starts it.
inline ProgramRun RunGame(const std::string& arguments)
{
    return RunCommand(Format("{0} {1} {2}", Quoted(TOOLS "/run"), Quoted(ProgramFolder()), arguments));
}
