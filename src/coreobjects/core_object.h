// One record of game data: a row of the data sheet or a piece of the player's state. record_class.h shows how the
// classes with typed fields are declared on top of it.
#pragma once

#include "coreobjects/field_values.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace KESTOVA::CoreObjects {

class CoreObject;

// Notified of every write to a player record's field, before the old value is overwritten.
class RecordObserver
{
public:
    virtual void BeforeWrite(CoreObject& record, std::size_t slot) = 0;

protected:
    ~RecordObserver() = default;
};

// Created only by the store, which assigns each record its id.
class CoreObject
{
public:
    CoreObject() = default;
    virtual ~CoreObject() = default;
    CoreObject(const CoreObject&) = delete;
    CoreObject& operator=(const CoreObject&) = delete;

    // Empty for records outside the store, such as the views of other players.
    const CoreID& ID() const { return m_ID; }
    std::int64_t SerialNumber() const { return m_ID.ID; }
    std::int64_t baseID() const { return m_BaseID; }
    bool isDynamic() const { return m_ID.ID < 0; }
    bool isStatic() const { return !isDynamic(); }

    // Lookup by name, for data-driven code: the record's own value, else the default, else null.
    const CoreValue& getAttribute(std::string_view name) const;
    // Null if the record has no value of its own.
    const CoreValue* getOwnAttribute(std::string_view name) const;
    void setAttribute(std::string_view name, CoreValue value);

    // References whose category depends on the record's other fields. For all others the schema gives the category.
    virtual std::vector<CoreID> References() const { return {}; }

    // Linked records of the same category, such as the skills that a skill triggers. Dangling serials are ignored.
    // links.h follows the links.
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
