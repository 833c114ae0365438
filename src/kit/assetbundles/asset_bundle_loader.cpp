/*
 * Keeps a table of content packages by name for the current world, and opens and mounts them on
 * demand. Open() creates the cache, and Initialize() fills the table from the cache's manifest.
 * Loading then finds the entry, opens the file at the path the cache gives, and mounts it. Pulls
 * run as routines that report to an operation held by the caller, and TryReload() takes the
 * resulting manifest into the table. Without a cache, loading, pulling and reloading succeed
 * without doing anything.
 */
#include "kit/assetbundles/asset_bundle_loader.h"

#include "engine/core/assets/package.h"
#include "engine/core/world.h"
#include "kit/assetbundles/package_cache.h"

#include <algorithm>
#include <deque>
#include <map>

namespace KESTOVA::AssetBundles {

using namespace Threadings;

namespace {

struct AssetBundleInfo
{
    CachedAssetBundle CachedInfo;
    std::shared_ptr<Package> Instance; // Null while it is closed.
};

// The packages of a world.
class PackageStore final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Tasks;
    static PackageStore& Current() { return World::Current().Get<PackageStore>(); }

    ~PackageStore() override { UnloadAll(); }

    // Null when there is no such package, or its file is damaged.
    const AssetBundleInfo* Open(std::string_view name)
    {
        const auto found = AssetBundles.find(name);
        if (found == AssetBundles.end())
            return nullptr;
        AssetBundleInfo& info = found->second;
        // An open package is reused as it is. If opening fails, Instance stays null, so the next
        // call tries again.
        if (!info.Instance) {
            info.Instance = Package::Open(Cache->GetAssetBundlePath(info.CachedInfo));
            Content::Mount(info.Instance);
        }
        return info.Instance ? &info : nullptr;
    }
    // Entries stay in the table with an empty Instance, so that Open() can mount them again later.
    void Unload(const std::function<bool(const std::string& name)>& isWanted)
    {
        for (auto& [name, info] : AssetBundles)
            if (isWanted(name))
                Content::Unmount(std::exchange(info.Instance, nullptr));
    }
    void UnloadAll()
    {
        Unload([](const std::string&) { return true; });
    }

    // One asset a frame, to avoid a hitch.
    void Frame() override
    {
        if (Loads.empty())
            return;
        // Taken off the queue before it runs, so a load that throws isn't repeated in the next
        // frame.
        const std::function<void()> load = std::move(Loads.front());
        Loads.pop_front();
        load();
    }

    std::optional<PackageCache> Cache; // Nullopt until Open().
    // The transparent comparison lets find() take a string_view without building a string.
    std::map<std::string, AssetBundleInfo, std::less<>> AssetBundles;
    std::deque<std::function<void()>> Loads;
};
REGISTER_SYSTEM(PackageStore);

// Completes the operation with the routine's result, or fails it with its exception.
template <class T> Routine CoComplete(std::shared_ptr<AsyncOperationSource<T>> source, RoutineOf<T> routine)
{
    T result;
    // The source is told of the outcome after the try block, so an exception thrown while it
    // completes isn't taken for a failure of the routine.
    std::optional<AsyncError> failure;
    try {
        result = co_await std::move(routine);
    } catch (const std::exception& error) {
        failure = AsyncError{error.what()};
    }
    if (failure)
        source->TrySetError(std::move(*failure));
    else
        source->TrySetResult(std::move(result));
}

template <class T> AsyncOperationOf<T> Start(const std::function<RoutineOf<T>(ReportProgress report)>& begin)
{
    // Shared by the progress callback, the running task and the caller, so it lives as long as one
    // of them needs it.
    const auto source = std::make_shared<AsyncOperationSource<T>>();
    RoutineOf<T> routine = begin([source](float progress) { source->Report(progress); });
    World::Current().Tasks().Start(std::make_shared<RoutineTask>(CoComplete(source, std::move(routine))));
    return source;
}

} // namespace

void AssetBundleLoader::Open(const Files::Path& data, const Files::Path& shipped)
{
    // The constructor throws if the shipped list can't be read. Cache is then empty, and
    // Initialize() isn't reached.
    PackageStore::Current().Cache.emplace(data, shipped);
    Initialize();
}

void AssetBundleLoader::Initialize()
{
    PackageStore& store = PackageStore::Current();
    // Has to come before clear(), which would drop the pointers that are needed for unmounting.
    store.UnloadAll();
    store.AssetBundles.clear();
    if (!store.Cache)
        return;
    // Tidies the cache folder first, so that Load() sees what is left of it.
    store.Cache->Initialize();
    for (const CachedAssetBundle& bundle : store.Cache->Load().AssetBundles)
        store.AssetBundles[bundle.Name].CachedInfo = bundle;
}

AsyncOperationOf<RespositoryPullInfo> AssetBundleLoader::PullInfoFromURL(std::string url, std::string manifestFilename)
{
    const auto& cache = PackageStore::Current().Cache;
    if (!cache)
        return Async::FromResult<RespositoryPullInfo>({});
    // Start() calls this lambda before it returns, so the captured references are still valid at
    // that point.
    return Start<RespositoryPullInfo>(
        [&](ReportProgress report) { return CoPullInfo(*cache, url, manifestFilename, std::move(report)); });
}

AsyncOperation AssetBundleLoader::Pull(RespositoryPullInfo info)
{
    const auto& cache = PackageStore::Current().Cache;
    if (!cache)
        return Async::Completed();
    return Start<Nothing>([&](ReportProgress report) { return CoPull(*cache, info, std::move(report)); });
}

bool AssetBundleLoader::TryReload()
{
    PackageStore& store = PackageStore::Current();
    if (!store.Cache)
        return true;
    const CachedAssetBundlesManifest manifest = store.Cache->Load();
    // Checks every package before it changes one, so that false leaves the table untouched. An
    // open package with hash "a1" whose manifest entry says "b2" stops the reload. If it were
    // closed, the entry would simply take "b2", and the next Open() would use that file.
    for (const auto& [name, info] : store.AssetBundles)
        if (const CachedAssetBundle* bundle = manifest.Find(name))
            if (info.Instance && info.CachedInfo.Hash != bundle->Hash)
                return false;
    // Instance is left alone, so packages that are open with the same hash stay open.
    for (const CachedAssetBundle& bundle : manifest.AssetBundles)
        store.AssetBundles[bundle.Name].CachedInfo = bundle;
    // Deletes files, so it has to wait until the check above has passed.
    store.Cache->RemoveReplaced();
    return true;
}

bool AssetBundleLoader::LoadAssetBundle(std::string_view name)
{
    PackageStore& store = PackageStore::Current();
    if (!store.Cache)
        return true;
    const AssetBundleInfo* info = store.Open(name);
    // One level is enough, since Dependencies lists all packages that are needed. It stops at the
    // first one that fails, and those opened before it stay open.
    return info && std::ranges::all_of(info->CachedInfo.Dependencies,
                                       [&](const std::string& needed) { return store.Open(needed) != nullptr; });
}

// CachedInfo still names the downloaded version, so that it isn't taken for a change that needs a restart.
bool AssetBundleLoader::UseShipped(std::string_view name)
{
    PackageStore& store = PackageStore::Current();
    const auto found = store.AssetBundles.find(name);
    if (found == store.AssetBundles.end() || found->second.CachedInfo.Builtin)
        return false;
    // Opened before the present version is closed, so a failure leaves that one mounted.
    const std::shared_ptr<Package> shipped = store.Cache->OpenShipped(name);
    if (!shipped)
        return false;
    // Unmounts the old package while Instance still points to it. Overwriting the pointer first
    // would leave it mounted.
    Unload(name);
    Content::Mount(found->second.Instance = shipped);
    return true;
}

void AssetBundleLoader::Unload(std::string_view name)
{
    PackageStore::Current().Unload([&](const std::string& one) { return one == name; });
}
void AssetBundleLoader::UnloadAllStartWith(std::string_view prefix)
{
    // The prefix is compared as plain text, not by folder: "resource/win" also closes
    // "resource/window".
    PackageStore::Current().Unload([&](const std::string& one) { return one.starts_with(prefix); });
}

void AssetBundleLoader::LoadLater(std::function<void()> load)
{
    // Frame() takes one of these at a time in the order they came, so the third in an empty queue
    // waits for the third call.
    PackageStore::Current().Loads.push_back(std::move(load));
}

} // namespace KESTOVA::AssetBundles
