// Mirrors the log to a file, with timestamps, for its lifetime.
#pragma once

#include "base/files.h"
#include "base/log.h"

#include <fstream>

class LogFile
{
public:
    // The previous run's file is kept as NAME.old, and so is a file that has grown too long. An unwritable file isn't
    // fatal.
    explicit LogFile(const Files::Path& file);

private:
    void Write(Log::Level level, std::string_view message);

    const Files::Path m_Path;
    std::ofstream m_File;
    Log::Listening m_Listening;
};
