#include "kit/assetbundles/resource_bundle.h"

#include "engine/core/world.h"
#include "kit/assetbundles/text_asset.h"
#include "tests/base/temporary_folder.h"
#include "tests/engine/core/memory_content.h"
#include "tests/expected_errors.h"
#include "tests/kit/assetbundles/packed_content.h"

#include <gtest/gtest.h>

using namespace KESTOVA::AssetBundles;

namespace {

class ResourceBundles : public testing::Test
{
protected:
    ManualClock m_Clock;
    World m_World{m_Clock};
};

struct Marker final : Component
{
    static void Describe(auto& type) { type.Field("Text", &Marker::Text); }
    std::string Text;
};
REGISTER_COMPONENT(Marker, "ResourceMarker");

struct OtherMarker final : Component
{
};

} // namespace

TEST_F(ResourceBundles, APathNamesPackageAndAsset)
{
    const MemoryContent content({{"data/resource/default/tip.bytes", "tip"},
                                 {"data/default/chest.bytes", "chest"},
                                 {"data/default//odd.bytes", "odd"}});
    const auto text = [](std::string_view path) {
        const auto asset = ResourceBundle::Load<TextAsset>(path);
        return asset ? asset->Bytes : "none";
    };
    EXPECT_EQ(text("resource/default/tip"), "tip");
    EXPECT_EQ(text("default/chest"), "chest");
    EXPECT_EQ(text("chest"), "chest");
    EXPECT_EQ(text("/odd"), "odd");
    ExpectError("the content has no data/resource/default/chest.bytes");
    EXPECT_EQ(text("resource/default/chest"), "none");
}

TEST_F(ResourceBundles, AComponentComesWithItsTemplate)
{
    const MemoryContent content(MemoryContent::Files{{"templates/windows/a.yaml", "ResourceMarker: { Text: here }"}});
    const auto marker = ResourceBundle::Load<Marker>("windows/a");
    ASSERT_TRUE(marker);
    EXPECT_EQ(marker->Text, "here");
    EXPECT_EQ(Instantiate(marker->Object()).Get<Marker>()->Text, "here");
    EXPECT_FALSE(ResourceBundle::Load<OtherMarker>("windows/a"));

    const auto first = ResourceBundle::LoadAsync<Marker>("windows/a");
    ExpectError("the content has no templates/windows/b.yaml");
    const auto missing = ResourceBundle::LoadAsync<Marker>("windows/b");
    EXPECT_FALSE(first->isDone());
    m_World.Frame();
    EXPECT_EQ(first->result(), marker);
    m_World.Frame();
    EXPECT_TRUE(missing->isDone());
    EXPECT_FALSE(missing->error());
    EXPECT_FALSE(missing->result());
}

TEST_F(ResourceBundles, APackageOpensWithAllThatItNeeds)
{
    const TemporaryFolder folder;
    WriteContent(
        folder.Path(),
        {{"a", "a", {"b"}}, {"b", "b", {"a"}}, {"c", "c", {"lost"}}, {"lost", "lost"}, {"d", "d", {"unknown"}}});
    const auto list =
        CachedAssetBundlesManifest::Parse(Files::Read(folder.Path() / "BuiltinAssetBundle.json").value(), "list");
    Files::Write(folder.Path() / "loader" / (list.Find("lost")->Hash + ".ab"), "damaged");
    AssetBundleLoader::Open(folder.Path() / "data", folder.Path());

    EXPECT_FALSE(Content::Read("data/b/text.bytes"));
    const auto kept = ResourceBundle::Load<TextAsset>("a/text");
    ASSERT_TRUE(kept);
    EXPECT_TRUE(Content::Read("data/b/text.bytes"));
    ExpectError("the content has no data/a/none.bytes");
    for (const char* path : {"a/none", "c/text", "d/text", "lost/text", "unknown/text"}) {
        EXPECT_FALSE(ResourceBundle::Load<TextAsset>(path)) << path;
    }
    const auto unknown = ResourceBundle::LoadAsync<TextAsset>("unknown/text");
    EXPECT_TRUE(unknown->isDone());
    EXPECT_FALSE(unknown->result());

    AssetBundleLoader::UnloadAll();
    EXPECT_FALSE(Content::Read("data/a/text.bytes"));
    EXPECT_EQ(kept->Bytes, "a");
}
