#include "engine/ui/text/text_layout.h"

#include "base/strings.h"
#include "engine/ui/text/text_breaks.h"
#include "tests/engine/ui/text_fonts.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <numeric>

namespace {

class TextLayoutTest : public testing::Test
{
protected:
    ShapedText Shape(std::string_view text) const { return {WithoutMarkup(text), TextDefaults::Get().Font, false}; }
    float WidthOf(std::string_view text) const { return ShapedText::SizeOf(Shape(text).BreakLines({})).x; }

    TextFonts m_Fonts;
};

struct BreakCase
{
    const char* What;
    const char* Text;
    const char* Room; // Lines have exactly the width of this text.
    const char* Lines;
};

TEST_F(TextLayoutTest, BreaksLinesWhereTheScriptAllowsIt)
{
    const BreakCase cases[] = {
        {"between words", "one two three", "one two", "one two |three"},
        {"blanks at the end need no room", "one two    three", "one two", "one two    |three"},
        {"where the text says so", "one\n\ntwo", "one two", "one||two"},
        {"inside a word that is too long", "to incredible", "incre", "to |incre|dible"},
        {"no line for less than a character", "ab", "", "a|b"},
        {"Chinese, but not before a full stop", "部署两个单位。战斗", "部署两个单位", "部署两个单|位。战斗"},
        {"Chinese, but not after an opening quote", "部署「单位」", "部署「", "部署|「单|位」"},
        {"Japanese, but not before a long vowel mark", "レアカードを", "レアカ", "レア|カード|を"},
        {"Korean between words", "전투가 끝날 때까지", "전투가 끝날 때", "전투가 끝날 |때까지"},
        {"Thai between words", "ภาษาไทยสวยงาม", "ภาษาไทยสว", "ภาษาไทย|สวยงาม"},
        {"Thai words that are too long, but not before a vowel", "ภาษา", "ภ", "ภา|ษา"},
        {"between flags", "🇩🇪🇫🇷", "🇩🇪🇫", "🇩🇪|🇫🇷"},
        {"never between a letter and its marks", "e\u0301e\u0301e\u0301", "ee", "e\u0301e\u0301|e\u0301"},
    };
    for (const BreakCase& each : cases) {
        SCOPED_TRACE(each.What);
        const std::u32string text = Strings::ToCodePoints(each.Text);
        const TextMeasure measure{32, 1, std::max(WidthOf(each.Room), 0.1f), 1};
        std::string lines;
        for (const TextLine& line : Shape(each.Text).BreakLines(measure))
            lines +=
                (line.Top > 0 ? "|" : "") + Strings::FromCodePoints(text.substr(line.Begin, line.End - line.Begin));
        EXPECT_EQ(lines, each.Lines);
    }
}

TEST(LineBreaks, AreFoundAroundEveryCharacter)
{
    std::u32string text;
    for (char32_t character = 1; character <= 0x10ffff; ++character)
        (text += character) += U'a';
    EXPECT_EQ(FindLineBreaks(text).size(), text.size());
}

struct OrderCase
{
    const char* Text;
    const char* Seen; // In visual order, left to right.
};

TEST_F(TextLayoutTest, ReordersRightToLeftText)
{
    const OrderCase cases[] = {
        {"ab אבג cd", "ab גבא cd"},
        {"אבג 12 ab (ד)", ")ד( ab 12 גבא"},
        {"ab אב 12 גד!", "ab דג 12 בא!"},
        {"אב! ", " !בא"},
        // A name in a sentence.
        {"\u2068אב\u2069 ab.", "\u2068בא\u2069 ab."},
    };
    for (const OrderCase& each : cases) {
        const std::u32string text = Strings::ToCodePoints(each.Text);
        const ShapedText shaped = Shape(each.Text);
        const TextLine line = shaped.BreakLines({})[0];
        std::u32string seen;
        for (const PlacedGlyph& glyph : shaped.PlaceLine(line, {}))
            seen += text[glyph.Character];
        EXPECT_EQ(Strings::FromCodePoints(seen), each.Seen);

        // Carets and selections see the same order.
        const std::vector<PlacedCharacter> places = shaped.PlaceCharacters(line, {});
        std::vector<std::size_t> order(text.size());
        std::iota(order.begin(), order.end(), 0);
        std::ranges::sort(order, {}, [&](std::size_t i) { return places[i].Left; });
        std::u32string placed;
        for (const std::size_t i : order)
            placed += text[i];
        EXPECT_EQ(Strings::FromCodePoints(placed), each.Seen);
    }
}

TEST_F(TextLayoutTest, FindsAFontForEveryScript)
{
    for (const char* text :
         {"Größe", "Отряд", "Μονάδα", "الوحدة", "יחידה", "单位單位", "ユニット", "유닛", "หน่วย", "→ ★ 😀👍"})
    {
        const ShapedText shaped = Shape(text);
        for (const PlacedGlyph& glyph : shaped.PlaceLine(shaped.BreakLines({})[0], {}))
            EXPECT_NE(glyph.Index, 0u) << text;
    }
}

TEST_F(TextLayoutTest, AsksTheFirstFallbackThatHasTheCharacter)
{
    std::vector<Asset<Font>>& fallbacks = TextDefaults::Get().Fallbacks;
    const std::vector<Asset<Font>> before = fallbacks;
    const auto faceOf = [&](const char* text) {
        const ShapedText shaped = Shape(text);
        return shaped.PlaceLine(shaped.BreakLines({})[0], {})[0].Face;
    };
    const Asset<Font> japanese = LoadAsset<Font>("japanese@ja_jp");
    EXPECT_NE(faceOf("直"), japanese->Face(false));
    fallbacks.insert(fallbacks.begin(), japanese);
    EXPECT_EQ(faceOf("直"), japanese->Face(false));
    EXPECT_EQ(faceOf("a"), TextDefaults::Get().Font->Face(false)); // Its own font has it.
    fallbacks = before;
}

} // namespace
