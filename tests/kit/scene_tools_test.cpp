/*
 * Checks searches through a tree of scene objects, downwards and upwards, and two helpers for
 * layers and positions. A search for one exact name, up or down, may return the object it starts
 * from.
 */
#include "kit/tools/scene_tools.h"

#include "engine/core/world.h"

#include <gtest/gtest.h>

TEST(SceneTools, SearchATreeBranchByBranch)
{
    ManualClock clock;
    World world(clock);
    SceneObject& root = world.Create("Model");
    SceneObject& first = world.Create("Arm", &world.Create("Body", &root));
    SceneObject& second = world.Create("Arm", &root);
    SceneObject& inner = world.Create("Arm", &second);
    inner.Active(false);

    EXPECT_EQ(KSCoreTools::GetChildByEquals(root, "Model"), &root);
    // A branch is followed to its end before the next sibling, so the Arm inside Body comes before
    // the one directly below the root.
    EXPECT_EQ(KSCoreTools::GetChildByEquals(root, "Arm"), &first);
    EXPECT_EQ(KSCoreTools::GetChildByEquals(root, "Leg"), nullptr);
    EXPECT_EQ(KSCoreTools::GetChildsByEquals(root, "Arm"), (std::vector{&first, &second, &inner}));
    EXPECT_EQ(KSCoreTools::GetChildByContains(root, "rm"), &first);
    EXPECT_EQ(KSCoreTools::GetParentByEquals(inner, "Arm"), &inner);
    EXPECT_EQ(KSCoreTools::GetParentByEquals(first, "od"), nullptr);
    EXPECT_EQ(KSCoreTools::GetParentByContains(first, "od"), first.Parent());

    KSCoreTools::SetLayer(second, 5);
    EXPECT_EQ(inner.Layer(), 5);
    EXPECT_EQ(first.Layer(), 0);
}

TEST(SceneTools, ConvertAnObjectsPositionToAnotherSpace)
{
    ManualClock clock;
    World world(clock);
    SceneObject& page = world.Create("Page");
    page.Position({100, 0, 0});
    page.Scale({2, 2, 2});
    SceneObject& card = world.Create("Card", &page);
    card.Position({30, 5, 0});
    SceneObject& panel = world.Create("Panel");
    panel.Position({0, 10, 0});
    // The card lies at 100 + 2 * 30 = 160 and 2 * 5 = 10 in the world; the panel's 10 then takes y
    // to 0.
    EXPECT_EQ(KSCoreTools::GetRelativePosition(card, panel), Vec3(160, 0, 0));
}
