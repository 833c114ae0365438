/*
 * Reads and writes texts with a 16-bit byte count in front. Reading passes the bytes through
 * ValidUtf8, while writing sends them unchanged.
 */
#include "coreobjects/serverstring.h"

#include "base/strings.h"

#include <cstdint>
#include <limits>
#include <stdexcept>

namespace KESTOVA::CoreObjects::CoreObjectExtensions {

std::string ReadServerString(ByteReader& reader) { return Strings::ValidUtf8(reader.Bytes(reader.UInt16())); }

void WriteServerString(ByteWriter& writer, std::string_view text)
{
    // Checked before anything is written, because the cast below would turn a size of 65,536 into
    // 0.
    if (text.size() > std::numeric_limits<std::uint16_t>::max())
        throw std::length_error("a text of " + std::to_string(text.size()) + " bytes is too long to be sent or packed");
    writer.UInt16(static_cast<std::uint16_t>(text.size()));
    writer.Bytes(text);
}

} // namespace KESTOVA::CoreObjects::CoreObjectExtensions
