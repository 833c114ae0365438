// The store of all records: the rows of the data sheet, and the player's state as the server sends it.
#pragma once

#include "coreobjects/core_object.h"
#include "coreobjects/name_map.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace KESTOVA::CoreObjects {

struct DataSheet;

// The rows of a category in the order of the data sheet, for a range-based for loop.
template <class T> class Rows
{
public:
    class Iterator
    {
    public:
        explicit Iterator(CoreObject* const* at) : m_At(at) {}
        T* operator*() const { return dynamic_cast<T*>(*m_At); }
        Iterator& operator++()
        {
            ++m_At;
            return *this;
        }
        bool operator==(const Iterator&) const = default;

    private:
        CoreObject* const* m_At;
    };

    explicit Rows(const std::vector<CoreObject*>* rows) : m_Rows(rows) {}

    Iterator begin() const { return Iterator(m_Rows ? m_Rows->data() : nullptr); }
    Iterator end() const { return Iterator(m_Rows ? m_Rows->data() + m_Rows->size() : nullptr); }
    std::size_t size() const { return m_Rows ? m_Rows->size() : 0; }
    bool empty() const { return size() == 0; }

private:
    const std::vector<CoreObject*>* m_Rows;
};

// Main thread only. Records live, and keep their address, until unload().
class CoreObjectManager
{
public:
    // The client's own store. The local server has another one.
    static CoreObjectManager& Instance();

    CoreObjectManager();
    ~CoreObjectManager();

    // The first data sheet fills the store, each later one is merged into it. One that is damaged changes nothing: it
    // is logged and the result is false.
    bool loadBinary(std::string_view image);
    bool loaded() const { return m_Loaded; }
    void unload();

    // Grows with every data sheet and every unload(): what was made from the rows is to be made anew.
    std::int64_t revision() const { return m_Revision; }

    // None when there is no such record or it is of another class; but a negative serial names the player's state,
    // which is made from the defaults at the first look.
    template <class T = CoreObject> T* getCoreObject(std::string_view category, std::int64_t serial)
    {
        return dynamic_cast<T*>(FindOrMake(category, serial));
    }
    template <class T = CoreObject> T* getCoreObject(const CoreID& id) { return getCoreObject<T>(id.Category, id.ID); }

    // Makes none.
    bool contains(const CoreID& id) const;

    // A record that holds the default of every field; none without a schema.
    template <class T = CoreObject> T* getDefaultCoreObject(std::string_view category) const
    {
        return dynamic_cast<T*>(FindDefault(category));
    }
    const CoreValue& getDefaultValue(std::string_view category, std::string_view fieldName) const;
    const CoreSchema* getSchema(std::string_view category) const;

    template <class T> Rows<T> getStaticCoreObjects(std::string_view category = T::Category) const
    {
        return Rows<T>(FindRows(category));
    }

    // A record of the category's class that stays outside the store and has no defaults.
    std::unique_ptr<CoreObject> createProxy(std::string_view category) const;

    // Puts a whole record into the store: one that is there takes the new values in place of all its own.
    void sync(const CoreID& id, std::int64_t baseID, FieldValues values);

private:
    struct Table;

    Table* Find(std::string_view category) const;
    CoreObject* FindOrMake(std::string_view category, std::int64_t serial);
    CoreObject* FindDefault(std::string_view category) const;
    const std::vector<CoreObject*>* FindRows(std::string_view category) const;
    void Merge(DataSheet sheet);

    NameMap<std::unique_ptr<Table>> m_Tables;
    bool m_Loaded = false;
    std::int64_t m_Revision = 0;
};

} // namespace KESTOVA::CoreObjects

using KESTOVA::CoreObjects::CoreObjectManager;
