/*
 * Checks that a localized label takes its text from the string records, fills in its parameters
 * and follows a change of language. The fixture loads a sheet without records and adds two
 * strings, which the tests refer to by ID.
 */
#include "app/localized_text.h"

#include "coreobjects/data_sheet.h"
#include "coreobjects/records/game_config.h"
#include "coreobjects/records/small_tables.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/text/label.h"
#include "kit/localization.h"
#include "tests/engine/ui/canvas_fixture.h"

namespace {

class LocalizedText : public UITest
{
protected:
    LocalizedText()
    {
        StoredSettings::Open({});
        DataSheet sheet;
        for (const char* category : {"String", "GameConfig"})
            sheet.Sections.push_back({RecordClass::Of(category).Declared, {}});
        CoreObjectManager::Instance().loadBinary(sheet.Write());
        Text(1, "{0} of {1} {2}");
        Text(2, "Friends");
    }
    // The manager is shared by all tests in the program, so its records must not stay behind.
    ~LocalizedText() override { CoreObjectManager::Instance().unload(); }

    static void Text(std::int64_t id, const std::string& text)
    {
        CoreObjectManager::Instance().sync({"String", id}, 0, {});
        CoreObjects::String::Resolve(id)->en_us(text);
    }
    static std::string Shown(const SceneObject& object) { return object.Get<Label>()->Text(); }
};

} // namespace

TEST_F(LocalizedText, IsShownInitiallyAndOnChange)
{
    SceneObject& plain = Make("Label: {}\nLocalizedText: { StringID: 1 }");
    EXPECT_EQ(Shown(plain), "{0} of {1} {2}");
    plain.Get<UILocalizationText>()->StringID(2);
    EXPECT_EQ(Shown(plain), "Friends");
    // No string has the ID 3, which gives an empty label instead of the previous text.
    plain.Get<UILocalizationText>()->StringID(3);
    EXPECT_EQ(Shown(plain), "");

    const SceneObject& filled =
        Make("Label: {}\nLocalizedText: { StringID: 1, Parameters: [{ Type: Const, Key: three }, "
             "{ Key: FriendMax }] }");
    // A Const parameter gives its key as it stands, FriendMax is 0 because GameConfig has no
    // records, and {2} stays because there is no third parameter.
    EXPECT_EQ(Shown(filled), "three of 0 {2}");
}

TEST_F(LocalizedText, FollowsTheLanguageWhenItAppearsAgain)
{
    CoreObjects::String::Resolve(2)->de_dd("Freunde");
    SceneObject& text = Make("Label: {}\nLocalizedText: { StringID: 2 }");
    EXPECT_EQ(Shown(text), "Friends");
    WLLocalization::Locale("de_dd");
    text.Active(false);
    text.Active(true);
    EXPECT_EQ(Shown(text), "Freunde");
    // Text that code has set must survive the next activation, and not be replaced by string 2.
    text.Get<Label>()->Text("7 Freunde"); // By code.
    text.Active(false);
    text.Active(true);
    EXPECT_EQ(Shown(text), "7 Freunde");
}
