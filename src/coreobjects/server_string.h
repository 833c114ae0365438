// The binary form of every text in the data sheet, in record updates and in the server protocol: a 16-bit byte count,
// then UTF-8.
#pragma once

#include "base/bytes.h"

#include <string>
#include <string_view>

namespace KESTOVA::CoreObjects::CoreObjectExtensions {

// Invalid UTF-8 reads as U+FFFD.
std::string ReadServerString(ByteReader& reader);

// The same without a copy where the text can be taken as it stands; otherwise the result is a view of the buffer.
std::string_view ReadServerString(ByteReader& reader, std::string& mended);

// A text of more than 65,535 bytes has no such form: throws std::length_error and writes nothing.
void WriteServerString(ByteWriter& writer, std::string_view text);

} // namespace KESTOVA::CoreObjects::CoreObjectExtensions
