// The store of all records: the rows of the data sheet, and the player's state as the server sends it.
#pragma once

#include "coreobjects/core_object.h"
#include "coreobjects/name_map.h"

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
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

// Records live, and keep their address, until unload(). Any number of threads may read the rows and indexes of an
// unchanging store; everything else is single-threaded.
class CoreObjectManager
{
public:
    // The client's own store. The local server has another one.
    static CoreObjectManager& Instance();
    // Where Record::Resolve() and the data centers look: the store of the innermost RecordScope, else the client's.
    static CoreObjectManager& Current();

    CoreObjectManager();
    ~CoreObjectManager();

    // The first data sheet fills the store, each later one is merged into it. A corrupt one changes nothing: it is
    // logged and the result is false.
    bool loadBinary(std::string_view image);
    bool loaded() const { return m_Loaded; }
    void unload();

    // A cached index that the function builds from the rows. Built on first use, and rebuilt after the tables change.
    template <class T> const T& Index(T (*build)())
    {
        const std::lock_guard lock(m_IndexMutex);
        std::shared_ptr<const void>& index = m_Indexes[reinterpret_cast<std::uintptr_t>(build)];
        if (!index)
            index = std::make_shared<const T>(build());
        return *static_cast<const T*>(index.get());
    }

    // Null if the record is missing or of another class; but a negative serial refers to the player's state, which is
    // created from the defaults on first access.
    template <class T = CoreObject> T* getCoreObject(std::string_view category, std::int64_t serial)
    {
        return dynamic_cast<T*>(FindOrMake(category, serial));
    }
    template <class T = CoreObject> T* getCoreObject(const CoreID& id) { return getCoreObject<T>(id.Category, id.ID); }

    // Never creates a record.
    bool contains(const CoreID& id) const;

    // A record that holds the default of every field; null without a schema.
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

    // Inserts a whole record, or replaces all values of the existing one.
    void sync(const CoreID& id, std::int64_t baseID, FieldValues values);

protected:
    // For the server's store. Once it is observed, records with negative serials come only from create(), never from a
    // look-up, and report their writes.
    void observe(RecordObserver& observer) { m_Observer = &observer; }
    // Creates a record with the defaults; null without a schema.
    CoreObject* create(std::string_view category, std::int64_t serial);
    void erase(CoreID id);

private:
    struct Table;

    Table* Find(std::string_view category) const;
    CoreObject* FindOrMake(std::string_view category, std::int64_t serial);
    CoreObject* FindDefault(std::string_view category) const;
    const std::vector<CoreObject*>* FindRows(std::string_view category) const;
    void Merge(DataSheet sheet);

    NameMap<std::unique_ptr<Table>> m_Tables;
    RecordObserver* m_Observer = nullptr;
    bool m_Loaded = false;
    std::map<std::uintptr_t, std::shared_ptr<const void>> m_Indexes; // keyed by their builder function
    std::recursive_mutex m_IndexMutex;                               // one index may be built from another
};

// Makes a store current on this thread for the scope's lifetime: the server opens one around its work, a simulation
// around a battle. Never keep one across a co_await.
class RecordScope
{
public:
    explicit RecordScope(CoreObjectManager& store);
    ~RecordScope();
    RecordScope(const RecordScope&) = delete;
    RecordScope& operator=(const RecordScope&) = delete;

private:
    CoreObjectManager* m_Outer;
};

} // namespace KESTOVA::CoreObjects

using KESTOVA::CoreObjects::CoreObjectManager;
using KESTOVA::CoreObjects::RecordScope;
