#include "base/bytes.h"

#include <gtest/gtest.h>
#include <limits>

using namespace std::string_view_literals;

TEST(Bytes, LittleEndianRoundTrips)
{
    ByteWriter writer;
    writer.Bool(true);
    writer.UInt16(0x1234);
    writer.Int32(-2);
    writer.UInt64(0x0102030405060708);
    writer.Real32(1.5f);
    writer.Real64(-2.0);
    writer.Bytes("ab\0"sv);
    const std::string data = writer.Take();
    EXPECT_EQ(data, "\x01"
                    "\x34\x12"
                    "\xFE\xFF\xFF\xFF"
                    "\x08\x07\x06\x05\x04\x03\x02\x01"
                    "\x00\x00\xC0\x3F"
                    "\x00\x00\x00\x00\x00\x00\x00\xC0"
                    "ab\x00"sv);

    ByteReader reader(data);
    EXPECT_TRUE(reader.Bool());
    EXPECT_EQ(reader.UInt16(), 0x1234);
    EXPECT_EQ(reader.Int32(), -2);
    EXPECT_EQ(reader.UInt64(), 0x0102030405060708u);
    EXPECT_EQ(reader.Real32(), 1.5f);
    EXPECT_EQ(reader.Real64(), -2.0);
    EXPECT_EQ(reader.Bytes(3), "ab\0"sv);
    EXPECT_EQ(reader.Left(), 0u);
}

TEST(Bytes, ReadingPastTheEndMovesNothing)
{
    ByteReader reader("\x01\x02\x03"sv);
    EXPECT_THROW(reader.UInt32(), EndOfData);
    EXPECT_THROW(reader.Bytes(std::numeric_limits<std::size_t>::max()), EndOfData);
    EXPECT_EQ(reader.UInt16(), 0x0201);
    EXPECT_THROW(reader.Int16(), EndOfData);
    EXPECT_EQ(reader.Position(), 2u);
}

TEST(Bytes, CountsAreCheckedAgainstWhatIsLeft)
{
    ByteReader reader("0123456789"sv);
    reader.UInt8();
    EXPECT_EQ(reader.Count(3, 3), 3u);
    EXPECT_EQ(reader.Count(0, 100), 0u);
    EXPECT_THROW(reader.Count(4, 3), EndOfData);
    EXPECT_THROW(reader.Count(-1, 1), EndOfData);
    EXPECT_THROW(reader.Count(std::numeric_limits<std::int64_t>::max(), 8), EndOfData);
    EXPECT_THROW(reader.Count(10, 0), EndOfData);
}
