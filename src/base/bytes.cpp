#include "base/bytes.h"

#include <algorithm>
#include <bit>
#include <concepts>

namespace {

template <std::unsigned_integral Number> Number Take(ByteReader& reader)
{
    Number value = 0;
    int shift = 0;
    for (const char byte : reader.Bytes(sizeof(Number))) {
        value |= static_cast<Number>(static_cast<Number>(static_cast<unsigned char>(byte)) << shift);
        shift += 8;
    }
    return value;
}

template <std::unsigned_integral Number> void Append(std::string& data, Number value)
{
    for (std::size_t i = 0; i < sizeof(Number); ++i)
        data += static_cast<char>(value >> 8 * i & 0xFF);
}

} // namespace

std::uint8_t ByteReader::UInt8() { return Take<std::uint8_t>(*this); }

std::uint16_t ByteReader::UInt16() { return Take<std::uint16_t>(*this); }

std::uint32_t ByteReader::UInt32() { return Take<std::uint32_t>(*this); }

std::uint64_t ByteReader::UInt64() { return Take<std::uint64_t>(*this); }

std::int8_t ByteReader::Int8() { return static_cast<std::int8_t>(UInt8()); }

std::int16_t ByteReader::Int16() { return static_cast<std::int16_t>(UInt16()); }

std::int32_t ByteReader::Int32() { return static_cast<std::int32_t>(UInt32()); }

std::int64_t ByteReader::Int64() { return static_cast<std::int64_t>(UInt64()); }

float ByteReader::Real32() { return std::bit_cast<float>(UInt32()); }

double ByteReader::Real64() { return std::bit_cast<double>(UInt64()); }

bool ByteReader::Bool() { return UInt8() != 0; }

std::string_view ByteReader::Bytes(std::size_t count)
{
    if (count > Left())
        throw EndOfData();
    const std::string_view bytes = m_Bytes.substr(m_Position, count);
    m_Position += count;
    return bytes;
}

std::size_t ByteReader::Count(std::int64_t count, std::size_t leastBytesEach) const
{
    // At least one byte each, or any count would pass.
    if (count < 0 || static_cast<std::uint64_t>(count) > Left() / std::max<std::size_t>(leastBytesEach, 1))
        throw EndOfData();
    return static_cast<std::size_t>(count);
}

void ByteWriter::UInt8(std::uint8_t value) { Append(m_Data, value); }

void ByteWriter::UInt16(std::uint16_t value) { Append(m_Data, value); }

void ByteWriter::UInt32(std::uint32_t value) { Append(m_Data, value); }

void ByteWriter::UInt64(std::uint64_t value) { Append(m_Data, value); }

void ByteWriter::Int8(std::int8_t value) { UInt8(static_cast<std::uint8_t>(value)); }

void ByteWriter::Int16(std::int16_t value) { UInt16(static_cast<std::uint16_t>(value)); }

void ByteWriter::Int32(std::int32_t value) { UInt32(static_cast<std::uint32_t>(value)); }

void ByteWriter::Int64(std::int64_t value) { UInt64(static_cast<std::uint64_t>(value)); }

void ByteWriter::Real32(float value) { UInt32(std::bit_cast<std::uint32_t>(value)); }

void ByteWriter::Real64(double value) { UInt64(std::bit_cast<std::uint64_t>(value)); }

void ByteWriter::Bool(bool value) { UInt8(value); }

void ByteWriter::Bytes(std::string_view bytes) { m_Data += bytes; }
