// The data centers answer questions about the tables and the player, so that screens neither iterate over records nor
// parse their strings. Each is a namespace with a header of its own, named after its subject. Slow look-ups are cached
// in an index, which is rebuilt when the tables change:
//
//     static SheetIndex s_Limits([] {
//         std::map<CoreID, Limit*> limits;
//         for (Limit* const limit : SheetRows<Limit>())
//             limits[CoreID::FromCombined(limit->Target())] = limit;
//         return limits;
//     });
//
//     bool KSLimitDataCenter::IsLimit(const CoreID& id) { return s_Limits->contains(id); }
//
// Client, server and simulation share them: they read the store of the current RecordScope, and a rule that depends on
// the player or the time takes those as parameters.
//
// Strings in records are parsed by JsonText, "10,20,40" by NumberLists::Values(), "Card:1001" by CoreID::FromCombined()
// and dates by Dates::ParseUtc().
#pragma once

#include "coreobjects/core_object_manager.h"
#include "coreobjects/records/player/account.h"

#include <cstdint>
#include <ctime>
#include <functional>
#include <string>
#include <utility>
#include <vector>

// The rows of a table in the order of the data sheet.
template <class Record> auto SheetRows() { return CoreObjectManager::Current().getStaticCoreObjects<Record>(); }

// The record with this id; null if it is missing or of another class.
template <class Record = CoreObject> Record* ResolveID(const CoreID& id)
{
    return CoreObjectManager::Current().getCoreObject<Record>(id);
}

// The first row that the predicate accepts, or null.
template <class Record, class Predicate> Record* FindRow(Predicate accepts)
{
    for (Record* const row : SheetRows<Record>()) {
        if (accepts(*row))
            return row;
    }
    return nullptr;
}

// The records of a list such as a backpack, without those that are missing.
template <class Record> std::vector<Record*> ResolveAll(const CoreIDs& ids)
{
    std::vector<Record*> records;
    for (const CoreID& id : ids) {
        if (Record* const record = ResolveID<Record>(id))
            records.push_back(record);
    }
    return records;
}

// A cached index over the tables. Each store has its own; references into it are valid until the tables change.
template <class T> class SheetIndex
{
public:
    constexpr explicit SheetIndex(T (*build)()) : m_Build(build) {}

    const T& operator*() const { return CoreObjectManager::Current().Index(m_Build); }
    const T* operator->() const { return &**this; }

private:
    T (*m_Build)();
};

template <class Build> SheetIndex(Build) -> SheetIndex<decltype(std::declval<Build>()())>;

namespace DataCenter {

// Inputs that only the client has. It sets Outside at start-up. Screens pass Account() and UtcSeconds() to the rules.
struct Sources
{
    std::function<const CoreObjects::Account*()> Account = [] { return nullptr; };   // null: nobody is signed in
    std::function<int()> GameConfigID = [] { return 0; };                            // from the settings
    std::function<std::string(std::int64_t)> Text = [](std::int64_t) { return ""; }; // in the player's language
    std::function<std::int64_t()> UtcSeconds = [] { return std::time(nullptr); };
};

extern Sources Outside;

// The player, or an empty record while nobody is signed in.
const CoreObjects::Account& Account();

} // namespace DataCenter
