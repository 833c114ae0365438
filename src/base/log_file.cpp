/*
 * Registers as a log listener, so Write() runs under the log's mutex and needs none of its own.
 * The file is rotated at the start and once it has passed 8 MiB.
 */
#include "base/log_file.h"

#include <ctime>
#include <iomanip>

static std::ofstream StartLogFile(const Files::Path& file)
{
    std::error_code ignored;
    std::filesystem::create_directories(file.parent_path(), ignored);
    std::filesystem::rename(file, Files::Path(file) += ".old", ignored);
    return std::ofstream(file);
}

// m_Listening must stay the last member: it registers after the stream opens and unregisters
// before it closes.
LogFile::LogFile(const Files::Path& file)
    : m_Path(file), m_File(StartLogFile(file)),
      m_Listening([this](Log::Level level, std::string_view message) { Write(level, message); })
{
}

void LogFile::Write(Log::Level level, std::string_view message)
{
    constexpr std::streamoff MaxSize = 8 << 20;
    if (m_File.tellp() > MaxSize)
        m_File = StartLogFile(m_Path);
    const std::time_t now = std::time(nullptr);
    std::tm utc{};
    gmtime_r(&now, &utc);
    // Flushed per line, so a crash loses nothing.
    m_File << std::put_time(&utc, "%FT%TZ ") << Log::Line(level, message) << std::flush;
}
