// One record of game data: a row of the data sheet or a piece of the player's state. record_class.h shows how the
// classes with typed fields are declared on top of it.
#pragma once

#include "coreobjects/field_values.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace KESTOVA::CoreObjects {

class CoreObject;

// Hears of every write to a field of the players' records, while the old value is still there.
class RecordObserver
{
public:
    virtual void BeforeWrite(CoreObject& record, std::size_t slot) = 0;

protected:
    ~RecordObserver() = default;
};

// Made by the store only, which also gives each record its id.
class CoreObject
{
public:
    CoreObject() = default;
    virtual ~CoreObject() = default;
    CoreObject(const CoreObject&) = delete;
    CoreObject& operator=(const CoreObject&) = delete;

    // Empty for records that stand outside the store, such as the views of other players.
    const CoreID& ID() const { return m_ID; }
    std::int64_t SerialNumber() const { return m_ID.ID; }
    std::int64_t baseID() const { return m_BaseID; }
    bool isDynamic() const { return m_ID.ID < 0; }
    bool isStatic() const { return !isDynamic(); }

    // By name, for readers that learn the field from data: the record's own value, else the default, else null.
    const CoreValue& getAttribute(std::string_view name) const;
    // None where the record holds no value of its own.
    const CoreValue* getOwnAttribute(std::string_view name) const;
    void setAttribute(std::string_view name, CoreValue value);

    // References whose category depends on the record's other fields. For all others the schema gives the category.
    virtual std::vector<CoreID> References() const { return {}; }

    // The records of its own category that it leads to, such as the skills that a skill triggers. Serials without a
    // record lead nowhere. links.h follows them.
    virtual std::vector<std::int64_t> Links() const { return {}; }

    const CoreSchema& Schema() const { return *m_Schema; }
    const FieldValues& Values() const { return m_Values; }

protected:
    template <class T> T ReadField(std::size_t slot) const
    {
        const CoreValue* const own = m_Values.At(slot);
        return (own ? *own : m_Schema->Default(slot)).template As<T>();
    }
    template <class T> void WriteField(std::size_t slot, T value)
    {
        if (m_Observer)
            m_Observer->BeforeWrite(*this, slot);
        m_Values.Set(slot, std::move(value));
    }

private:
    friend class CoreObjectManager;

    CoreID m_ID;
    std::int64_t m_BaseID = 0; // a second serial that the server sends along
    const CoreSchema* m_Schema = nullptr;
    FieldValues m_Values;
    RecordObserver* m_Observer = nullptr;
};

} // namespace KESTOVA::CoreObjects

using KESTOVA::CoreObjects::CoreObject;
