// Writes the log to a file as well, each line with its time, for as long as it exists.
#pragma once

#include "base/files.h"
#include "base/log.h"

#include <fstream>

class LogFile
{
public:
    // The file of the run before is kept as NAME.old. A file that can't be written is no reason not to run.
    explicit LogFile(const Files::Path& file);

private:
    void Write(Log::Level level, std::string_view message);

    std::ofstream m_File;
    Log::Listening m_Listening;
};
