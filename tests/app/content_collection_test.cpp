/*
 * Decodes small collections from text and checks lookups by ID and by race, including those that
 * find nothing.
 */
#include "app/content/content_collection.h"

#include <gtest/gtest.h>

TEST(ContentCollection, FindsEntriesInAnyOrderOrGivesTheDefault)
{
    const auto collection = WLContentCollection::Decode(
        "DefaultCard: { Description: 9 }\nDefaultMaterial: { Description: 8 }\n"
        "Cards: [{ ID: 30, Description: 3 }, { ID: 10, Description: 1 }, { ID: 20, Description: 2 }]",
        "test");
    // The IDs are listed unsorted. 5, 15 and 35 lie below, between and above them and give the
    // default card's 9.
    const std::pair<int, int> cases[] = {{10, 1}, {20, 2}, {30, 3}, {5, 9}, {15, 9}, {35, 9}};
    for (const auto& [id, description] : cases)
        EXPECT_EQ(collection->GetCard(id).DescriptionID, description) << id;
    EXPECT_EQ(collection->GetMaterial(10).DescriptionID, 8);
    const auto towers =
        WLContentCollection::Decode("Cards: [{ ID: 101000100 }, { ID: 102000100 }, { ID: 103000100 }]", "test");
    // Races 0 to 2 each have a card; 3 and -1 don't, and give ID 0.
    for (const auto& [race, card] : {std::pair(0, 101000100), {1, 102000100}, {2, 103000100}, {3, 0}, {-1, 0}})
        EXPECT_EQ(towers->GetRace(static_cast<KSGlobalEnum::RACE_TYPE>(race)).ID, card);
    EXPECT_EQ(WLAssets::GetCard(10).largeImage, nullptr); // Before start-up has loaded a collection.
}
