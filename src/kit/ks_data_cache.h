// What one run or screen leaves for a later one on this device, such as what the player owned when he last saw it.
#pragma once

#include "base/log.h"
#include "engine/core/event.h"
#include "engine/core/fields.h"
#include "engine/services/stored_settings.h"

#include <optional>
#include <span>

namespace KSDataCache {

// Keeps a described struct as JSON under a key of the stored settings.
template <Described Record> void WriteCache(std::string_view key, const Record& record)
{
    StoredSettings::SetText(key, WriteValue(record).ToJson());
    StoredSettings::Save();
}

// Takes it out again; none when there is none, or none that can be read.
template <Described Record> std::optional<Record> TryPopCache(std::string_view key)
{
    const std::string json = StoredSettings::Text(key);
    if (json.empty())
        return std::nullopt;
    StoredSettings::Delete(key);
    StoredSettings::Save();
    try {
        Record record;
        ReadValue(record, DataNode::FromJson(json, std::string(key)));
        return record;
    } catch (const DataError& error) {
        Log::Warning(error.what());
        return std::nullopt;
    }
}

// Another player uses this device from now on: forgets what concerns the one before, and the keys given.
void Clear(std::span<const std::string_view> deleteKeys = {});

// What higher layers forget then: the account, notices that are due.
extern Event<> OnClear;

} // namespace KSDataCache
