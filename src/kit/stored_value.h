// A described struct as JSON in the stored settings.
#pragma once

#include "base/log.h"
#include "engine/core/reflection/fields.h"
#include "engine/services/stored_settings.h"

template <class T> void StoreValue(std::string_view key, const T& value)
{
    StoredSettings::SetText(key, WriteValue(value).ToJson());
    StoredSettings::Save();
}

// If the value is missing or corrupt, the defaults are stored instead.
template <class T> T LoadStoredValue(std::string_view key)
{
    if (const std::string json = StoredSettings::Text(key); !json.empty())
        try {
            T value;
            ReadValue(value, DataNode::FromJson(json, std::string(key)));
            return value;
        } catch (const DataError& error) {
            Log::Warning(error.what());
        }
    StoreValue(key, T{});
    return {};
}
