// A small persistent cache between runs and screens, such as the balances that the player saw last.
#pragma once

#include "base/log.h"
#include "engine/core/event.h"
#include "engine/core/reflection/fields.h"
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

// Nullopt if it is missing or unparsable.
template <Described Record> std::optional<Record> ReadCache(std::string_view key)
{
    const std::string json = StoredSettings::Text(key);
    if (json.empty())
        return std::nullopt;
    try {
        Record record;
        ReadValue(record, DataNode::FromJson(json, std::string(key)));
        return record;
    } catch (const DataError& error) {
        Log::Warning(error.what());
        return std::nullopt;
    }
}

// The same, and deletes it.
template <Described Record> std::optional<Record> TryPopCache(std::string_view key)
{
    std::optional<Record> record = ReadCache<Record>(key);
    StoredSettings::Delete(key);
    StoredSettings::Save();
    return record;
}

// The player has changed: clears the previous player's entries, and the keys given.
void Clear(std::span<const std::string_view> deleteKeys = {});

// For higher layers to clear theirs: the account, pending notifications.
extern Event<> OnClear;

} // namespace KSDataCache
