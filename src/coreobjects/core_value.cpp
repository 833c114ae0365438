/*
 * Converts field values between their types and to and from bytes. The value keeps the type it was
 * made with; As() returns it directly if that type is asked for and otherwise calls Convert(),
 * which parses, rounds or range-checks. The binary functions build on this: writeWithType()
 * converts to the type asked for, and readWithType() must consume the same layout. Text that can't
 * be parsed and numbers that don't fit throw ConversionError.
 */
#include "coreobjects/core_value.h"

#include "base/format.h"
#include "base/numbers.h"
#include "base/strings.h"
#include "coreobjects/server_string.h"

#include <cmath>
#include <concepts>
#include <limits>
#include <utility>

namespace KESTOVA::CoreObjects {

namespace {

// The view doesn't own the characters and must not outlive the array.
std::string_view View(const SharedArray<char>& text) { return {text.Elements().data(), text.Elements().size()}; }

template <class Number> Number Parse(std::string_view text)
{
    std::optional<Number> number;
    if constexpr (std::is_same_v<Number, std::int32_t>)
        number = Numbers::ParseInt32(text);
    else if constexpr (std::is_same_v<Number, std::uint32_t>)
        number = Numbers::ParseUInt32(text);
    else if constexpr (std::is_same_v<Number, std::int64_t>)
        number = Numbers::ParseInt64(text);
    else if constexpr (std::is_same_v<Number, std::uint64_t>)
        number = Numbers::ParseUInt64(text);
    else
        number = Numbers::ParseReal(text);
    if (!number)
        throw ConversionError(Format("\"{0}\" is not a number of the type asked for", text));
    return *number;
}

// Case and surrounding blanks don't matter, so " True " is true. Numbers such as "1" and an empty
// text throw.
bool ParseBoolean(std::string_view text)
{
    const std::string word = Strings::ToLower(Strings::Trim(text));
    if (word != "true" && word != "false")
        throw ConversionError(Format("\"{0}\" is neither true nor false", text));
    return word == "true";
}

template <std::integral Number> Number Round(double value)
{
    // The bounds are powers of two, so a double holds them exactly.
    const double minimum = static_cast<double>(std::numeric_limits<Number>::min());
    // For a 32-bit signed number, digits is 31, so the limit is 2147483648, the first value that
    // no longer fits. The maximum of a 64-bit type couldn't serve as the limit, as a double would
    // round it up.
    const double beyond = std::ldexp(1.0, std::numeric_limits<Number>::digits);
    const double rounded = std::nearbyint(value); // round half to even
    // Written as a negated condition so that NaN, for which both comparisons are false, is
    // rejected as well. Rounding comes first: 2.5 becomes 2, 3.5 becomes 4, and -0.4 still fits an
    // unsigned type as 0.
    if (!(rounded >= minimum && rounded < beyond))
        throw ConversionError(Format("{0} is out of range", value));
    return static_cast<Number>(rounded);
}

template <std::integral Number> Number Narrow(std::integral auto value)
{
    // Compares the mathematical values whatever the signs of the types, so -1 as an unsigned
    // number throws instead of wrapping around.
    if (!std::in_range<Number>(value))
        throw ConversionError(Format("{0} is out of range", value));
    return static_cast<Number>(value);
}

// The type code of each kind that a value can hold.
template <class Kind> constexpr CoreValue::Type TypeOf = CoreValue::Type::Null;
template <> constexpr CoreValue::Type TypeOf<std::int32_t> = CoreValue::Type::Int;
template <> constexpr CoreValue::Type TypeOf<std::uint32_t> = CoreValue::Type::UInt;
template <> constexpr CoreValue::Type TypeOf<std::int64_t> = CoreValue::Type::Long;
template <> constexpr CoreValue::Type TypeOf<std::uint64_t> = CoreValue::Type::ULong;
template <> constexpr CoreValue::Type TypeOf<double> = CoreValue::Type::Real;
template <> constexpr CoreValue::Type TypeOf<float> = CoreValue::Type::Real;
template <> constexpr CoreValue::Type TypeOf<bool> = CoreValue::Type::Boolean;
template <> constexpr CoreValue::Type TypeOf<SharedArray<char>> = CoreValue::Type::String;
template <> constexpr CoreValue::Type TypeOf<CoreIDs> = CoreValue::Type::CoreIDs;

} // namespace

// There is no constructor for float: passing one would select the double constructor and lose the
// shorter form.
CoreValue CoreValue::Real32(float value)
{
    CoreValue result;
    result.m_Value = value;
    return result;
}

// A float and a double both report Real, and null is the one kind that falls back to the general
// TypeOf.
CoreValue::Type CoreValue::type() const
{
    return std::visit([]<class Kind>(const Kind&) { return TypeOf<Kind>; }, m_Value);
}

// The order of the branches matters. Text to bool must come before Parse(), which would read it as
// a real number, and a bool must be cast before Narrow(), since std::in_range doesn't accept bool.
// Null and id lists give zero or false. A real number is rounded for an integer type, but as a
// bool it is just compared with 0, so 0.4 is true.
template <class T> T CoreValue::Convert() const
{
    return std::visit(
        []<class Kind>(const Kind& value) -> T {
            if constexpr (std::is_same_v<Kind, std::monostate> || std::is_same_v<Kind, CoreIDs>)
                return T{};
            else if constexpr (std::is_same_v<Kind, Text> && std::is_same_v<T, bool>)
                return ParseBoolean(View(value));
            else if constexpr (std::is_same_v<Kind, Text>)
                return Parse<T>(View(value));
            else if constexpr (std::is_same_v<T, bool>)
                return value != 0;
            else if constexpr (std::is_same_v<Kind, bool> || std::is_same_v<T, double>)
                return static_cast<T>(value);
            else if constexpr (std::is_floating_point_v<Kind>)
                return Round<T>(value);
            else
                return Narrow<T>(value);
        },
        m_Value);
}

// As() is a template in the header but Convert() is defined here, so every target type it is used
// with needs a line below, or linking fails.
template std::int32_t CoreValue::Convert() const;
template std::uint32_t CoreValue::Convert() const;
template std::int64_t CoreValue::Convert() const;
template std::uint64_t CoreValue::Convert() const;
template double CoreValue::Convert() const;
template bool CoreValue::Convert() const;

std::string CoreValue::ToString() const
{
    return std::visit(
        []<class Kind>(const Kind& value) -> std::string {
            if constexpr (std::is_same_v<Kind, std::monostate> || std::is_same_v<Kind, CoreIDs>)
                return {};
            else if constexpr (std::is_same_v<Kind, Text>)
                return std::string(View(value));
            else
                return Format("{0}", value);
        },
        m_Value);
}

// Nothing is converted to an id list: a number or a text gives an empty one.
CoreIDs CoreValue::ToCoreIDs() const
{
    const CoreIDs* const ids = std::get_if<CoreIDs>(&m_Value);
    return ids ? *ids : CoreIDs();
}

// Throws ConversionError where the conversion fails, as for the text "abc" as Int. A float that
// goes through here comes back as a double, because Real is stored in 64 bits.
CoreValue CoreValue::To(Type type) const
{
    ByteWriter writer; // The binary writer does the conversion.
    writeWithType(writer, type);
    ByteReader reader(writer.Data());
    return readWithType(reader, type);
}

CoreValue CoreValue::read(ByteReader& reader) { return readWithType(reader, static_cast<Type>(reader.Int32())); }

CoreValue CoreValue::readWithType(ByteReader& reader, Type type)
{
    switch (type) {
    case Type::Int:
        return reader.Int32();
    case Type::UInt:
        return reader.UInt32();
    case Type::Real:
        return reader.Real64();
    case Type::String: {
        std::string mended;
        return CoreObjectExtensions::ReadServerString(reader, mended);
    }
    case Type::Boolean:
        return reader.Bool();
    case Type::CoreIDs:
        return CoreIDs(CoreIDs::read(reader));
    case Type::Long:
        return reader.Int64();
    case Type::ULong:
        return reader.UInt64();
    case Type::Null:
        break;
    }
    return {};
}

// Writes the value's own type, so no conversion can fail once the code is out. Null consists of
// the code alone.
void CoreValue::write(ByteWriter& writer) const
{
    writer.Int32(static_cast<std::int32_t>(type()));
    writeWithType(writer, type());
}

// Each conversion runs before its write call, so if it throws, none of this value's bytes have
// been written. The cases must match those of readWithType() in type and width.
void CoreValue::writeWithType(ByteWriter& writer, Type type) const
{
    switch (type) {
    case Type::Int:
        return writer.Int32(ToInt32());
    case Type::UInt:
        return writer.UInt32(ToUInt32());
    case Type::Real:
        return writer.Real64(ToReal());
    case Type::String:
        return CoreObjectExtensions::WriteServerString(writer, ToString());
    case Type::Boolean:
        return writer.Bool(ToBoolean());
    case Type::CoreIDs:
        return ToCoreIDs().write(writer);
    case Type::Long:
        return writer.Int64(ToInt64());
    case Type::ULong:
        return writer.UInt64(ToUInt64());
    case Type::Null:
        break;
    }
}

} // namespace KESTOVA::CoreObjects
