// A record's own field values. Unset fields read as the schema's default.
#pragma once

#include "coreobjects/core_schema.h"

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace KESTOVA::CoreObjects {

class FieldValues
{
public:
    // Null if the record has no value of its own.
    const CoreValue* At(std::size_t slot) const
    {
        return slot < m_BySlot.size() && m_BySlot[slot] ? &*m_BySlot[slot] : nullptr;
    }
    void Set(std::size_t slot, CoreValue value);

    // By name: the server may also set fields that no schema knows.
    const CoreValue* Find(const CoreSchema& schema, std::string_view name) const;
    void Set(const CoreSchema& schema, std::string_view name, CoreValue value);

    // Reads that many name-value pairs, each in the type that the schema gives. Throws on an unknown or repeated name.
    static FieldValues read(ByteReader& reader, const CoreSchema& schema, std::size_t count);
    // The count, then the fields that the schema knows.
    void write(ByteWriter& writer, const CoreSchema& schema) const;

private:
    std::vector<std::optional<CoreValue>> m_BySlot;
    std::vector<std::pair<std::string, CoreValue>> m_Unknown;
};

} // namespace KESTOVA::CoreObjects
