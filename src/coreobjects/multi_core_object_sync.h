// Delta updates of the player's records, as many server messages carry them: whole records and single fields.
#pragma once

#include "base/bytes.h"
#include "coreobjects/core_object_manager.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace KESTOVA::CoreObjects {

// Single fields of one record. They need no schema: each value comes with its type.
struct CoreObjectSync
{
    CoreID ID;
    std::vector<std::pair<std::string, CoreValue>> Fields;

    // Null when the update doesn't name the field.
    const CoreValue& getAttribute(std::string_view name) const;
};

struct MultiCoreObjectSync
{
    struct WholeRecord
    {
        CoreID ID;
        std::int64_t BaseID = 0;
        FieldValues Values;
    };

    std::vector<WholeRecord> UpdateList;
    std::vector<CoreObjectSync> SyncList;

    // Parses a block; the store supplies the schemas and isn't modified. Throws if the block is corrupt.
    static MultiCoreObjectSync Unpack(ByteReader& reader,
                                      const CoreObjectManager& store = CoreObjectManager::Instance());
    void ApplySync(CoreObjectManager& store = CoreObjectManager::Instance()) const;
    std::vector<CoreID> updateCoreIDs() const;

    // The server's side.
    void Add(const CoreObject& record);
    void Pack(ByteWriter& writer, const CoreObjectManager& store) const;
};

} // namespace KESTOVA::CoreObjects

using KESTOVA::CoreObjects::CoreObjectSync;
using KESTOVA::CoreObjects::MultiCoreObjectSync;
