/*
 * Checks how YAML text becomes a tree of scene objects with components, and which message comes
 * out when the text is wrong. Shelf and Reward exist to be filled from YAML through their Describe
 * functions. The fixture serves a theme and a small box template from memory, and the tests decode
 * further templates that draw on both. Faulty YAML goes through ErrorOf, so that its message can
 * be compared word for word. The last test feeds JSON to DataNode and needs no fixture.
 */
#include "engine/core/assets/templates.h"
#include "engine/core/world.h"
#include "tests/engine/core/memory_content.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

namespace {

struct Reward
{
    static void Describe(auto& type)
    {
        type.Field("Item", &Reward::Item);
        type.Field("Count", &Reward::Count);
    }
    std::string Item;
    // Stays 1 when the YAML gives no Count, as for "{ Item: key }" below.
    int Count = 1;
};

class Shelf : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Rewards", &Shelf::m_Rewards);
        type.Field("Tint", &Shelf::m_Tint);
        type.Field("Next", &Shelf::m_Next);
        type.Field("OnOpen", &Shelf::m_OnOpen);
        type.Method("Show", &Shelf::Show);
    }
    void Show(int page)
    {
        // Throws before m_Page changes, so a failed call leaves the page as it was.
        if (page < 0)
            throw std::out_of_range("there is no such page");
        m_Page = page;
    }

    std::vector<Reward> m_Rewards;
    Color m_Tint;
    Ref<Shelf> m_Next;
    Event<int> m_OnOpen;
    // Not described, so YAML can't set it; the tests read it to see which calls arrived.
    int m_Page = 0;
};
REGISTER_COMPONENT(Shelf, "Shelf");

class TemplatesTest : public testing::Test
{
protected:
    // Returns an empty string when the text decodes without an error, so a case that wrongly
    // succeeds fails the comparison.
    static std::string ErrorOf(std::string yaml)
    {
        try {
            Template::Decode(std::move(yaml), "test");
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    }

    MemoryContent m_Content{{{"theme.yaml", R"(
colors: { accent: "#ff8000" }
styles:
  bright: { Shelf: { Tint: accent 50%, Rewards: [{ Item: coin }] } }
)"},
                             {"templates/box.yaml", R"(
name: Box
children:
  - name: Lid
    style: bright
)"}}};
    ManualClock m_Clock;
    World m_World{m_Clock};
};

} // namespace

TEST_F(TemplatesTest, JoinStylesNestedTemplatesReferencesAndCalls)
{
    ExpectError("there is no such page");
    // Next is looked up from the object itself, while the paths in OnOpen begin with the root's
    // own name, Room.
    const auto made = Template::Decode(R"(
name: Room
Shelf:
  Next: Second/Lid
  OnOpen: [Room/Second/Lid.Show, { Call: Room.Show, With: 3 }]
children:
  - { name: First, template: box }
  - name: Second
    template: box
    active: false
    with:
      Lid: { position: [1, 2, 3], Shelf: { Rewards: [{ Item: card, Count: 2 }, { Item: key }] } }
)",
                                       "room");
    SceneObject& room = Instantiate(*made);
    Shelf& shelf = *room.Get<Shelf>();
    const Shelf& second = *room.Find("Second/Lid")->Get<Shelf>();
    EXPECT_EQ(shelf.m_Next, &second);
    // The accent #ff8000 gives green 0x80, which is 128 of 255, and "50%" becomes the alpha of
    // 0.5.
    EXPECT_EQ(second.m_Tint, (Color{1, 128 / 255.0f, 0, 0.5f}));
    // The list under "with" replaces the one from the style: two rewards, not the coin and two
    // more.
    ASSERT_EQ(second.m_Rewards.size(), 2u);
    EXPECT_EQ(second.m_Rewards[0].Count, 2);
    EXPECT_EQ(second.m_Rewards[1].Count, 1);
    EXPECT_EQ(second.Object().Position(), Vec3(1, 2, 3));
    EXPECT_FALSE(room.Find("Second")->Active());
    EXPECT_EQ(room.Find("First/Lid")->Get<Shelf>()->m_Rewards[0].Item, "coin");

    // Lid.Show has no argument of its own and gets the event's 8; Room.Show has "With: 3" and gets
    // 3 whatever is sent.
    shelf.m_OnOpen(8);
    EXPECT_EQ(second.m_Page, 8);
    EXPECT_EQ(shelf.m_Page, 3);

    // Cleared so that the 3 below can come only from this second event, whose first call throws on
    // -1.
    shelf.m_Page = 0;
    shelf.m_OnOpen(-1);
    EXPECT_EQ(shelf.m_Page, 3) << "A call that fails stops neither the others nor the sender.";
}

TEST_F(TemplatesTest, MirrorPartsAndKeepStylesOfTheirOwn)
{
    const auto made = Template::Decode(R"(
styles: { stocked: { Shelf: {} } }
children:
  - { mirror: true, position: [1, 2, 3], rotation: [10, 20, 30], children: [{ style: stocked, position: [1, 1, 1] }] }
)",
                                       "test");
    ASSERT_EQ(made->Root().ChildCount(), 2u);
    // One child with "mirror" yields two under the root: the part itself and its twin, reflected
    // in x.
    const SceneObject &tip = made->Root().Child(0).Child(0), &twin = made->Root().Child(1).Child(0);
    EXPECT_NEAR(twin.WorldPosition().x, -tip.WorldPosition().x, 1e-5);
    EXPECT_NEAR(twin.WorldPosition().y, tip.WorldPosition().y, 1e-5);
    EXPECT_NEAR(twin.WorldPosition().z, tip.WorldPosition().z, 1e-5);
    // An empty "Shelf: {}" in a style still adds the component, and the twin has it too.
    EXPECT_EQ(twin.Components().size(), 1u);
    // A style declared inside one template isn't known to another.
    EXPECT_THROW(Template::Decode("style: stocked", "other"), DataError);
}

TEST_F(TemplatesTest, ReportErrorsWithFileAndLine)
{
    // The case with the template 'nowhere' raises this message as well as the one that Decode
    // throws.
    ExpectError("the content has no templates/nowhere.yaml");
    const std::pair<const char*, const char*> cases[] = {
        {"Shelf:\n  Colour: red", "templates/test.yaml:2: there is no field 'Colour' here"},
        {"Shell: {}", "templates/test.yaml:1: there is no component 'Shell'"},
        {"Shelf: { Tint: mauve }", "templates/test.yaml:1: 'mauve' is no colour"},
        {"Shelf: { Next: Gone }", "templates/test.yaml:1: there is no object 'Gone'"},
        {"Shelf: { OnOpen: Object.Jump }", "templates/test.yaml:1: no component of 'Object' has a method 'Jump'"},
        {"Shelf: { Rewards: [{ Count: many }] }", "templates/test.yaml:1: 'many' is no whole number of this range"},
        {"colour: red", "templates/test.yaml:1: an object has no 'colour'"},
        {"style: dim", "templates/test.yaml:1: the theme has no style 'dim'"},
        {"children:\n  - template: nowhere", "templates/test.yaml:2: the template 'nowhere' isn't there or is faulty"},
        {"template: box\nwith: { Key: {} }", "templates/test.yaml:2: there is no 'Key' in it"},
        {"a: [", "templates/test.yaml:1: end of sequence flow not found"},
    };
    for (const auto& [yaml, error] : cases)
        EXPECT_EQ(ErrorOf(yaml), error);
}

TEST(DataNodeTest, MaliciousInputEndsInAnError)
{
    for (const std::string& text : {std::string("{"), std::string(1'000'000, '['), std::string("\xff")})
        EXPECT_THROW(DataNode::FromJson(text, "list.json"), DataError);
    // Every bracket is closed here, so the depth alone is the reason to refuse it.
    const std::string deep = std::string(100'000, '[') + std::string(100'000, ']');
    EXPECT_THROW(DataNode::FromJson(deep, "list.json"), DataError);
    EXPECT_EQ(DataNode::FromJson(R"({"a": [1, "b"]})", "list.json").ToJson(), R"({"a":[1,"b"]})");
}
