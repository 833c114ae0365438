/*
 * Collects two texts in memory between Create() and Close(), which writes them out. The file name
 * doubles as the sign that a log is running.
 */
#include "simulation/battle_logger.h"

#include "base/dates.h"
#include "base/format.h"
#include "base/strings.h"

#include <utility>

void WLBattleLogger::Create(Kind kind, std::int64_t matchID, std::int64_t startTime)
{
    Close();
    constexpr std::string_view KindNames[] = {"Battle", "Match", "Watch", "Replay"};
    const std::string time = Strings::Replace(Strings::Replace(Dates::ToText(startTime), ":", ""), " ", "(") + ")";
    const std::string id = Strings::Replace(std::to_string(matchID), "-", "");
    m_FileName = Format("{0}@{1}.log", KindNames[static_cast<int>(kind)], kind == Kind::Battle ? time : id);
}

void WLBattleLogger::Log(std::string_view line, const char* file, const char* function, int lineNumber)
{
    if (!m_FileName.empty())
        m_Text += Format("{0}\n\tat (line:{1:0000}) {2}.{3}\n", line, lineNumber, Files::Path(file).stem().string(),
                         function);
}

void WLBattleLogger::LogPost(std::string_view line)
{
    if (!m_FileName.empty())
        m_PostText.append(line).push_back('\n');
}

void WLBattleLogger::Close()
{
    // The name is cleared first, so a second Close(), such as the destructor's, writes nothing.
    // The main file is written even when empty, the second only if it has text.
    const std::string name = std::exchange(m_FileName, {});
    if (name.empty())
        return;
    Files::Write(m_Folder / name, std::exchange(m_Text, {}));
    if (!m_PostText.empty())
        Files::Write(m_Folder / (name + ".2"), std::exchange(m_PostText, {}));
}
