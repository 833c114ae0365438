/*
 * Masks unwanted words in players' texts in two ways, both regardless of the text's case. Fixed
 * keywords are covered character by character, while a match of a pattern is replaced as a whole
 * by one mask. Patterns come from a column for all languages and from one for the player's
 * language.
 */
#include "datacenters/word_filters.h"
#include "tests/datacenters/game.h"

#include <gtest/gtest.h>

namespace {

using WordFilters = Game;

TEST_F(WordFilters, Keywords)
{
    // Row 4 has no keyword and must not match everything. "Loud" matches nothing, not even itself,
    // because the text is lowered before the comparison and the keyword isn't.
    Load({{"RegexFilter",
           {{1, {{"Keyword", "bad"}}}, {2, {{"Keyword", "übel"}}}, {3, {{"Keyword", "Loud"}}}, {4, {}}}}});
    for (const auto& [text, masked] : std::vector<std::pair<std::string, std::string>>{{"", ""},
                                                                                       {"Loud", "Loud"},
                                                                                       {"SinBAD", "Sin***"},
                                                                                       {"bad and bad", "*** and ***"},
                                                                                       {"Bad bad", "*** ***"},
                                                                                       {"so ÜBEL!", "so ****!"}})
    {
        // The mask is repeated for each character, not each byte: "ÜBEL" becomes four stars
        // although it takes five bytes.
        EXPECT_EQ(KSFilterWordDataCenter::Replace(text, "*"), masked);
        EXPECT_EQ(KSFilterWordDataCenter::IsMatch(text), text != masked);
    }
}

TEST_F(WordFilters, PatternsOfAllLanguagesThenOfThePlayers)
{
    // The sheet is built in memory and loaded in its binary form, which lets the test add language
    // columns of its own.
    DataSheet sheet;
    DataSheet::Section& section =
        sheet.Sections.emplace_back(DataSheet::Section{RecordClass::Of("RegexFilter").Declared, {}});
    DataSheet::Row row{1, {}};
    for (const auto& [column, pattern] : {std::pair("global", "ba+d"), {"de_dd", "mi(st|es)"}}) {
        KESTOVA::CoreObjects::Declaration::Field<std::string>(section.Schema, column);
        row.Values.Set(section.Schema, column, pattern);
    }
    section.Rows.push_back(row);
    section.Rows.push_back({2, {}});
    section.Rows.back().Values.Set(section.Schema, "global", "evil");
    ASSERT_TRUE(m_Store.loadBinary(sheet.Write()));
    // "Mist" is caught by the German pattern, the others by the global ones. "BAAD" shrinks to a
    // single star.
    EXPECT_EQ(KSRegexFilterDataCenter::RegexReplace("BAAD Mist, bad evil", "de_dd"), "* *, * *");
    EXPECT_TRUE(KSRegexFilterDataCenter::IsRegexMatch("mies", "de_dd"));
    // The same word passes for another language, whose column has no such pattern.
    EXPECT_FALSE(KSRegexFilterDataCenter::IsRegexMatch("mies", "en_us"));
}

} // namespace
