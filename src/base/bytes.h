// Little-endian reading and writing over a byte buffer, the base of every binary form of the program.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

struct EndOfData : std::runtime_error
{
    EndOfData() : std::runtime_error("the data ends too early") {}
};

// Reading past the end throws EndOfData and moves nothing. The bytes stay the caller's.
class ByteReader
{
public:
    explicit ByteReader(std::string_view bytes) : m_Bytes(bytes) {}

    std::uint8_t UInt8();
    std::uint16_t UInt16();
    std::uint32_t UInt32();
    std::uint64_t UInt64();
    std::int8_t Int8();
    std::int16_t Int16();
    std::int32_t Int32();
    std::int64_t Int64();
    float Real32();
    double Real64();
    bool Bool();
    std::string_view Bytes(std::size_t count);

    // An element count from outside: fails unless so many elements of at least that size can still follow.
    std::size_t Count(std::int64_t count, std::size_t leastBytesEach) const;

    std::size_t Position() const { return m_Position; }
    std::size_t Left() const { return m_Bytes.size() - m_Position; }

private:
    std::string_view m_Bytes;
    std::size_t m_Position = 0;
};

class ByteWriter
{
public:
    void UInt8(std::uint8_t value);
    void UInt16(std::uint16_t value);
    void UInt32(std::uint32_t value);
    void UInt64(std::uint64_t value);
    void Int8(std::int8_t value);
    void Int16(std::int16_t value);
    void Int32(std::int32_t value);
    void Int64(std::int64_t value);
    void Real32(float value);
    void Real64(double value);
    void Bool(bool value);
    void Bytes(std::string_view bytes);

    const std::string& Data() const { return m_Data; }
    std::string Take() { return std::exchange(m_Data, {}); }

private:
    std::string m_Data;
};
