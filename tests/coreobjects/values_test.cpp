// Ids and values: their text forms, binary forms and conversions.
#include "coreobjects/core_value.h"
#include "coreobjects/server_string.h"
#include "tests/coreobjects/image.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace {

TEST(CoreIDs, TextForm)
{
    EXPECT_EQ((CoreID{"Account", -3}).CombinedID(), "Account:-3");
    EXPECT_EQ(CoreID::Empty.CombinedID(), ":0");

    // Spaces around the number are ignored and the category may be empty. Without a number, or
    // with more than one colon, the whole text gives the empty id.
    const std::pair<const char*, CoreID> texts[] = {
        {"Card:12", {"Card", 12}},
        {"Account:-4", {"Account", -4}},
        {"Card: 12 ", {"Card", 12}},
        {":7", {"", 7}},
        {"Card", {}},
        {"Card:", {}},
        {"a:b:1", {}},
        {"Card:1:2", {}},
    };
    for (const auto& [text, id] : texts)
        EXPECT_EQ(CoreID::FromCombined(text), id) << text;
}

TEST(CoreValues, ConvertWhenRead)
{
    // Halves go to the even neighbour, so 2.5 becomes 2 and 3.5 becomes 4.
    EXPECT_EQ(CoreValue(2.5).ToInt32(), 2);
    EXPECT_EQ(CoreValue(3.5).ToInt32(), 4);
    EXPECT_EQ(CoreValue(" -12 ").ToInt64(), -12);
    EXPECT_EQ(CoreValue("1.5e3").ToReal(), 1500.0);
    EXPECT_EQ(CoreValue(true).ToInt32(), 1);
    EXPECT_TRUE(CoreValue(" TRUE ").ToBoolean());
    EXPECT_EQ(CoreValue::Null.ToInt32(), 0);
    EXPECT_EQ(CoreValue(CoreIDs{{"Card", 1}}).ToString(), "");
    EXPECT_TRUE(CoreValue(5).ToCoreIDs().empty());

    EXPECT_EQ(CoreValue(true).ToString(), "True");
    EXPECT_EQ(CoreValue(0.1).ToString(), "0.1");
    EXPECT_EQ(CoreValue(1e20).ToString(), "1E+20");
    // The text is the shortest for a 32-bit number, while ToReal shows the exact value, slightly
    // above 0.1.
    EXPECT_EQ(CoreValue::Real32(0.1f).ToString(), "0.1");
    EXPECT_EQ(CoreValue::Real32(0.1f).ToReal(), static_cast<double>(0.1f));
}

TEST(CoreValues, WhatDoesNotFitIsAnError)
{
    EXPECT_THROW(CoreValue(std::numeric_limits<std::uint32_t>::max()).ToInt32(), ConversionError);
    EXPECT_THROW(CoreValue(-1).ToUInt64(), ConversionError);
    // 2^63 is one more than the largest 64-bit integer, while -2^63 is exactly the smallest and
    // still fits.
    EXPECT_THROW(CoreValue(std::ldexp(1.0, 63)).ToInt64(), ConversionError);
    EXPECT_EQ(CoreValue(-std::ldexp(1.0, 63)).ToInt64(), std::numeric_limits<std::int64_t>::min());
    EXPECT_THROW(CoreValue(std::nan("")).ToInt32(), ConversionError);
    // Unlike null, which reads 0, an empty text is an error.
    EXPECT_THROW(CoreValue("").ToInt32(), ConversionError);
    EXPECT_THROW(CoreValue("yes").ToBoolean(), ConversionError);
}

TEST(CoreValues, BinaryForm)
{
    // Each value is a four-byte type, lowest byte first, and its payload. The same bytes FEFFFFFF
    // are -2 as type 1 and 4294967294 as type 2. Lengths of texts count bytes, so the one letter
    // C3A9 has length 2.
    const std::string values = Image(R"(
        01000000 FEFFFFFF   02000000 FEFFFFFF   03000000 000000000000F83F   04000000 0200 C3A9   05000000 02
        08000000 01000000 0400'Card' FFFFFFFFFFFFFFFF   09000000 0000000000000080   0A000000 0000000000000080)");
    ByteReader reader(values);
    ByteWriter writer;
    std::string texts;
    while (reader.Left() > 0) {
        const CoreValue value = CoreValue::read(reader);
        // Ids have no text and other values have no ids, so each entry shows one of the two, with
        // ":0" after plain values.
        texts += value.ToString() + value.ToCoreIDs().First().CombinedID() + " ";
        value.write(writer);
    }
    EXPECT_EQ(texts, "-2:0 4294967294:0 1.5:0 é:0 True:0 Card:-1 -9223372036854775808:0 9223372036854775808:0 ");
    std::string again = values;
    // The first byte 5 begins the type of the truth value, so its payload is four bytes further
    // on. It was read from a 2.
    again[again.find('\x05') + 4] = 1; // true is written as 1
    EXPECT_EQ(writer.Data(), again);

    // An unknown type has no payload.
    const std::string unknown = Image("07000000 2A");
    ByteReader next(unknown);
    EXPECT_TRUE(CoreValue::read(next).isNull());
    // Only the four bytes of the type are consumed, and 2A is left for the next read.
    EXPECT_EQ(next.Left(), 1u);
}

TEST(ServerStrings, ATextThatIsTooLongIsRefused)
{
    ByteWriter writer;
    // The length is written in two bytes, so 65535 is the longest that fits; 65536 would wrap to
    // 0.
    EXPECT_THROW(KESTOVA::CoreObjects::CoreObjectExtensions::WriteServerString(writer, std::string(65536, 'a')),
                 std::length_error);
    // The length is checked before anything is written, so a refused text leaves no partial data
    // behind.
    EXPECT_TRUE(writer.Data().empty());
    EXPECT_NO_THROW(KESTOVA::CoreObjects::CoreObjectExtensions::WriteServerString(writer, std::string(65535, 'a')));
}

} // namespace
