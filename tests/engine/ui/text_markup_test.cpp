#include "engine/ui/text/text_markup.h"

#include "base/format.h"
#include "base/log.h"
#include "base/plain_text.h"
#include "base/strings.h"
#include "engine/ui/text/font.h"
#include "tests/engine/core/memory_content.h"
#include "tests/engine/ui/text_fonts.h"

#include <gtest/gtest.h>

namespace {

// "[what differs from the plain style:its characters]"
std::string Describe(const StyledText& text)
{
    std::string described;
    for (std::size_t i = 0; i < text.Characters.size();) {
        const TextStyle& style = text.Styles[text.StyleOf[i]];
        std::string look;
        if (style.Tint)
            look += WriteValue(*style.Tint).Scalar();
        if (style.Size > 0)
            look += Format("{0}", style.Size);
        if (style.Bold)
            look += "b";
        if (style.Inline)
            look += style.Inline->Name();
        std::size_t end = i;
        while (end < text.Characters.size() && text.StyleOf[end] == text.StyleOf[i])
            ++end;
        const std::string part = Strings::FromCodePoints(text.Characters.substr(i, end - i));
        described += look.empty() ? part : "[" + look + ":" + (style.Inline ? "" : part) + "]";
        i = end;
    }
    return described;
}

TEST(TextMarkupTest, TagsChangeTheLook)
{
    const TextFonts fonts;
    const MemoryContent pictures({{"pictures/inline/gold.png", Picture(2, 2).EncodePng()}});
    const Log::Listening quiet([](Log::Level, std::string_view) {});

    const std::pair<const char*, const char*> cases[] = {
        {"plain", "plain"},
        {"<color=#55FF2B>+3</color> of", "[#55ff2bff:+3] of"},
        {"<color=#55ff2b80>a", "[#55ff2b80:a]"},
        {"<color=red>a<b>b</color>c</b>d", "[#ff4040ff:a][#ff4040ffb:b][b:c]d"},
        {"<size=26>a<size=\"40\">b</size>c</size>d", "[26:a][40:b][26:c]d"},
        {"<size=40><sprite=0></size>5", "[40inline/gold:]5"},
        {"<sprite name=gold><sprite name=gold>", "[inline/gold:][inline/gold:]"},
        {"a</color>b", "ab"},

        {"1 < 2 > 1 <", "1 < 2 > 1 <"},
        {"<i>a</i><>", "<i>a</i><>"},
        {"<color=#12345>a<color=nothing>b<color=#gggggg>", "<color=#12345>a<color=nothing>b<color=#gggggg>"},
        {"<size=0>a<size=-1>b<size=1e9>c<size=nan>d<size=>", "<size=0>a<size=-1>b<size=1e9>c<size=nan>d<size=>"},
        {"<sprite=99><sprite=-1><sprite name=../../theme>", "<sprite=99><sprite=-1><sprite name=../../theme>"},
        {"<color=<b>a", "<color=[b:a]"},
        {"a\xff\xc3", "a\uFFFD\uFFFD"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(Describe(ReadMarkup(text)), expected);
}

TEST(TextMarkupTest, PlainTextShowsAsTypedBesideMarkup)
{
    const TextFonts fonts;
    const std::string name = PlainText("<b>{1}</color><size=90>x");
    EXPECT_EQ(Describe(ReadMarkup(Format("<b>{0}</b> {1}", name, "won"))), "[b:<b>{1}</color><size=90>x] won");
    EXPECT_EQ(TypedText(name), "<b>{1}</color><size=90>x");
}

TEST(TextMarkupTest, SurvivesAnyNumberOfTags)
{
    std::string text;
    for (int i = 0; i < 70000; ++i)
        text += "<b>x";
    EXPECT_GE(ReadMarkup(text).Characters.size(), 70000u);
    EXPECT_EQ(ReadMarkup(std::string(1'000'000, '<')).Characters.size(), 1'000'000u);
}

} // namespace
