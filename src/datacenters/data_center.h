// The data centers answer questions about the tables and the player, so that screens neither walk through records nor
// read the texts in them. Each is a namespace with a header of its own, named after its subject. What would take long
// to find each time stands in an index, which is made anew by itself once the tables have changed:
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
// Texts in records are read by JsonText, "10,20,40" by NumberLists::Values(), "Card:1001" by CoreID::FromCombined() and
// dates by Dates::ParseUtc().
#pragma once

#include "coreobjects/core_object_manager.h"
#include "coreobjects/records/account.h"

#include <cstdint>
#include <ctime>
#include <functional>
#include <string>
#include <utility>

// The rows of a table in the order of the data sheet.
template <class Record> auto SheetRows() { return CoreObjectManager::Instance().getStaticCoreObjects<Record>(); }

// What a function makes of the tables. References into it last until the tables change.
template <class T> class SheetIndex
{
public:
    explicit SheetIndex(T (*build)()) : m_Build(build) {}

    const T& operator*()
    {
        if (const std::int64_t revision = CoreObjectManager::Instance().revision(); m_Revision != revision) {
            m_Value = m_Build();
            m_Revision = revision;
        }
        return m_Value;
    }
    const T* operator->() { return &**this; }

private:
    T (*m_Build)();
    T m_Value{};
    std::int64_t m_Revision = -1; // not built yet
};

template <class Build> SheetIndex(Build) -> SheetIndex<decltype(std::declval<Build>()())>;

namespace DataCenter {

// What only the application knows. It sets Outside at start-up.
struct Sources
{
    std::function<const CoreObjects::Account*()> Account = [] { return nullptr; };   // none: nobody is signed in
    std::function<int()> GameConfigID = [] { return 0; };                            // of the settings
    std::function<std::string(std::int64_t)> Text = [](std::int64_t) { return ""; }; // in the player's language
    std::function<std::int64_t()> UtcSeconds = [] { return std::time(nullptr); };
};

extern Sources Outside;

// The player, or an empty record while nobody is signed in.
const CoreObjects::Account& Account();

} // namespace DataCenter
