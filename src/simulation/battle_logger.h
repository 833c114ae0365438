// A trace of one battle, kept in memory and written when it is closed. Comparing the files of two devices shows where
// their simulations desynced; add Log() calls to narrow it down. The shipped game doesn't use it.
#pragma once

#include "base/files.h"

#include <cstdint>

class WLBattleLogger
{
public:
    enum class Kind
    {
        Battle, // against the AI: named by its start time instead of a match id
        Match,
        Watch,
        Replay
    };

    // The files go into the folder "Log" beside the data folder.
    explicit WLBattleLogger(const Files::Path& dataFolder) : m_Folder((dataFolder / "../Log").lexically_normal()) {}
    WLBattleLogger(const WLBattleLogger&) = delete;
    ~WLBattleLogger() { Close(); }

    // Closes a running log first. The time is in seconds since 1970.
    void Create(Kind kind, std::int64_t matchID, std::int64_t startTime);
    // Adds the line and where it was logged. Both do nothing while no log is running.
    void Log(std::string_view line, const char* file = __builtin_FILE(), const char* function = __builtin_FUNCTION(),
             int lineNumber = __builtin_LINE());
    // Adds the line to a second file, whose name ends in ".2".
    void LogPost(std::string_view line);
    void Close();

private:
    Files::Path m_Folder;
    std::string m_FileName; // empty: no log is running
    std::string m_Text;
    std::string m_PostText;
};
