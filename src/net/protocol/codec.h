// The wire format of the protocol's values: little-endian, in sequence, without names.
//
//   numbers          as wide as their type; bool one byte, enumerations four
//   std::string      a 16-bit count of bytes, then UTF-8
//   std::vector      a 32-bit count, then the elements; std::map the same with pairs
//   std::array       the elements alone
//   plain structs    their fields in the order of the declaration
//
// A type with a custom format has `static T Unpack(MessageReader&)` and `void Pack(MessageWriter&) const`.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "coreobjects/server_string.h"
#include "net/protocol/fields.h"

#include <array>
#include <map>
#include <type_traits>

// Reading past the end throws EndOfData; no memory is reserved for an unchecked count. The record store supplies the
// schemas of records in a message.
class MessageReader : public ByteReader
{
public:
    explicit MessageReader(std::string_view bytes, const CoreObjectManager& records = CoreObjectManager::Instance())
        : ByteReader(bytes), Records(records)
    {
    }

    template <class T> T Read()
    {
        T value{};
        Read(value);
        return value;
    }

    const CoreObjectManager& Records;

private:
    template <class T> void Read(T& value)
    {
        if constexpr (requires { T::Unpack(*this, Records); })
            value = T::Unpack(*this, Records);
        else if constexpr (requires { T::Unpack(*this); })
            value = T::Unpack(*this);
        else if constexpr (std::is_same_v<T, bool>)
            value = Bool();
        else if constexpr (std::is_enum_v<T>)
            value = static_cast<T>(Int32());
        else if constexpr (std::is_arithmetic_v<T>)
            value = Number<T>();
        else if constexpr (std::is_same_v<T, std::string>)
            value = KESTOVA::CoreObjects::CoreObjectExtensions::ReadServerString(*this);
        else if constexpr (std::is_same_v<T, CoreID>)
            value = CoreID::read(*this);
        else
            ForEachField(value, [&](auto& field) { Read(field); });
    }
    template <class T> void Read(std::vector<T>& list)
    {
        for (std::size_t left = Count(Int32(), 1); left > 0; --left)
            list.push_back(Read<T>());
    }
    template <class T, std::size_t Size> void Read(std::array<T, Size>& elements)
    {
        for (T& element : elements)
            Read(element);
    }
    template <class Key, class T> void Read(std::map<Key, T>& map)
    {
        for (std::size_t left = Count(Int32(), 1); left > 0; --left) {
            Key key = Read<Key>();
            if (!map.emplace(std::move(key), Read<T>()).second)
                throw std::runtime_error("a key stands twice");
        }
    }
};

class MessageWriter : public ByteWriter
{
public:
    explicit MessageWriter(const CoreObjectManager& records = CoreObjectManager::Instance()) : Records(records) {}

    template <class T> void Write(const T& value)
    {
        if constexpr (requires { value.Pack(*this, Records); })
            value.Pack(*this, Records);
        else if constexpr (requires { value.Pack(*this); })
            value.Pack(*this);
        else if constexpr (std::is_same_v<T, bool>)
            Bool(value);
        else if constexpr (std::is_enum_v<T>)
            Int32(static_cast<std::int32_t>(value));
        else if constexpr (std::is_arithmetic_v<T>)
            Number(value);
        else if constexpr (std::is_same_v<T, std::string>)
            KESTOVA::CoreObjects::CoreObjectExtensions::WriteServerString(*this, value);
        else if constexpr (std::is_same_v<T, CoreID>)
            CoreID::write(*this, value);
        else
            ForEachField(value, [&](const auto& field) { Write(field); });
    }
    template <class T> void Write(const std::vector<T>& list)
    {
        Int32(static_cast<std::int32_t>(list.size()));
        for (const T& element : list)
            Write(element);
    }
    template <class T, std::size_t Size> void Write(const std::array<T, Size>& elements)
    {
        for (const T& element : elements)
            Write(element);
    }
    template <class Key, class T> void Write(const std::map<Key, T>& map)
    {
        Int32(static_cast<std::int32_t>(map.size()));
        for (const auto& [key, value] : map) {
            Write(key);
            Write(value);
        }
    }

    const CoreObjectManager& Records;
};
