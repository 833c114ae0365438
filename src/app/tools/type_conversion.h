// Conversions between numbers, plain structs and bytes. Digests and Base64 are in base/digest.h.
// The shipped game doesn't use them.
#pragma once

#include <array>
#include <cstdint>
#include <cstring>
#include <optional>
#include <span>
#include <string>
#include <type_traits>

namespace KSTypeChange {

// The low half first. Fewer than two halves make 0.
constexpr std::array<std::int32_t, 2> LongToInt(std::int64_t value)
{
    return {static_cast<std::int32_t>(value), static_cast<std::int32_t>(value >> 32)};
}
constexpr std::int64_t IntToLong(std::span<const std::int32_t> halves)
{
    return halves.size() < 2 ? 0 : (std::int64_t{halves[1]} << 32) | static_cast<std::uint32_t>(halves[0]);
}

// Kind 1: bits 0 to 3; any other: bits 4 to 7.
constexpr std::uint8_t Bit4ToByte(int value, int kind) { return (kind == 1 ? value : value >> 4) & 0xF; }

// In this device's memory layout, so not for files or messages. False, or nullopt, if there are too few bytes.
template <class T>
requires std::is_trivially_copyable_v<T>
bool CopyStructToBytes(const T& record, std::span<char> bytes, std::size_t start)
{
    if (start > bytes.size() || bytes.size() - start < sizeof(T))
        return false;
    std::memcpy(bytes.data() + start, &record, sizeof(T));
    return true;
}

template <class T> std::string StructToBytes(const T& record)
{
    std::string bytes(sizeof(T), '\0');
    CopyStructToBytes(record, bytes, 0);
    return bytes;
}

template <class T>
requires std::is_trivially_copyable_v<T> std::optional<T> BytesToStruct(std::span<const char> bytes, std::size_t start)
{
    if (start > bytes.size() || bytes.size() - start < sizeof(T))
        return std::nullopt;
    T record;
    std::memcpy(&record, bytes.data() + start, sizeof(T));
    return record;
}

} // namespace KSTypeChange
