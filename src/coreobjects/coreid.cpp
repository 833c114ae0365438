/*
 * Turns a record's id into text and bytes and back. The text is the category, a colon and the
 * serial; the bytes are the category as a server string, then the serial in 64 bits.
 */
#include "coreobjects/coreid.h"

#include "base/numbers.h"
#include "coreobjects/serverstring.h"

#include <algorithm>

namespace KESTOVA::CoreObjects {

const CoreID CoreID::Empty;

std::string CoreID::CombinedID() const { return Category + ':' + std::to_string(ID); }

// Unreadable text gives the empty id instead of an exception.
CoreID CoreID::FromCombined(std::string_view text)
{
    const std::size_t colon = text.find(':');
    if (colon == text.npos)
        return {};
    // A second colon makes the serial unreadable.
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

// Order counts: the same ids in another sequence are not equal.
bool CoreIDs::operator==(const CoreIDs& other) const { return std::equal(begin(), end(), other.begin(), other.end()); }

} // namespace KESTOVA::CoreObjects
