#include "coreobjects/core_id.h"

#include "base/numbers.h"
#include "coreobjects/server_string.h"

namespace KESTOVA::CoreObjects {

const CoreID CoreID::Empty;

std::string CoreID::CombinedID() const { return Category + ':' + std::to_string(ID); }

CoreID CoreID::FromCombined(std::string_view text)
{
    const std::size_t colon = text.find(':');
    if (colon == text.npos)
        return {};
    // A second colon makes the serial unparsable.
    const std::optional<std::int64_t> serial = Numbers::ParseInt64(text.substr(colon + 1));
    return serial ? CoreID{std::string(text.substr(0, colon)), *serial} : CoreID{};
}

CoreID CoreID::read(ByteReader& reader)
{
    std::string category = CoreObjectExtensions::ReadServerString(reader);
    return {std::move(category), reader.Int64()};
}

void CoreID::write(ByteWriter& writer, const CoreID& id)
{
    CoreObjectExtensions::WriteServerString(writer, id.Category);
    writer.Int64(id.ID);
}

std::vector<CoreID> CoreIDs::read(ByteReader& reader)
{
    constexpr std::size_t minBytes = 10; // an empty category and a serial
    std::vector<CoreID> ids(reader.Count(reader.Int32(), minBytes));
    for (CoreID& id : ids)
        id = CoreID::read(reader);
    return ids;
}

void CoreIDs::write(ByteWriter& writer) const
{
    writer.Int32(static_cast<std::int32_t>(size()));
    for (const CoreID& id : *this)
        CoreID::write(writer, id);
}

} // namespace KESTOVA::CoreObjects
