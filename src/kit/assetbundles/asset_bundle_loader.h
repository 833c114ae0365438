// The content packages: those that ship with the game, and newer ones that are fetched at its start.
//
//   AssetBundleLoader::Open(data, Content::ShippedFolder());
//   const auto info = AssetBundleLoader::PullInfoFromURL(address, AssetBundleUtility::GetPlatformName());
//   co_await Async::WaitForCompletion(info);
//   if (!info->error() && !info->result().pullList.empty())
//       co_await Async::WaitForCompletion(AssetBundleLoader::Pull(info->result()));
//   if (!AssetBundleLoader::TryReload())
//       ... // restart the game: a package that is in use has changed
//
// An asset NAME of the package "resource/window" is at templates/resource/window/NAME.yaml, or below the folder of
// another kind, and content/packages.yaml declares that the package holds that folder.
#pragma once

#include "engine/core/assets/asset.h"
#include "kit/assetbundles/package_download.h"
#include "kit/async_operation.h"

namespace KESTOVA::AssetBundles {

class AssetBundleLoader
{
public:
    // Uses the shipped packages from one folder, and newer ones from its cache in the data folder. Without this call,
    // packages are whatever content is mounted.
    static void Open(const Files::Path& data, const Files::Path& shipped);

    // Closes every package and rescans: for a restart of the game.
    static void Initialize();

    // The pending downloads from a URL that ends with "/". A failed pull can be retried, with the same information or
    // with new.
    static Threadings::AsyncOperationOf<RespositoryPullInfo> PullInfoFromURL(std::string url,
                                                                             std::string manifestFilename);
    static Threadings::AsyncOperation Pull(RespositoryPullInfo info);

    // Activates the downloaded packages. False, with nothing changed, when a package that is open has another version
    // by now: only Initialize() helps then.
    static bool TryReload();

    // Opens the package with its dependencies. False if one of them is missing.
    static bool LoadAssetBundle(std::string_view name);

    // Opens the version that ships with the game in place of a downloaded one that is of no use, until that is replaced
    // by another. False if there is no other version.
    static bool UseShipped(std::string_view name);

    // Both open the package if needed. Null when it lacks the asset.
    template <class T> static Asset<T> LoadAsset(std::string_view bundle, std::string_view name)
    {
        return LoadAssetBundle(bundle) ? ::LoadAsset<T>(std::string(bundle) + "/" + std::string(name)) : nullptr;
    }
    template <class T>
    static Threadings::AsyncOperationOf<Asset<T>> LoadAssetAsync(std::string_view bundle, std::string_view name)
    {
        if (!LoadAssetBundle(bundle))
            return Threadings::Async::FromResult<Asset<T>>(nullptr);
        const auto source = std::make_shared<Threadings::AsyncOperationSource<Asset<T>>>();
        LoadLater([source, bundle = std::string(bundle), name = std::string(name)] {
            Asset<T> asset = LoadAsset<T>(bundle, name);
            source->Report(1);
            source->TrySetResult(std::move(asset));
        });
        return source;
    }

    // Closes packages: the one with that name, those whose names begin with the prefix, or all. Assets that are still
    // in use stay.
    static void Unload(std::string_view name);
    static void UnloadAllStartWith(std::string_view prefix);
    static void UnloadAll() { UnloadAllStartWith(""); }

private:
    static void LoadLater(std::function<void()> load);
};

} // namespace KESTOVA::AssetBundles
