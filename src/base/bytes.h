// Little-endian reading and writing over a byte buffer, the base of every binary format.
#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

static_assert(std::endian::native == std::endian::little, "numbers are copied as they stand in memory");

struct EndOfData : std::runtime_error
{
    EndOfData() : std::runtime_error("the data ends too early") {}
};

// Reading past the end throws EndOfData without advancing. Doesn't own the bytes.
class ByteReader
{
public:
    explicit ByteReader(std::string_view bytes) : m_Bytes(bytes) {}

    std::uint8_t UInt8() { return Number<std::uint8_t>(); }
    std::uint16_t UInt16() { return Number<std::uint16_t>(); }
    std::uint32_t UInt32() { return Number<std::uint32_t>(); }
    std::uint64_t UInt64() { return Number<std::uint64_t>(); }
    std::int8_t Int8() { return Number<std::int8_t>(); }
    std::int16_t Int16() { return Number<std::int16_t>(); }
    std::int32_t Int32() { return Number<std::int32_t>(); }
    std::int64_t Int64() { return Number<std::int64_t>(); }
    float Real32() { return Number<float>(); }
    double Real64() { return Number<double>(); }
    bool Bool() { return UInt8() != 0; }
    template <class T> T Number()
    {
        T number;
        std::memcpy(&number, Bytes(sizeof number).data(), sizeof number);
        return number;
    }

    std::string_view Bytes(std::size_t count)
    {
        if (count > Left())
            throw EndOfData();
        return {m_Bytes.data() + std::exchange(m_Position, m_Position + count), count};
    }

    // Validates an untrusted element count: fails unless that many elements of the minimum size fit into the rest.
    std::size_t Count(std::int64_t count, std::size_t minBytesEach) const
    {
        // At least one byte each, or any count would pass.
        if (count < 0 || static_cast<std::uint64_t>(count) > Left() / std::max<std::size_t>(minBytesEach, 1))
            throw EndOfData();
        return static_cast<std::size_t>(count);
    }

    std::size_t Position() const { return m_Position; }
    std::size_t Left() const { return m_Bytes.size() - m_Position; }

private:
    std::string_view m_Bytes;
    std::size_t m_Position = 0;
};

class ByteWriter
{
public:
    void UInt8(std::uint8_t value) { Number(value); }
    void UInt16(std::uint16_t value) { Number(value); }
    void UInt32(std::uint32_t value) { Number(value); }
    void UInt64(std::uint64_t value) { Number(value); }
    void Int8(std::int8_t value) { Number(value); }
    void Int16(std::int16_t value) { Number(value); }
    void Int32(std::int32_t value) { Number(value); }
    void Int64(std::int64_t value) { Number(value); }
    void Real32(float value) { Number(value); }
    void Real64(double value) { Number(value); }
    void Bool(bool value) { UInt8(value); }
    template <class T> void Number(T value) { m_Data.append(reinterpret_cast<const char*>(&value), sizeof value); }
    void Bytes(std::string_view bytes) { m_Data += bytes; }

    const std::string& Data() const { return m_Data; }
    std::string Take() { return std::exchange(m_Data, {}); }

private:
    std::string m_Data;
};
