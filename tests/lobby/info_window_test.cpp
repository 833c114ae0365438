/*
 * Shows an info window through a trigger object and follows its texts from the loaded String table
 * into the labels. The window comes from a template in memory, so table and template must both
 * exist before ShowInfo is called.
 */
#include "lobby/info_window.h"

#include "tests/datacenters/game.h"
#include "tests/ui/windows_test.h"

namespace {

// Makes the Game fixture usable as a plain object; googletest leaves TestBody pure, so it needs a
// body here.
class Texts final : public Game
{
public:
    Texts() { Load({{"String", {{1, {{"en_us", "Gold"}}}, {2, {{"en_us", "Shines."}}}}}}); }
    void TestBody() override {}
};

} // namespace

TEST_F(WindowsTest, AnInfoExplainsItsObjectUntilTheNextTouch)
{
    const Texts texts;
    const MemoryContent content(MemoryContent::Files{{"templates/resource/window/INFO_WINDOW.yaml", R"(
active: false
Rect: { anchor: stretch }
Image: {}
InfoWindow: { Style: SubMenu, Frame: Frame, Title: Title, Content: Text, Layout: Text }
children:
  - name: Frame
    Rect: {}
    Column: {}
    FitToContent: { Width: true }
    children: [{ name: Title, Label: {} }, { name: Text, Label: {}, LayoutItem: {} }]
)"}});
    SceneObject& gold = Make("Rect: {}\nInfo: { TitleID: 1, ContentID: 2, PreferredWidth: 300 }", &m_Screen);
    gold.Get<UIGenericInfoShown>()->ShowInfo();
    Frames(0.5);
    auto* window = UIWindowManager::FindWindow<UIGenericInfoWindow>("INFO_WINDOW");
    ASSERT_TRUE(window && window->isShown());
    EXPECT_EQ(window->Object().Find("Frame/Title")->Get<Label>()->Text(), "Gold");
    EXPECT_EQ(window->Object().Find("Frame/Text")->Get<Label>()->Text(), "Shines.");
    // The PreferredWidth of the Info sets the text's width, and the frame fits itself to it.
    EXPECT_EQ(RectTransform::Of(*window->Object().Find("Frame"))->Size().x, 300);
    Press({100, 100});
    EXPECT_FALSE(window->isShown());
}
