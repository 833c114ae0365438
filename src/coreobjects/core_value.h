// One value of a record's field: a variant that keeps its original type and converts on read.
#pragma once

#include "base/bytes.h"
#include "coreobjects/core_id.h"

#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

namespace KESTOVA::CoreObjects {

// A string that isn't a number, or a number out of range.
struct ConversionError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

class CoreValue
{
public:
    enum class Type : std::int32_t
    {
        Null = 0,
        Int = 1,
        UInt = 2,
        Real = 3,
        String = 4,
        Boolean = 5,
        CoreIDs = 8,
        Long = 9,
        ULong = 10
    };

    static const CoreValue Null;

    CoreValue() = default;
    CoreValue(std::int32_t value) : m_Value(value) {}
    CoreValue(std::uint32_t value) : m_Value(value) {}
    CoreValue(std::int64_t value) : m_Value(value) {}
    CoreValue(std::uint64_t value) : m_Value(value) {}
    CoreValue(double value) : m_Value(value) {}
    CoreValue(bool value) : m_Value(value) {}
    CoreValue(std::string_view value) : m_Value(Text(std::span(value))) {}
    CoreValue(const std::string& value) : CoreValue(std::string_view(value)) {}
    CoreValue(const char* value) : CoreValue(std::string_view(value)) {}
    CoreValue(CoreIDs value) : m_Value(std::move(value)) {}

    // An enum is stored as its integer value.
    template <class Enum>
    requires std::is_enum_v<Enum> CoreValue(Enum value) : m_Value(static_cast<std::uint32_t>(value)) {}

    // The server's view records carry 32-bit floats, which print with fewer digits.
    static CoreValue Real32(float value);

    Type type() const;
    bool isNull() const { return type() == Type::Null; }

    // The value as a record's accessor returns it: a number, string, bool, id list or enum. Null gives 0, "", false or
    // an empty list. An enum accepts any number, even one without an enumerator.
    template <class T> T As() const;

    std::int32_t ToInt32() const { return As<std::int32_t>(); }
    std::uint32_t ToUInt32() const { return As<std::uint32_t>(); }
    std::int64_t ToInt64() const { return As<std::int64_t>(); }
    std::uint64_t ToUInt64() const { return As<std::uint64_t>(); }
    double ToReal() const { return As<double>(); }
    bool ToBoolean() const { return As<bool>(); }
    std::string ToString() const;
    CoreIDs ToCoreIDs() const;
    CoreValue To(Type type) const;

    // Serialization with a leading type code, or without one where a schema gives the type. A value of another type is
    // converted on write. An unknown type has no payload and reads as null.
    static CoreValue read(ByteReader& reader);
    static CoreValue readWithType(ByteReader& reader, Type type);
    void write(ByteWriter& writer) const;
    void writeWithType(ByteWriter& writer, Type type) const;

private:
    using Text = SharedArray<char>;

    template <class T> T Convert() const;

    std::variant<std::monostate, std::int32_t, std::uint32_t, std::int64_t, std::uint64_t, double, float, bool, Text,
                 CoreIDs>
        m_Value;
};

template <class T> T CoreValue::As() const
{
    if constexpr (std::is_same_v<T, std::string>) {
        return ToString();
    } else if constexpr (std::is_same_v<T, CoreIDs>) {
        return ToCoreIDs();
    } else if constexpr (std::is_enum_v<T>) {
        return static_cast<T>(static_cast<std::int32_t>(ToInt64()));
    } else {
        const T* const held = std::get_if<T>(&m_Value);
        return held ? *held : Convert<T>();
    }
}

inline const CoreValue CoreValue::Null;

} // namespace KESTOVA::CoreObjects

using KESTOVA::CoreObjects::ConversionError;
using KESTOVA::CoreObjects::CoreValue;
