// A record's id: its category and its serial in that category.
#pragma once

#include "base/bytes.h"
#include "coreobjects/shared_array.h"

#include <algorithm>
#include <compare>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace KESTOVA::CoreObjects {

struct CoreID
{
    std::string Category;
    std::int64_t ID = 0; // 0 or more: a row of the data sheet; negative: the player's state, owned by the server

    static const CoreID Empty;

    // To and from "Card:1001"; malformed text gives the empty id.
    std::string CombinedID() const;
    static CoreID FromCombined(std::string_view text);

    static CoreID read(ByteReader& reader);
    static void write(ByteWriter& writer, const CoreID& id);

    auto operator<=>(const CoreID&) const = default;
};

// An immutable list of ids; copies share it.
class CoreIDs
{
public:
    CoreIDs() = default;
    CoreIDs(std::vector<CoreID> ids) : m_IDs(std::span(ids)) {}
    CoreIDs(std::initializer_list<CoreID> ids) : CoreIDs(std::vector<CoreID>(ids)) {}

    std::size_t size() const { return m_IDs.Elements().size(); }
    bool empty() const { return size() == 0; }
    const CoreID* begin() const { return m_IDs.Elements().data(); }
    const CoreID* end() const { return begin() + size(); }

    // The empty id if out of range.
    const CoreID& operator[](std::size_t index) const { return index < size() ? begin()[index] : CoreID::Empty; }

    // The value of a field that refers to a single record.
    const CoreID& First() const { return (*this)[0]; }

    // The count, then the ids.
    static std::vector<CoreID> read(ByteReader& reader);
    void write(ByteWriter& writer) const;

    bool operator==(const CoreIDs& other) const { return std::equal(begin(), end(), other.begin(), other.end()); }

private:
    SharedArray<CoreID> m_IDs;
};

} // namespace KESTOVA::CoreObjects

template <> struct std::hash<KESTOVA::CoreObjects::CoreID>
{
    std::size_t operator()(const KESTOVA::CoreObjects::CoreID& id) const noexcept
    {
        return std::hash<std::string>()(id.Category) * 31 + std::hash<std::int64_t>()(id.ID);
    }
};

// Short names for use everywhere.
using KESTOVA::CoreObjects::CoreID;
using KESTOVA::CoreObjects::CoreIDs;
