#include "kit/client_errors.h"

#include "coreobjects/core_object_manager.h"
#include "coreobjects/data_sheet.h"
#include "coreobjects/records/small_tables.h"
#include "engine/services/stored_settings.h"
#include "kit/wl_localization.h"

#include <gtest/gtest.h>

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
    EXPECT_EQ(WLLocalization::Get(7, "USE"), "USE");
    EXPECT_EQ(WLLocalization::Get(7), "[7]");
}

TEST_F(TextsTest, TellWhichRequestFailed)
{
    EXPECT_EQ(KSGlobalString::SVError(ClientErrors::MemberLogin), "Login failed. Please try again later.(1002)");
    EXPECT_EQ(KSGlobalString::SVError(ClientErrors::PVPResult), "An error has occurred. Please try again.(1042)");
    Text(1091051).en_us("No server");
    EXPECT_EQ(KSGlobalString::SVError(ClientErrors::Reconnect), "No server(1000)");
    EXPECT_EQ(KSGlobalString::SVError(ClientErrors::Login), "No server(1004)");
}
