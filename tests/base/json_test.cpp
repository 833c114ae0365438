/*
 * Checks that JSON nested deeper than 100 levels is refused like malformed text, either by a
 * discarded value or by an exception.
 */
#include "base/json.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

static std::string Nested(std::size_t depth) { return std::string(depth, '[') + std::string(depth, ']'); }

TEST(Json, MalformedAndDeeplyNestedTextsAreRejected)
{
    // Brackets inside a string don't count as nesting, and the escaped quote doesn't end the
    // string.
    const std::string brackets = std::string(1000, '[') + R"(\"[)";
    EXPECT_EQ(ParseJson('"' + brackets + '"'), std::string(1000, '[') + "\"[");
    EXPECT_FALSE(ParseJson(Nested(100)).is_discarded());
    for (const std::string& bad : {Nested(101), std::string(1'000'000, '['), std::string("{\"a\""), std::string()}) {
        EXPECT_TRUE(ParseJson(bad).is_discarded());
        EXPECT_THROW(ParseJson(bad, JsonErrors::Throw), std::exception);
    }
}
