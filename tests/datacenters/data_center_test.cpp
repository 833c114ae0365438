// The data centers' building blocks: the table index and the JSON reader.
#include "coreobjects/records/battle/effects.h"
#include "coreobjects/records/game_config.h"
#include "datacenters/cards/skill_effects.h"
#include "datacenters/game_config.h"
#include "datacenters/json_text.h"
#include "tests/datacenters/game.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>
#include <thread>

namespace {

using DataCenterTest = Game;

TEST_F(DataCenterTest, AnIndexIsRebuiltOnlyWhenTheTablesChanged)
{
    ExpectError("The data sheet can't be loaded");
    // The builder captures nothing, so it reaches its counter through a static. The counter is set
    // back because a static would keep its value if the test ran again in the same process.
    static int s_Builds;
    s_Builds = 0;
    SheetIndex serials([] {
        ++s_Builds;
        std::vector<std::int64_t> found;
        for (const CoreObjects::Effect* const effect : SheetRows<CoreObjects::Effect>())
            found.push_back(effect->SerialNumber());
        return found;
    });
    // Reads the index twice, yet each step below adds at most one build. So the second access must
    // reuse the result of the first.
    const auto expect = [&](std::vector<std::int64_t> expected, int builds) {
        EXPECT_EQ(*serials, expected);
        EXPECT_EQ(serials->size(), expected.size());
        EXPECT_EQ(s_Builds, builds);
    };

    expect({}, 1);
    Load({{"Effect", {{5, {}}, {6, {}}}}});
    expect({5, 6}, 2);
    Load({{"Effect", {{7, {}}}}});
    expect({7}, 3);
    // A load that fails must leave both the rows and the index as they were. Unloading, in
    // contrast, is a change and causes a fourth build.
    EXPECT_FALSE(m_Store.loadBinary("damaged"));
    expect({7}, 3);
    m_Store.unload();
    expect({}, 4);
}

TEST_F(DataCenterTest, AScopeSwitchesToAnotherStoreWithItsOwnIndexesAndConfig)
{
    using KSGameConfigDataCenter::GConfig;
    // One index object serves both stores, so its result must be kept for each store separately.
    const SheetIndex count([] { return SheetRows<CoreObjects::Effect>().size(); });
    Load({{"Effect", {{5, {}}}}, {"GameConfig", {{9, {{"MaxChestCount", 5}}}}}});
    DataCenter::Outside.GameConfigID = [] { return 9; };
    EXPECT_EQ(*count, 1);
    {
        CoreObjectManager other;
        // Declared after the store it switches to, so it ends first and never points at a store
        // that is gone. The new store is empty, and row 9 of the settings is missing there too,
        // hence the 0.
        const RecordScope scope(other);
        EXPECT_EQ(*count, 0);
        EXPECT_FALSE(CoreObjects::Effect::Resolve(5));
        EXPECT_EQ(GConfig().MaxChestCount(), 0);
        // The switch applies to the current thread alone, so the new thread counts the one effect
        // of the outer store. It is joined at once because it uses a local variable.
        std::thread([&count] { EXPECT_EQ(*count, 1) << "other threads are outside the scope"; }).join();
    }
    EXPECT_TRUE(CoreObjects::Effect::Resolve(5));
    EXPECT_EQ(GConfig().MaxChestCount(), 5);
}

TEST_F(DataCenterTest, UnexpectedJsonReadsAsEmpty)
{
    const JsonText json(R"({"3": [400, "CR", 1.5, 3000000000], "n": 7})");
    EXPECT_EQ(json["3"][0].Int(), 400);
    EXPECT_EQ(json["3"][1].Text(), "CR");
    EXPECT_EQ(json["n"].Int(), 7);
    // Each of these must fall back to the -1. Among them are 1.5, which is no whole number, and
    // 3000000000, which is beyond the int maximum of 2147483647. Going further into a missing
    // entry, as with ["4"]["5"][6], must stay harmless.
    for (const JsonText& other :
         {json, json["4"], json["4"]["5"][6], json["3"], json["3"][1], json["3"][2], json["3"][3], json["3"][4],
          json["3"]["0"], json["n"][0], JsonText(""), JsonText("{\"3\":")[0], JsonText("null")["3"]})
        EXPECT_EQ(other.Int(-1), -1);
    EXPECT_EQ(json["n"].Text(), "");
    EXPECT_TRUE(json.IsObject());
    EXPECT_FALSE(json["3"].IsObject());
    EXPECT_FALSE(JsonText("{").IsObject());
}

TEST_F(DataCenterTest, TheSettingsChooseTheRules)
{
    using KSGameConfigDataCenter::GConfig;
    EXPECT_EQ(GConfig().MaxChestCount(), 0) << "before any table is there";
    // The table has 5 in row 9 and the settings have 4. The 4 applies until a row is chosen by its
    // ID, and from then on the row's 5.
    Load({{"GameConfig", {{9, {{"MaxChestCount", 5}}}}}}, {{"MaxChestCount", 4}});
    EXPECT_EQ(GConfig().MaxChestCount(), 4);
    DataCenter::Outside.GameConfigID = [] { return 9; };
    EXPECT_EQ(GConfig().MaxChestCount(), 5);
}

TEST_F(DataCenterTest, AnEffectIsARowOfTheTable)
{
    Load({{"Effect", {{5, {{"EffectType", 2}}}}}});
    EXPECT_EQ(KSEffectDataCenter::GetData(5)->EffectType(), 2);
    EXPECT_FALSE(KSEffectDataCenter::GetData(6));
    // A negative serial number is treated like an unknown one and gives null.
    EXPECT_FALSE(KSEffectDataCenter::GetData(-1));
}

} // namespace
