/*
 * Arms guide flags and closes them when the matching deed is reported. The flag's state is stored,
 * but which deed closes it is held only in memory, one entry per type.
 */
#include "kit/guide_helper.h"

#include "base/format.h"
#include "base/log.h"
#include "engine/services/stored_settings.h"
#include "kit/guide_flags.h"

void GuideHelper::SetPrefsKey(KeyType type, std::string_view key, std::string_view checkString)
{
    m_KeyList[type] = {std::string(key), std::string(checkString)};
    // Overwrites an earlier "close", so a finished flag can be armed and closed again.
    StoredSettings::SetText(GuideFlags::SettingOf(key), "open");
    StoredSettings::Save();
    Log::Info(Format("[Guide] SetPrefsKey {0}, false", key));
}

bool GuideHelper::Check(KeyType type, std::string_view done)
{
    const auto armed = m_KeyList.find(type);
    // The entry stays in the list after its flag is closed; the last condition is what makes a
    // repeated deed return false.
    if (armed == m_KeyList.end() || armed->second.CheckString != done || GuideFlags::IsClosed(armed->second.Flag))
        return false;
    GuideFlags::Close(armed->second.Flag);
    Log::Info(Format("[Guide] SetPrefsKey {0}, true", armed->second.Flag));
    return true;
}
