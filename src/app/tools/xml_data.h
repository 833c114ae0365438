// Described structs as indented XML: a field is an element, a list has an <item> for each entry. A key other than 0 is
// XORed into every byte, which obfuscates the text and no more. The shipped game doesn't use it.
#pragma once

#include "engine/core/reflection/fields.h"

namespace KSTypeChange {

std::string ToXml(const DataNode& node, char key);
DataNode FromXml(std::string xml, char key);

template <Described T> std::string DataToXml(const T& value, char key = 0) { return ToXml(WriteValue(value), key); }

// Throws DataError when the text is malformed or doesn't fit the type.
template <Described T> T XmlToData(std::string xml, char key = 0)
{
    T value;
    ReadValue(value, FromXml(std::move(xml), key));
    return value;
}

} // namespace KSTypeChange
