/*
 * Checks how a text is looked up by number and locale: the current locale first, then English,
 * then a given fallback or nothing. The fixture loads a table with a String section and no rows,
 * and the tests write just the records they need. Locale and stored settings are shared by the
 * whole process, so each test starts from empty settings, and the records are unloaded afterwards.
 */
#include "kit/client_errors.h"

#include "coreobjects/core_object_manager.h"
#include "coreobjects/data_sheet.h"
#include "coreobjects/records/small_tables.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/text/font.h"
#include "kit/localization.h"
#include "tests/engine/core/memory_content.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

class TextsTest : public testing::Test
{
protected:
    TextsTest()
    {
        StoredSettings::Open({});
        DataSheet sheet;
        sheet.Sections.push_back({RecordClass::Of("String").Declared, {}});
        CoreObjectManager::Instance().loadBinary(sheet.Write());
    }
    ~TextsTest() override { CoreObjectManager::Instance().unload(); }

    CoreObjects::String& Text(std::int64_t id)
    {
        // The table starts without rows, so sync has to make the record before Resolve can find
        // it.
        CoreObjectManager::Instance().sync({"String", id}, 0, {});
        return *CoreObjects::String::Resolve(id);
    }
};

} // namespace

TEST_F(TextsTest, AreEnglishWhereTheLanguageHasNone)
{
    CoreObjects::String& text = Text(7);
    text.en_us("Attack");
    EXPECT_EQ(WLLocalization::Get(7), "Attack");

    WLLocalization::Locale("de_dd");
    EXPECT_EQ(WLLocalization::Get(7), "Attack");
    text.de_dd("Angriff");
    EXPECT_EQ(WLLocalization::Get(7), "Angriff");

    WLLocalization::Locale("nowhere");
    EXPECT_EQ(WLLocalization::Get(7), "Attack");
    EXPECT_EQ(WLLocalization::Get(8), "");
}

TEST_F(TextsTest, HaveAFallbackUntilTheyAreWritten)
{
    EXPECT_EQ(WLLocalization::Get(7, "USE"), "USE");
    Text(7).en_us("[7]");
    // A text that is only its own number in brackets counts as not written, but without a fallback
    // it is returned as it stands.
    EXPECT_EQ(WLLocalization::Get(7, "USE"), "USE");
    EXPECT_EQ(WLLocalization::Get(7), "[7]");
}

TEST_F(TextsTest, CallThePlayerByName)
{
    Text(7).en_us("{PlayerName}! The {PlayerAgentName}?");
    Text(1709999).en_us("Agent");
    // The agent's name is the text of record 1709999 with the player's name after it.
    EXPECT_EQ(WLLocalization::GetFormatedString(7, "Vega"), "Vega! The Agent Vega?");
}

TEST_F(TextsTest, AreEnglishWhereTheGameIsNotTranslated)
{
    Text(1001021).en_us("English");
    Text(1001021).de_dd("Deutsch");
    // Record 1001021 has a German text but no French one, so fr_mf counts as not translated.
    for (const auto& [locale, ofTexts] : {std::pair("de_dd", "de_dd"), {"fr_mf", "en_us"}, {"en_us", "en_us"}}) {
        WLLocalization::Locale(locale);
        EXPECT_EQ(WLLocalization::LocaleOfTexts(), ofTexts);
    }
}

TEST_F(TextsTest, UseTheDevicesLanguageUntilThePlayerChooses)
{
    const std::pair<const char*, std::string_view> cases[] = {
        {"de_AT.UTF-8", "de_dd"}, {"es", "es_bs"},    {"zh_HK.UTF-8", "zh_tw"}, {"zh_CN", "zh_cn"},
        {"zh", "en_us"},          {"ar_AE", "en_us"}, {"C", "en_us"},
    };
    for (const auto& [device, locale] : cases) {
        // Each case needs empty settings, since the first locale worked out is kept as a choice.
        StoredSettings::Open({});
        setenv("LANG", device, 1);
        EXPECT_EQ(WLLocalization::Locale(), locale) << device;
    }
    setenv("LANG", "de_DE", 1); // An earlier choice persists.
    // The last case, C, has left en_us behind.
    EXPECT_EQ(WLLocalization::Locale(), "en_us");
    EXPECT_FALSE(WLLocalization::IsRTL());
    WLLocalization::Locale("ar_ae");
    EXPECT_TRUE(WLLocalization::IsRTL());
    setenv("LANG", "C", 1);
}

TEST_F(TextsTest, DrawSharedCharactersAsTheLanguageDoes)
{
    const MemoryContent content(
        {{"fonts/one@zh_cn.yaml", "{}"}, {"fonts/two.yaml", "{}"}, {"fonts/three@ja_jp.yaml", "{}"}});
    auto& fonts = TextDefaults::Get().Fallbacks;
    const auto before =
        std::exchange(fonts, {LoadAsset<Font>("one@zh_cn"), LoadAsset<Font>("two"), LoadAsset<Font>("three@ja_jp")});
    const auto order = [&] {
        std::string names;
        for (const auto& font : fonts)
            names += font->Name() + " ";
        return names;
    };
    WLLocalization::Locale("ja_jp");
    EXPECT_EQ(order(), "three@ja_jp one@zh_cn two ");
    WLLocalization::Locale("en_us");
    EXPECT_EQ(order(), "three@ja_jp one@zh_cn two ");
    WLLocalization::Locale("zh_cn");
    // The font marked for the locale moves to the front and the others keep their order; en_us
    // matches none and changes nothing.
    EXPECT_EQ(order(), "one@zh_cn three@ja_jp two ");
    fonts = before;
}

TEST_F(TextsTest, NameTheRequestThatFailed)
{
    EXPECT_EQ(KSGlobalString::SVError(ClientErrors::MemberLogin), "Login failed. Please try again later. (1002)");
    EXPECT_EQ(KSGlobalString::SVError(ClientErrors::PVPResult), "An error has occurred. Please try again. (1042)");
    Text(1091051).en_us("No server");
    // Reconnect and Login share record 1091051, and only the number tells them apart.
    EXPECT_EQ(KSGlobalString::SVError(ClientErrors::Reconnect), "No server (1000)");
    EXPECT_EQ(KSGlobalString::SVError(ClientErrors::Login), "No server (1004)");
}
