/*
 * Compares digests, as lowercase hex, with known values and takes Base64 both ways over the same
 * pairs. Since the encoded text is a literal, an encoder and a decoder that share a mistake still
 * fail.
 */
#include "base/digest.h"

#include <gtest/gtest.h>

using namespace std::string_view_literals;

// The published test vectors of each algorithm.
TEST(Digest, KnownDigests)
{
    EXPECT_EQ(Digest::Hex(Digest::Md5("")), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Digest::Hex(Digest::Md5("message digest")), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_EQ(Digest::Hex(Digest::Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(Digest::Hex(Digest::HmacSha256("Jefe", "what do ya want for nothing?")),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    EXPECT_EQ(Digest::Hex(Digest::HmacSha256({}, {})),
              "b613679a0814d9ec772f95d778c35fc5ff1697c493715653c6c712144292c5ad");
}

TEST(Digest, Base64RoundTrips)
{
    // The sv suffix keeps the zero bytes, where a plain literal would end. The last pair covers
    // '/', '+' and double padding.
    const std::pair<std::string_view, const char*> pairs[] = {
        {""sv, ""}, {"f"sv, "Zg=="}, {"fo"sv, "Zm8="}, {"foo"sv, "Zm9v"}, {"\0\xFF\xFE\0"sv, "AP/+AA=="},
    };
    for (const auto& [bytes, text] : pairs) {
        EXPECT_EQ(Digest::Base64(bytes), text);
        EXPECT_EQ(Digest::FromBase64(text), bytes);
    }
    // Decoding is strict: missing or misplaced padding, a space or a line end voids the whole
    // text.
    for (const char* text : {" ", "Zg", "Zg=", "Z===", "====", "Zg==Zm9v", "Zm9v\n", "    Zm9v", "Zm9v----", "Zm9?"})
        EXPECT_EQ(Digest::FromBase64(text), std::nullopt) << text;
}
