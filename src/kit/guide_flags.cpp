/*
 * Keeps the guide's progress in the stored settings. Reading and closing a flag both go through
 * SettingOf, so they reach the same entry, and the common prefix lets ForgetAll delete them
 * together.
 */
#include "kit/guide_flags.h"

#include "engine/services/stored_settings.h"

namespace GuideFlags {

constexpr std::string_view Prefix = "GuideSystem:";
constexpr std::string_view Closed = "close";

std::string SettingOf(std::string_view step)
{
    // "CardEvolution" becomes "GuideSystem:CardEvolution"; a key that already has the prefix stays
    // as it is.
    return std::string(step.starts_with(Prefix) ? "" : Prefix) + std::string(step);
}

// A missing setting or another value, such as "open", counts as not closed.
bool IsClosed(std::string_view step) { return StoredSettings::Text(SettingOf(step)) == Closed; }

void Close(std::string_view step)
{
    StoredSettings::SetText(SettingOf(step), Closed);
    StoredSettings::Save();
}

// Doesn't save, unlike Close: the caller has to.
void ForgetAll() { StoredSettings::DeleteAll(Prefix); }

} // namespace GuideFlags
