// The on-disk package cache and its manifest. Crash-safe: after any step there is a complete manifest with all its
// files.
#pragma once

#include "engine/core/assets/package.h"
#include "kit/assetbundles/cached_asset_bundles_manifest.h"

namespace KESTOVA::AssetBundles {

class PackageCache
{
public:
    // Downloaded packages are kept in ".loader" below the data folder. Throws when the shipped ones aren't there.
    PackageCache(const Files::Path& data, const Files::Path& shipped);

    // Call at start-up, before any package is open. Deletes what another build has downloaded, and what is damaged.
    void Initialize() const;

    // The packages in use, each with a file that opens: if a downloaded one is missing or corrupt, it falls back to the
    // shipped one.
    CachedAssetBundlesManifest Load() const;

    // From now on these are in use. What they replace stays until RemoveReplaced(), since it may still be needed.
    void Save(CachedAssetBundlesManifest manifest) const;
    void RemoveReplaced() const;

    Files::Path GetAssetBundlePath(const CachedAssetBundle& bundle) const;
    bool IsUsable(const CachedAssetBundle& bundle) const; // Whether its file exists and opens.
    // Whether every byte is right: by its hash, or else by the checksums inside the package.
    static bool IsWhole(const Files::Path& file, const std::string& sha256);
    // Whether there is a file for it, and in which folder: the server may have reverted to a shipped package.
    bool Locate(CachedAssetBundle& bundle) const;
    std::shared_ptr<Package> OpenShipped(std::string_view name) const; // Null when none with that name ships.

private:
    void RemoveDamaged() const;

    Files::Path m_LoaderPath;
    Files::Path m_BuiltinPath;
    CachedAssetBundlesManifest m_Builtin;
};

} // namespace KESTOVA::AssetBundles
