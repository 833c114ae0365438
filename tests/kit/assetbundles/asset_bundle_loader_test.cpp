#include "kit/assetbundles/asset_bundle_loader.h"

#include "engine/core/world.h"
#include "kit/assetbundles/text_asset.h"
#include "tests/base/temporary_folder.h"
#include "tests/kit/assetbundles/packed_content.h"
#include "tests/server/content_server.h"

#include <fcntl.h>
#include <gtest/gtest.h>

namespace {

// Runs before a file is renamed or deleted.
std::function<void()> s_BeforeDiskChange;

} // namespace

// These interpose the C library's functions.
extern "C" int rename(const char* from, const char* to) noexcept
{
    if (s_BeforeDiskChange)
        s_BeforeDiskChange();
    return renameat(AT_FDCWD, from, AT_FDCWD, to);
}
extern "C" int remove(const char* path) noexcept
{
    if (s_BeforeDiskChange)
        s_BeforeDiskChange();
    const int result = unlink(path);
    return result != 0 && errno == EISDIR ? rmdir(path) : result;
}

namespace KESTOVA::AssetBundles {

using namespace Threadings;

namespace {

class AssetBundles : public testing::Test
{
protected:
    AssetBundles()
    {
        WriteContent(m_Shipped, Version(1));
        WriteContent(m_Content, Version(2));
        Start(m_Data);
    }

    // Two packages whose versions must match, and one that never changes.
    static std::vector<PackedPackage> Version(int version)
    {
        const std::string text = std::to_string(version) + std::string(5000, '.');
        return {
            {"module/window", "window " + text, {"default"}}, {"default", "default " + text}, {"module/old", "old"}};
    }

    // As a new process would.
    void Start(const Files::Path& data) { AssetBundleLoader::Open(data, m_Shipped); }

    static std::string Text(const std::string& bundle)
    {
        const auto asset = AssetBundleLoader::LoadAsset<TextAsset>(bundle, "text");
        return asset ? asset->Bytes.substr(0, asset->Bytes.find('.')) : "none";
    }
    static std::string Texts() { return Text("module/window") + ", " + Text("default") + ", " + Text("module/old"); }

    template <class Operation> Operation Await(Operation operation)
    {
        float progress = 0;
        while (!operation->isDone()) {
            m_World.Frame();
            EXPECT_GE(operation->progress(), progress);
            progress = operation->progress();
            std::this_thread::yield();
        }
        return operation;
    }
    static std::string Error(const AsyncOperation& operation)
    {
        return operation->error() ? operation->error()->Message : "";
    }

    auto GetInfo(const std::string& platform = "Linux")
    {
        return Await(AssetBundleLoader::PullInfoFromURL(m_Server.Url(platform + "/"), platform));
    }
    // Returns the error.
    std::string Update()
    {
        const auto info = GetInfo();
        return info->error() ? Error(info) : Error(Await(AssetBundleLoader::Pull(info->result())));
    }

    std::set<std::string> KeptFiles() const
    {
        std::set<std::string> files;
        for (const auto& entry : std::filesystem::directory_iterator(m_Data / ".loader"))
            files.insert(entry.path().filename());
        return files;
    }
    // The file of a package on the server.
    Files::Path FileOf(const std::string& bundle) const
    {
        const auto manifest =
            CachedAssetBundlesManifest::Parse(Files::Read(m_Content / "BuiltinAssetBundle.json").value(), "list");
        return m_Content / "loader" / (manifest.Find(bundle)->Hash + ".ab");
    }

    TemporaryFolder m_Folder;
    const Files::Path m_Data = m_Folder.Path() / "data";
    const Files::Path m_Shipped = m_Folder.Path() / "shipped"; // Shipped with the game.
    const Files::Path m_Content = m_Folder.Path() / "content"; // On the server.
    ContentServer m_Server{m_Content};
    ManualClock m_Clock;
    World m_World{m_Clock};
};

} // namespace

TEST_F(AssetBundles, AChangedPackageIsFetchedInterruptedResumedAndUsed)
{
    auto packages = Version(1);
    packages[1] = Version(2)[1];
    WriteContent(m_Content, packages);
    const std::string bytes = Files::Read(FileOf("default")).value();

    const auto info = GetInfo()->result();
    ASSERT_EQ(info.pullList.size(), 1u);
    EXPECT_EQ(info.pullSize, static_cast<std::int64_t>(bytes.size()));
    m_Server.Interrupt("/Linux/default", bytes.substr(0, 100));
    const auto pull = Await(AssetBundleLoader::Pull(info));
    EXPECT_EQ(Error(pull), "Networking error");
    EXPECT_LT(pull->progress(), 1);
    EXPECT_TRUE(AssetBundleLoader::TryReload());
    EXPECT_EQ(Texts(), "window 1, default 1, old");

    Start(m_Data);
    m_Server.TakeRequests();
    EXPECT_EQ(Update(), "");
    EXPECT_EQ(m_Server.TakeRequests(), "GET /Linux/Linux \nHEAD /Linux/default \nGET /Linux/default bytes=100-\n");
    EXPECT_TRUE(AssetBundleLoader::TryReload());
    EXPECT_EQ(Texts(), "window 1, default 2, old");

    EXPECT_TRUE(GetInfo()->result().pullList.empty());
    Start(m_Data);
    EXPECT_EQ(Texts(), "window 1, default 2, old");
}

// Whatever a crash leaves behind, the next start finds packages of one version, and updates to the newest.
TEST_F(AssetBundles, ACrashAtAnyPointLeavesAWorkingSet)
{
    std::vector<Files::Path> crashes;
    s_BeforeDiskChange = [&] {
        crashes.push_back(m_Folder.Path() / ("crash" + std::to_string(crashes.size())));
        std::filesystem::copy(m_Data, crashes.back(), std::filesystem::copy_options::recursive);
    };
    EXPECT_EQ(Update(), "");
    EXPECT_TRUE(AssetBundleLoader::TryReload());
    WriteContent(m_Content, Version(3));
    EXPECT_EQ(Update(), "");
    EXPECT_TRUE(AssetBundleLoader::TryReload());
    s_BeforeDiskChange = nullptr;
    EXPECT_EQ(Texts(), "window 3, default 3, old");
    EXPECT_EQ(KeptFiles().size(), 3u); // The list and two packages.

    std::set<std::string> found;
    for (const Files::Path& crash : crashes) {
        Start(crash);
        found.insert(Texts());
        AssetBundleLoader::UnloadAll();
        EXPECT_EQ(Update(), "") << crash;
        EXPECT_TRUE(AssetBundleLoader::TryReload());
        EXPECT_EQ(Texts(), "window 3, default 3, old") << crash;
    }
    EXPECT_EQ(found, (std::set<std::string>{"window 1, default 1, old", "window 2, default 2, old",
                                            "window 3, default 3, old"}));
}

TEST_F(AssetBundles, APackageInUseKeepsItsVersionUntilARestart)
{
    EXPECT_EQ(Text("default"), "default 1");
    EXPECT_EQ(Update(), "");
    EXPECT_FALSE(AssetBundleLoader::TryReload());
    EXPECT_EQ(Texts(), "window 1, default 1, old");
    AssetBundleLoader::Initialize();
    EXPECT_EQ(Texts(), "window 2, default 2, old");

    // What ships needs no download when the server goes back to it.
    WriteContent(m_Content, Version(1));
    EXPECT_TRUE(GetInfo()->result().pullList.empty());
    EXPECT_FALSE(AssetBundleLoader::TryReload());
    AssetBundleLoader::Initialize();
    EXPECT_EQ(Texts(), "window 1, default 1, old");
}

TEST_F(AssetBundles, HandlesServerErrors)
{
    EXPECT_EQ(Error(Await(AssetBundleLoader::PullInfoFromURL("http://127.0.0.1:1/", "Linux"))), "Networking error");
    EXPECT_EQ(Error(Await(AssetBundleLoader::PullInfoFromURL(m_Server.Url("Linux/"), "none"))),
              "Http error, responseCode: 404");
    EXPECT_EQ(Error(Await(AssetBundleLoader::PullInfoFromURL(m_Server.Url(), "server.json"))),
              "invalid manifest bundle");

    const Files::Path list = m_Content / "BuiltinAssetBundle.json";
    const std::string good = Files::Read(list).value();
    for (const char* bad :
         {"{}", "{", R"({"AssetBundles":[{"Name":"a"}]})", R"({"AssetBundles":[{"Name":"a","Hash":"../../a"}]})",
          R"({"AssetBundles":[{"Name":"a","Hash":7,"Dependencies":{}}]})"})
    {
        Files::Write(list, bad);
        EXPECT_EQ(Update(), "invalid manifest bundle") << bad;
    }
    Files::Write(list, good);

    // A package with the wrong hash is rejected, and so is a partial download left by an earlier run.
    const std::string bytes = Files::Read(FileOf("default")).value();
    Files::Write(m_Data / ".loader" / (FileOf("default").filename().string() + ".tmp"), "damaged");
    Files::Write(FileOf("default"), "other");
    EXPECT_EQ(Update(), "default arrived damaged");
    EXPECT_EQ(Texts(), "window 1, default 1, old");
    AssetBundleLoader::UnloadAll();
    Files::Write(FileOf("default"), bytes);
    Files::Write(m_Data / ".loader" / (FileOf("default").filename().string() + ".tmp"), "damaged");
    m_Server.TakeRequests();
    EXPECT_EQ(Update(), ""); // The other one has been here since the first attempt.
    EXPECT_EQ(m_Server.TakeRequests(),
              "GET /Linux/Linux \nHEAD /Linux/default \nGET /Linux/default bytes=7-\nGET /Linux/default \n");
    EXPECT_TRUE(AssetBundleLoader::TryReload());
    EXPECT_EQ(Texts(), "window 2, default 2, old");
}

TEST_F(AssetBundles, AStartFindsTheRemainingPackages)
{
    EXPECT_EQ(Update(), "");
    const std::string window = FileOf("module/window").filename(), common = FileOf("default").filename();
    EXPECT_EQ(KeptFiles(), (std::set<std::string>{".manifest", ".rmlist", window, common}));

    // A missing or corrupt package falls back to the shipped one, also when it still opens.
    std::string damaged = Files::Read(m_Data / ".loader" / window).value();
    damaged[64] ^= 1;
    Files::Write(m_Data / ".loader" / window, damaged);
    std::filesystem::remove(m_Data / ".loader" / common);
    Start(m_Data);
    EXPECT_EQ(Texts(), "window 1, default 1, old");
    AssetBundleLoader::UnloadAll();
    EXPECT_EQ(Update(), "");

    // A file that can't be deleted stays listed. The list may be out of date, and name what is in use.
    const Files::Path list = m_Data / ".loader/.rmlist";
    Files::Write(m_Data / ".loader/stuck.ab/file", "");
    Files::Write(m_Data / ".loader/old.ab", "");
    Files::Write(list, "old,,stuck,gone," + FileOf("default").stem().string() + ",");
    Start(m_Data);
    EXPECT_EQ(Texts(), "window 2, default 2, old");
    EXPECT_EQ(Files::Read(list), "stuck,");
    EXPECT_EQ(KeptFiles(), (std::set<std::string>{".manifest", ".rmlist", window, common, "stuck.ab"}));

    // Another build begins with its own packages.
    const Files::Path shipped = m_Shipped / "BuiltinAssetBundle.json";
    std::string text = Files::Read(shipped).value();
    Files::Write(shipped, text.replace(text.find("this build"), 4, "next"));
    Start(m_Data);
    EXPECT_EQ(Texts(), "window 1, default 1, old");
    EXPECT_FALSE(KeptFiles().contains(common));
}

} // namespace KESTOVA::AssetBundles
