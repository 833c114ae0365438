/*
 * Keeps a file in two versions: Write moves the current one to the backup's name before it writes,
 * and Load falls back to that backup. They share m_NewestIsValid, which says whether the file on
 * disk may become the backup. It starts as false, so a Write without a Load before it overwrites
 * the file and leaves the backup alone.
 */
#include "engine/services/backed_up_file.h"

#include "base/format.h"
#include "base/log.h"

Files::Path BackedUpFile::Previous() const
{
    Files::Path previous = m_File;
    // Appends to the name itself, where the / operator would make a path inside a folder: "save"
    // becomes "save.previous".
    previous += ".previous";
    return previous;
}

bool BackedUpFile::Exists() const
{
    std::error_code ignored;
    return std::filesystem::exists(m_File, ignored) || std::filesystem::exists(Previous(), ignored);
}

void BackedUpFile::Load(const std::function<bool(const std::string& bytes)>& use)
{
    if (m_File.empty())
        return;
    const auto newest = Files::Read(m_File);
    // Stays false after a fallback, so the next Write replaces the damaged file and the backup
    // survives.
    m_NewestIsValid = newest && use(*newest);
    if (m_NewestIsValid)
        return;
    const auto previous = Files::Read(Previous());
    if (previous && use(*previous))
        Log::Warning(Format("{0} can't be used; the version before it steps in", m_File.filename().string()));
    else if (newest || previous)
        Log::Warning(Format("{0} can't be used, nor can a version before it", m_File.filename().string()));
}

bool BackedUpFile::Write(std::string_view bytes)
{
    if (m_File.empty())
        return true;
    if (m_NewestIsValid) { // A damaged file must not replace the good backup.
        std::error_code ignored;
        std::filesystem::rename(m_File, Previous(), ignored);
    }
    // After a failed write the flag is false, which keeps an incomplete file from being moved over
    // the backup next time.
    m_NewestIsValid = Files::WritePrivate(m_File, bytes);
    return m_NewestIsValid;
}
