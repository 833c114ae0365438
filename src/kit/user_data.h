// An in-memory key/value store for the life of the program.
#pragma once

#include "coreobjects/core_value.h"
#include "engine/core/event.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

class KSUserData
{
public:
    using Changed = Event<std::string, CoreValue, CoreValue>; // The key, the old value and the new one.
    Changed& OnDataChanged() { return *m_OnDataChanged; }

    bool HasData(std::string_view key) const { return m_Data.find(key) != m_Data.end(); }

    // As the type asked for; its default when there is no such value. Throws ConversionError on a string that isn't a
    // number.
    template <class T> T GetData(std::string_view key) const
    {
        const auto found = m_Data.find(key);
        return found == m_Data.end() ? T{} : found->second.template As<T>();
    }
    CoreValue GetData(std::string_view key) const { return HasData(key) ? m_Data.find(key)->second : CoreValue(); }
    std::vector<std::string> GetKeys() const
    {
        std::vector<std::string> keys;
        for (const auto& [key, value] : m_Data)
            keys.push_back(key);
        return keys;
    }

    // A number counts as changed whenever it is set, a text only when it differs.
    void SetData(std::string_view key, CoreValue value)
    {
        const auto [place, isNew] = m_Data.try_emplace(std::string(key));
        const bool isText = value.isNull() || value.type() == CoreValue::Type::String;
        const bool isSame =
            !isNew && isText && value.type() == place->second.type() && value.ToString() == place->second.ToString();
        const CoreValue old = std::exchange(place->second, value);
        if (!isSame)
            OnDataChanged()(std::string(key), old, std::move(value));
    }
    // Converted first, which may throw ConversionError. Null stays null.
    void SetData(std::string_view key, const CoreValue& value, CoreValue::Type type)
    {
        SetData(key, value.isNull() ? value : value.To(type));
    }
    bool RemoveData(std::string_view key) // False when there was none.
    {
        const auto found = m_Data.find(key);
        if (found == m_Data.end())
            return false;
        m_Data.erase(found);
        return true;
    }
    void ResetData() { *this = {}; } // Also forgets who listens.

private:
    std::map<std::string, CoreValue, std::less<>> m_Data;
    std::unique_ptr<Changed> m_OnDataChanged = std::make_unique<Changed>();
};

// A blackboard shared by the screens and the guide. Its keys are in kit/saved_keys.h; a guide may use others of its
// own.
inline KSUserData KSGameData;
