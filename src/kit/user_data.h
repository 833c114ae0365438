// An in-memory key/value store for the life of the program.
#pragma once

#include "coreobjects/core_value.h"

#include <map>
#include <string>
#include <string_view>

class KSUserData
{
public:
    bool HasData(std::string_view key) const { return m_Data.find(key) != m_Data.end(); }

    // As the type asked for; its default when there is no such value. Throws ConversionError on a string that isn't a
    // number.
    template <class T> T GetData(std::string_view key) const
    {
        const auto found = m_Data.find(key);
        return found == m_Data.end() ? T{} : found->second.template As<T>();
    }
    void SetData(std::string_view key, CoreValue value) { m_Data.insert_or_assign(std::string(key), std::move(value)); }
    bool RemoveData(std::string_view key) // False when there was none.
    {
        const auto found = m_Data.find(key);
        if (found == m_Data.end())
            return false;
        m_Data.erase(found);
        return true;
    }

private:
    std::map<std::string, CoreValue, std::less<>> m_Data;
};

// A blackboard shared by the screens and the guide. Its keys are in kit/saved_keys.h; a guide may use others of its
// own.
inline KSUserData KSGameData;
