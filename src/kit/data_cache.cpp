/*
 * Deletes the stored entries of one player before another takes over, first through the listeners
 * of OnClear, then directly, and saves once at the end.
 */
#include "kit/data_cache.h"

#include "kit/guide_flags.h"
#include "kit/saved_keys.h"

namespace KSDataCache {

Event<> OnClear;

void Clear(std::span<const std::string_view> deleteKeys)
{
    // Listeners come first, so they can still read the entries that are deleted below.
    OnClear();
    StoredSettings::Delete(KSGlobalDefine::SAVEKEY_LASTUSERPANELSTATE);
    StoredSettings::Delete(KSGlobalDefine::SAVEKEY_GUILD_LATEST_CHAT);
    StoredSettings::Delete(KSGlobalDefine::SAVEKEY_TRAINING);
    // This doesn't save by itself; it relies on the Save at the end.
    GuideFlags::ForgetAll();
    for (const std::string_view key : deleteKeys)
        StoredSettings::Delete(key);
    StoredSettings::Save();
}

} // namespace KSDataCache
