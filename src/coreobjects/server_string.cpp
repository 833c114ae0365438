/*
 * Reads and writes texts with a 16-bit byte count in front. Reading avoids a copy where the bytes
 * can be used as they are. While a PlainTextScope is active, texts with a '<' also pass through
 * PlainText on reading, and all texts through TypedText on writing.
 */
#include "coreobjects/server_string.h"

#include "base/plain_text.h"
#include "base/strings.h"

#include <cstdint>
#include <limits>
#include <stdexcept>

namespace KESTOVA::CoreObjects::CoreObjectExtensions {

std::string ReadServerString(ByteReader& reader)
{
    std::string mended;
    // The copy is made before the local buffer, which the view may point into, goes away.
    return std::string(ReadServerString(reader, mended));
}

std::string_view ReadServerString(ByteReader& reader, std::string& mended)
{
    const std::string_view bytes = reader.Bytes(reader.UInt16());
    // Most texts are plain ASCII, which is always valid.
    unsigned char used = 0;
    // The combined bits reach 0x80 as soon as one byte isn't ASCII, so a single comparison after
    // the loop is enough.
    for (const unsigned char byte : bytes)
        used |= byte;
    const bool isPlain = !PlainTextScope::IsActive() || bytes.find('<') == std::string_view::npos;
    // This result points into the reader's data and leaves mended untouched; the other one lives
    // only as long as mended is unchanged.
    if (used < 0x80 && isPlain)
        return bytes;
    mended = Strings::ValidUtf8(isPlain ? bytes : PlainText(bytes));
    return mended;
}

void WriteServerString(ByteWriter& writer, std::string_view text)
{
    if (text.size() > std::numeric_limits<std::uint16_t>::max())
        throw std::length_error("a text of " + std::to_string(text.size()) + " bytes is too long to be sent or packed");
    writer.UInt16(static_cast<std::uint16_t>(text.size()));
    writer.Bytes(PlainTextScope::IsActive() ? TypedText(text) : text);
}

} // namespace KESTOVA::CoreObjects::CoreObjectExtensions
