// The binary format of every string in the data sheet, in record updates and in the server protocol: a 16-bit byte
// count, then UTF-8.
#pragma once

#include "base/bytes.h"

#include <string>
#include <string_view>

namespace KESTOVA::CoreObjects::CoreObjectExtensions {

// Invalid UTF-8 reads as U+FFFD.
std::string ReadServerString(ByteReader& reader);

// The same, zero-copy if the text is valid as it is; otherwise the result is a view of the buffer.
std::string_view ReadServerString(ByteReader& reader, std::string& mended);

// Throws std::length_error and writes nothing if the text exceeds 65,535 bytes.
void WriteServerString(ByteWriter& writer, std::string_view text);

} // namespace KESTOVA::CoreObjects::CoreObjectExtensions
