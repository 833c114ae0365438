// The id of a text of the String table, which must exist. 0 is none.
#pragma once

#include "coreobjects/core_object_manager.h"
#include "coreobjects/records/small_tables.h"
#include "engine/core/reflection/codec.h"

namespace Guides {

struct TextID
{
    int Value = 0;
    operator int() const { return Value; }
};

} // namespace Guides

template <> struct Codec<Guides::TextID>
{
    static void Read(Guides::TextID& value, const DataNode& node, const ReadContext* context)
    {
        ReadValue(value.Value, node, context);
        if (value != 0 && CoreObjectManager::Current().loaded() && !CoreObjects::String::Resolve(value))
            throw DataError(node, "there is no text " + node.Scalar());
    }
    static DataNode Write(const Guides::TextID& value) { return WriteValue(value.Value); }
};
