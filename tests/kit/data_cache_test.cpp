#include "kit/data_cache.h"

#include "engine/core/world.h"
#include "kit/saved_keys.h"

#include <gtest/gtest.h>

namespace {

struct Goods
{
    static void Describe(auto& type)
    {
        type.Field("Trophy", &Goods::Trophy);
        type.Field("StarSands", &Goods::StarSands);
        type.Field("Match", &Goods::Match);
        type.Field("Score", &Goods::Score);
    }
    int Trophy = 0, StarSands = 0;
    std::int64_t Match = 0;
    double Score = 0;
};

class DataCacheTest : public testing::Test
{
protected:
    DataCacheTest() { StoredSettings::Open({}); }

    ManualClock m_Clock;
    World m_World{m_Clock};
};

} // namespace

TEST_F(DataCacheTest, GivesARecordBackOnce)
{
    KSDataCache::WriteCache("Goods", Goods{1200, 5, 9'000'000'000'000'000'001, 0.1});
    EXPECT_EQ(StoredSettings::Text("Goods"),
              R"({"Trophy":1200,"StarSands":5,"Match":9000000000000000001,"Score":0.1})");
    const auto goods = KSDataCache::TryPopCache<Goods>("Goods");
    ASSERT_TRUE(goods);
    EXPECT_EQ(goods->Trophy, 1200);
    EXPECT_EQ(goods->Match, 9'000'000'000'000'000'001);
    EXPECT_EQ(goods->Score, 0.1);
    EXPECT_FALSE(KSDataCache::TryPopCache<Goods>("Goods"));
}

TEST_F(DataCacheTest, DropsWhatItCannotRead)
{
    for (const char* json : {"{\"Trophy\":", "[1]", "{\"Trophy\":\"many\"}", "7"}) {
        StoredSettings::SetText("Goods", json);
        EXPECT_FALSE(KSDataCache::TryPopCache<Goods>("Goods")) << json;
        EXPECT_FALSE(StoredSettings::Has("Goods")) << json;
    }
}

TEST_F(DataCacheTest, ClearsThePreviousPlayersData)
{
    for (const std::string_view key : {KSGlobalDefine::SAVEKEY_LASTUSERPANELSTATE, KSGlobalDefine::SAVEKEY_ACCOUNT_ID,
                                       KSGlobalDefine::SAVEKEY_LANGUAGE, KSGlobalDefine::SAVEKEY_TRAINING,
                                       std::string_view("GuideSystem:CardEvolution")})
        StoredSettings::SetText(key, "x");
    bool notified = false;
    KSDataCache::OnClear.Add(m_World.Root(), [&] { notified = true; });

    KSDataCache::Clear({{KSGlobalDefine::SAVEKEY_ACCOUNT_ID}});
    EXPECT_TRUE(notified);
    EXPECT_FALSE(StoredSettings::Has(KSGlobalDefine::SAVEKEY_LASTUSERPANELSTATE));
    EXPECT_FALSE(StoredSettings::Has(KSGlobalDefine::SAVEKEY_ACCOUNT_ID));
    EXPECT_FALSE(StoredSettings::Has(KSGlobalDefine::SAVEKEY_TRAINING)); // The new player begins with the tutorial.
    EXPECT_FALSE(StoredSettings::Has("GuideSystem:CardEvolution"));
    EXPECT_TRUE(StoredSettings::Has(KSGlobalDefine::SAVEKEY_LANGUAGE));
}
